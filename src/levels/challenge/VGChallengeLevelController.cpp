#include "levels/challenge/VGChallengeLevelController.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/challenge/ChallengeStartViews.h"
#include "levels/data/LevelData.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"
#include "save/records/board/SaveData_Level.h"
#include "sound/AudioManager.h"
#include "sound/MusicManager.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(VGChallengeLevelController)

using Controller = VGChallengeLevelController;

static const PlayerSection s_freeTime("time in races", &SaveData_PlayerData::HasReceivedFreeTimeBoost,
                                      Controller::HasReceivedFreeTimeBoost);

void Controller::Prepare(const LevelData& level, const SaveData_Level* saved) {
    const ChallengeLevelData* stage = level.GetChallengeData();
    if (!level.IsChallenge || !stage) return;
    totalTimeInSeconds = stage->TimeLimit();
    timeLeftInSeconds = saved && saved->m_timeRemaining >= 0 ? saved->m_timeRemaining : totalTimeInSeconds;
    totalTimeInSeconds = std::max(totalTimeInSeconds, timeLeftInSeconds);
    numPurchasesMade = saved ? std::max(saved->m_numTimePurchases, 0) : 0;
    m_isNew = !saved;
    SetEnabled(true);
}

void Controller::SaveTo(SaveData_Level& saved) const {
    saved.m_timeRemaining = timeLeftInSeconds;
    saved.m_numTimePurchases = numPurchasesMade;
}

void Controller::Begin() {
    if (IsEnabled()) StartRoutine(ShowTheWay());
}

engine::Routine Controller::ShowTheWay() {
    const Level& level = *Game::CurrentLevel();
    if (m_isNew) {
        TellFunnel("start");
        PopupManager::Show(std::make_shared<ChallengeIntroDefinition>(*level.Data));
        co_await engine::Until{[] { return !PopupManager::IsInQueue<ChallengeIntroDefinition>(); }};
        const int stage = int(level.Data->GetChallengeData()->Difficulty) + 1;
        TomeTipManager::ShowDialog("Tip_Challenge_Stage" + std::to_string(stage));
        co_await engine::Until{[] { return !TomeTipManager::AnyTutorialShowing(); }};
    }
    PopupManager::Show(ModalDialogDefinition::Create("ModalChallengeCountdown")
                           ->SetExternalTapClose(false)
                           ->SetObscureScreen(false));
}

void Controller::TellFunnel(const char* step) const {
    if (const Level* level = Game::CurrentLevel())
        VGAnalyticsHelper::SendChallengeFunnelEvent(level->ID, step, timeLeftInSeconds,
                                                    HalcyraAppConfig::CHALLENGE_LEVELS_OPTIONAL());
}

bool Controller::IsPaused() const {
    const Level* level = Game::CurrentLevel();
    return !level || level->State() != LevelStateID::Playing || !level->ShouldSimulateLevel() ||
           Game::IsSimulationPaused();
}

// That the shop is open here, too: a tip, and once that was read, the way there. False when
// nothing of it was left to show.
static bool HintAtShop(bool& hasHinted) {
    static bool s_leadsToShop = false;
    if (!std::exchange(hasHinted, true))
        return s_leadsToShop = TomeTipManager::ShowDialog("Tip_Challenge_Levels_Shop");
    if (!std::exchange(s_leadsToShop, false)) return false;
    PopupManager::Show(
        ModalDialogDefinition::Create("ModalChallengeLevelsShopTutorial")->SetExternalTapClose(false),
        PopupAdditionMode::STACK);
    return true;
}

void Controller::Tick() {
    if (IsPaused()) return;
    if (timeLeftInSeconds > 0) {
        timeLeftInSeconds = std::max(timeLeftInSeconds - engine::Time::Delta(), 0.f);
        constexpr float k_shareForHint = 0.3f;
        m_isShowingShop = timeLeftInSeconds <= totalTimeInSeconds * k_shareForHint && HintAtShop(m_hasHinted);
        if (timeLeftInSeconds > 0) return;
        InLevel_UIEventHandler::ShowBanner("Levels/TimeUp");
        AudioManager::Play(SoundClipId::SFX_Challenge_OutOfTime);
        MusicManager::FadeOut();
        m_untilOffer.Reset();
    }
    // Also after a kill, and after a look at the shop for gems: without time nobody plays on.
    m_untilOffer.Update(engine::Time::Delta());
    if (m_untilOffer.Done()) PopupFactory::ShowBuyTimePopup();
}

// --- More time ---

int Controller::GetTimeBoostCost() const {
    constexpr int k_doublings = 2;
    return HasReceivedFreeTimeBoost ? k_usualTimeCost << std::min(numPurchasesMade, k_doublings) : 0;
}
float Controller::GetTimeAwarded() const {
    return Game::CurrentLevel()->Data->ChallengeTimeLimitSecondsPurchase;
}

void Controller::OnExtraTimePurchased() {
    const Price price{CurrencyID::Premium, GetTimeBoostCost(), EnumEconSpendType::BUY_TIME};
    const bool isBought = VGSaveLoad::InOneStep([&] {
        if (!price.TryPay()) return false;
        if (std::exchange(HasReceivedFreeTimeBoost, true)) ++numPurchasesMade;
        totalTimeInSeconds += GetTimeAwarded();
        timeLeftInSeconds += GetTimeAwarded();
        ++Game::CurrentLevel()->Data->TimesExitedWithoutEnd; // to come back costs more
        return true;
    });
    m_untilOffer.Reset();
    if (!isBought) return Currencies::ShowNotEnoughPremiumCurrency();
    AudioManager::Play(SoundClipId::SFX_Challenge_TimeAdded);
    MusicManager::FadeInDefault();
}

void Controller::OnExtraTimeCancelled() {
    Level* level = Game::CurrentLevel(); // null: the question went with its place
    if (level && IsTimeUp()) level->SetState(LevelStateID::Resetting);
}

} // namespace game
