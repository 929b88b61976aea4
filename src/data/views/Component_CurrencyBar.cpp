/*
 * Shows one currency on the HUD: a number that counts towards the amount owned, a bar for its
 * share of the cap and a tag for a running boost. The table of HudButtons decides in which places
 * each bar appears and, through MattersYet, whether it appears yet. Each Tick moves the number
 * first, then refills the bar if number or cap changed, and looks at the boost once a second.
 * IconOf and WorldPositionOf find a currency's icon on screen.
 */
#include "data/views/Component_CurrencyBar.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/Boosts.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/views/CurrencyHit.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/base/NumberText.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HUD_UpdatePoints.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/TooltipManager.h"

using namespace engine;

namespace game {

REGISTER_COMPONENT(Component_CurrencyBar)

using Place = UIPanelManager::State;
// A new player's screen fills as things begin to matter: chalices after the first win, stone and gems with
// their first change, all of it once the camp is open.
static bool MattersYet(CurrencyID currency) {
    const LevelData* camp = LevelDataManager::Find(Globals::k_homeLevelID);
    const Place here = UIPanelManager::CurrentState();
    // Without camp data everything is shown, the same as in the camp, in the dragon house or once
    // one of the camp's parents was completed.
    if (!camp || here == Place::InHomeCampLevel || here == Place::InDragonHouseLevel ||
        std::ranges::any_of(camp->Parents, &LevelData::EverCompleted))
        return true;
    if (currency == CurrencyID::Energy) return LevelDataManager::GetNumLevelsWon() > 0;
    const int amount = Currencies::GetCurrencyAmount(currency);
    // Emblems count as soon as there are some; the others once the amount differs from the
    // starting one, so spending counts too.
    return currency == CurrencyID::Emblems ? amount > 0
                                           : amount != Currencies::CurrencyNewGameAmounts[currency];
}
static HudButton WalletBar(int order, CurrencyID currency, const char* look, std::vector<Place> places) {
    return HudButton({.look = look,
                      .group = HudGroup::Wallet,
                      .order = order,
                      .places = std::move(places),
                      .applies = [currency] { return MattersYet(currency); }});
}
// Emblems and Dust can share order 3 because no place lists both: Dust appears only in the dragon
// house, where Emblems don't.
static const HudButton s_walletBars[]{
    WalletBar(1, CurrencyID::Energy, "hud/ChaliceBar",
              {Place::InHomeCampLevel, Place::InNormalLevel, Place::InChallengeLevel, Place::InWorldMap}),
    WalletBar(2, CurrencyID::Stone, "hud/StoneBar",
              {Place::InHomeCampLevel, Place::InNormalLevel, Place::InChallengeLevel, Place::InEventLevel,
               Place::InWorldMap}),
    WalletBar(3, CurrencyID::Emblems, "hud/CoinBar",
              {Place::InHomeCampLevel, Place::InNormalLevel, Place::InChallengeLevel, Place::InEventLevel,
               Place::InWorldMap}),
    WalletBar(3, CurrencyID::Dust, "hud/DustBar", {Place::InDragonHouseLevel}),
    WalletBar(4, CurrencyID::Premium, "hud/GemBar",
              {Place::InHomeCampLevel, Place::InNormalLevel, Place::InChallengeLevel, Place::InEventLevel,
               Place::InDragonHouseLevel, Place::InWorldMap})};

constexpr double k_secondsBetweenHits = 0.1;

// Falls back to the icon of the first bar found when the currency has none on screen, and gives
// null when there are no bars at all.
Object* Component_CurrencyBar::IconOf(CurrencyID currency) {
    const auto bars = Scene::FindAll<Component_CurrencyBar>();
    for (const Component_CurrencyBar* bar : bars)
        if (bar->m_currencyType == currency) return bar->m_iconSprite;
    return bars.empty() ? nullptr : bars.front()->m_iconSprite; // its own comes with the first change
}

Vec2 Component_CurrencyBar::WorldPositionOf(CurrencyID currency) {
    return GuiManager::GetWorldPositionOfGUI(IconOf(currency)).XY();
}

void Component_CurrencyBar::BeginOnFirstFrame() {
    // Starts at the real amount, so that only later changes are counted up or down and make hits.
    m_currentDisplayAmount = Currencies::GetCurrencyAmount(m_currencyType);
    if (m_valueLabel) m_valueLabel->SetText(Localization::Number(m_currentDisplayAmount));
    Update_Fill();
}

void Component_CurrencyBar::Tick() {
    const bool hasNumberChanged = Update_NumberLabel();
    // The cap can change with a boost while the amount stays, so it is compared too.
    if (hasNumberChanged || m_previousMax != Currencies::GetCurrencyCapWithBoost(m_currencyType))
        Update_Fill();
    if (Time::Now() < m_nextRefresh) return;
    m_nextRefresh = Time::Now() + 1;
    RefreshGoldPassStatus();
}

bool Component_CurrencyBar::Update_NumberLabel() {
    const int amount = Currencies::GetCurrencyAmount(m_currencyType);
    if (!m_valueLabel ||
        !HUD_UpdatePoints::UpdateUINumberIncrementally(*m_valueLabel, m_currentDisplayAmount, amount, true))
        return false;
    // The number changes every frame; a hit for each would be one long noise.
    if (Time::Now() - m_lastHit >= k_secondsBetweenHits) {
        // Must be worked out before m_lastHit is overwritten. A pause of more than a second marks
        // a new run; the clip plays at its start and when the number has arrived, while the hits
        // in between come without it.
        const bool isFirst = Time::Now() - m_lastHit > 1, isLast = m_currentDisplayAmount == amount;
        if (isFirst || isLast) Owner()->GetOrAdd<ClipPlayer>()->Play("takes");
        m_lastHit = Time::Now();
        PlayCurrencyHit(m_iconSprite, m_currencyType);
    }
    return true;
}

void Component_CurrencyBar::Update_Fill() {
    m_previousMax = Currencies::GetCurrencyCapWithBoost(m_currencyType);
    // Follows the shown number, not the owned amount, so bar and label move together: 50 of 200
    // fills 0.25. A cap of 0 gives an empty bar instead of a division by zero.
    if (m_progressBar)
        m_progressBar->SetValue(m_previousMax > 0 ? float(m_currentDisplayAmount) / float(m_previousMax) : 0);
}

// Everything but Energy maps to the storage boost; RefreshGoldPassStatus has sorted out Dust and
// Premium before it asks.
static SeasonQuestRewardType BoostOf(CurrencyID currency) {
    return currency == CurrencyID::Energy ? SeasonQuestRewardType::EnergyBoost
                                          : SeasonQuestRewardType::StorageBoost;
}

void Component_CurrencyBar::RefreshGoldPassStatus() {
    if (m_currencyType != CurrencyID::Energy && m_currencyType != CurrencyID::Emblems &&
        m_currencyType != CurrencyID::Stone)
        return;
    const SeasonQuestRewardType boost = BoostOf(m_currencyType);
    UIUtils::SafeSetActive(m_goldPassObjects, Boosts::AreShown() && Boosts::Of(boost) > 1);
    UIUtils::SafeSetText(m_buffLabel, Boosts::Text(boost));
}

void Component_CurrencyBar::GoldPassTagClick() {
    if (!m_buffLabel) return;
    const Vec2 place = m_buffLabel->Owner()->Position().XY() + _tooltipOffset;
    TooltipManager::ShowSeasonBoostInfoTooltip(BoostOf(m_currencyType), place.x, place.y,
                                               RectTransformPresets::TopCenter);
}

// As statistics know the bars. The one of gems leads to their shop, which tells of itself.
static const char* NameOfBar(CurrencyID currency) {
    // These names are sent as they are, so a changed one would be counted as a different bar.
    switch (currency) {
    case CurrencyID::Energy:
        return "Chalice";
    case CurrencyID::Emblems:
        return "Coins";
    case CurrencyID::Stone:
        return "Stones";
    case CurrencyID::Dust:
        return "dust_amount_gauge";
    default:
        return nullptr;
    }
}

void Component_CurrencyBar::BT_ShowInfo() {
    // Premium has no name and sends nothing here; Emblems and Stone send their name but open
    // nothing.
    if (const char* name = NameOfBar(m_currencyType)) VGAnalyticsHelper::SendUIEvent_Revised(name);
    if (m_currencyType == CurrencyID::Premium) Currencies::OpenGemShop();
    if (m_currencyType == CurrencyID::Energy)
        PopupManager::Show("ModalEnergy_UGUI", PopupAdditionMode::STACK);
    if (m_currencyType == CurrencyID::Dust) PopupManager::Show("ModalDust_UGUI", PopupAdditionMode::STACK);
}

} // namespace game
