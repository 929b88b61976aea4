/*
 * Runs three popups of the season: a claimed reward, the activated gold pass and the intro of a
 * new season. The reward popup counts from the balance stored in its definition up by the amount
 * of the reward, driven by Tick. The first two remember when they were shown and ignore taps for a
 * short while after that. The intro is offered through the arrival popups, and a preference for
 * each season keeps it from being offered twice.
 */
#include "features/season_pass/views/SeasonRewardPopups.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObjectLists.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "data/currencies/Currencies.h"
#include "data/time/VGDate.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/store/Preferences.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "features/season_pass/views/Component_UGUI_SeasonPassHUD.h"
#include "features/season_pass/views/ModalRoyalPass.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(ModalRoyalPassRewardClaimed)
REGISTER_COMPONENT(Component_UGUI_ModalGoldPassActivated)
REGISTER_COMPONENT(Component_UGUI_ModalSeasonIntro)

using Config = RoyalPassConfigManager;
using enum SeasonQuestRewardType;

// --- A reward ---

static CurrencyID WalletOf(SeasonQuestRewardType type) {
    // NONE stands for a reward that fills no purse, such as a boost or a camp object. Both the
    // definition and Tick depend on that to choose what to count and whether to close by
    // themselves.
    return type == Coin    ? CurrencyID::Emblems
           : type == Stone ? CurrencyID::Stone
           : type == Gem   ? CurrencyID::Premium
                           : CurrencyID::NONE;
}

SeasonRewardClaimedDefinition::SeasonRewardClaimedDefinition(SeasonQuestRewardData reward)
    : ModalDialogDefinition("ModalSeasonRewardClaimed"), Reward(std::move(reward)) {
    // Must run before the reward is given. With 200 coins and a reward of 50 the number runs from
    // 200 to 250; made after the claim, it would run from 250 to 300.
    if (const CurrencyID currency = WalletOf(Reward.Type); currency != CurrencyID::NONE)
        AnimateResourceAmountFrom = Currencies::GetCurrencyAmount(currency);
    // A boost counts in percent from the multiplier in force now. A camp object has neither purse
    // nor boost and keeps 0.
    if (Reward.IsBoost()) AnimateResourceAmountFrom = RoyalPassManager::GetBoostMultiplier(Reward.Type);
}

void ModalRoyalPassRewardClaimed::Fill(const SeasonRewardClaimedDefinition& definition) {
    const SeasonQuestRewardData& reward = definition.Reward;
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(reward.Id);
    // The icon, name and rarity all hang on the object definition, so a reward with an unknown id
    // isn't shown at all.
    if (!kind) return Refuse();
    if (IconReward) IconReward->CreateLayeredObject(reward.Id, true);
    // Only several camp objects get the count in the title, as in "x3 " before the name. Other
    // types have the amount label for that.
    const std::string count =
        reward.Type == CampObject && reward.Amount > 1 ? "x" + std::to_string(reward.Amount) + " " : "";
    UIUtils::SafeSetText(LabelTitle, count + SeasonUIHelper::NameOf(reward));
    UIUtils::SafeSetActive(LabelRarity, reward.Type == CampObject && kind->ItemRarity);
    if (LabelRarity && kind->ItemRarity) kind->ItemRarity->FormatRarityLabel(*LabelRarity);
    UIUtils::SafeSetText(LabelDescription,
                         reward.IsBoost()
                             ? Localization::Translate(SeasonUIHelper::BoostDescription(reward.Type))
                         : reward.Description.empty() ? ""
                                                      : Localization::Translate(reward.Description));
    // Camp objects have no number to run, so the label is hidden. For the others its text comes
    // from Tick.
    UIUtils::SafeSetActive(LabelAmount, reward.Type != CampObject);
    // The entrance, the counting and the tap delay are all measured from here.
    m_shownAt = engine::Time::RealNow();
}

static constexpr double k_entrance = 0.5, k_counting = 1; // seconds

// The number runs from what the player had to what he has. Then the purse goes by itself.
void ModalRoyalPassRewardClaimed::Tick() {
    if (!IsShowing() || !LabelAmount || !m_definition) return;
    // The cast holds as long as this view is opened only with a SeasonRewardClaimedDefinition, the
    // type it names in ModalView.
    const auto& definition = static_cast<const SeasonRewardClaimedDefinition&>(*m_definition);
    // Stays 0 during the entrance, then grows to 1 in one second. From 200 with an amount of 50,
    // one second after showing the share is 0.5 and the number is 225. The clamp keeps it at 250
    // afterwards.
    const double share = std::clamp((engine::Time::RealNow() - m_shownAt - k_entrance) / k_counting, 0., 1.);
    const int now = definition.AnimateResourceAmountFrom + int(share * definition.Reward.Amount);
    const CurrencyID currency = WalletOf(definition.Reward.Type);
    constexpr double k_lookingAtIt = 1;
    // Currency rewards close after 0.5 + 1 + 1 = 2.5 seconds. Boosts and camp objects stay until
    // they are tapped.
    if (currency != CurrencyID::NONE &&
        engine::Time::RealNow() > m_shownAt + k_entrance + k_counting + k_lookingAtIt)
        return Hide();
    if (definition.Reward.IsBoost())
        LabelAmount->SetText(engine::FormatText("+{0}%", now));
    else if (currency == CurrencyID::Premium)
        LabelAmount->SetText(Localization::Number(now));
    else if (currency != CurrencyID::NONE)
        LabelAmount->SetText(Localization::Number(now) + " / " +
                             Localization::Number(Currencies::GetCurrencyCapWithBoost(currency)));
}
void ModalRoyalPassRewardClaimed::OnTappedAnywhere() {
    // Taps during the entrance are ignored, so a quick second tap on the claim button doesn't
    // close the popup at once. Later taps may cut the counting short; that changes only what is
    // shown, as the reward was given before.
    if (engine::Time::RealNow() > m_shownAt + k_entrance) Hide();
}

// --- The gold pass ---

static bool PutArt(engine::Object* place, const std::string& art) {
    // False means that nothing was placed, whether the container, the template or the new object
    // is missing. The old children are removed only once the template is known to exist, so
    // unknown art leaves them as they are.
    if (!place || !engine::Template::Exists(art)) return false;
    place->DestroyChildren();
    return engine::Template::Create(art, place) != nullptr;
}

void Component_UGUI_ModalGoldPassActivated::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_ModalDialog::InitFromDefinition(definition);
    m_shownAt = engine::Time::RealNow();
    AudioManager::Play(SoundClipId::SFX_Celebrate_FirstDragon_NameComplete);
    // The result is ignored: without season data or art the popup still opens, with whatever the
    // container holds.
    if (const auto* season = Config::Data()) PutArt(DragonImageContainer, season->Config.SeasonDragon);
}
bool Component_UGUI_ModalGoldPassActivated::CanGoOn() const {
    // Tick and the tap handler share this test, so the hint appears just when taps begin to count,
    // one second after showing.
    return engine::Time::RealNow() > m_shownAt + 1;
}
void Component_UGUI_ModalGoldPassActivated::Tick() {
    UIUtils::SafeSetActive(TapToGoOn.Get(), CanGoOn());
}
void Component_UGUI_ModalGoldPassActivated::OnTappedAnywhere() {
    if (!CanGoOn()) return;
    Hide();
    // If the season screen is already queued it will come by itself, and opening it here would
    // bring it up twice.
    if (!PopupManager::IsInQueue<ModalRoyalPassDefinition>()) SeasonUIHelper::ShowSeason();
}

// --- A new season ---

static std::string IntroSeenKey() {
    // The season id is part of the key, so each season has its own intro; an id of "s7" gives
    // "has_seen_s7_intro". Config::Data() must not be null here, which both callers check first.
    return "has_seen_" + Config::Data()->Config.Id + "_intro";
}
static bool TryShowSeasonIntro() {
    const RoyalPassExperimentData* season = Config::Data();
    // The check for season data has to stay first, because the threshold and the key further on
    // read from it. Dragon power equal to the threshold is enough.
    if (!season || !RoyalPassManager::IsSeasonVisible() || !RoyalPassProgressManager::HasAnyProgress() ||
        DrawnObjectLists::GetCampDragonPower() < season->Config.DragonPowerTeaserThreshold ||
        engine::Preferences::GetInt(IntroSeenKey()))
        return false;
    PopupManager::Show("ModalSeasonIntro");
    return true;
}
// A static object, so the intro is announced at program start without a call from elsewhere. The
// callback returns true only when it has put the popup up.
static const ArrivalPopup s_seasonNews({.turn = ArrivalTurn::News,
                                        .order = 3,
                                        .places = {HudButtonInfo::InHomeCampLevel, HudButtonInfo::InWorldMap},
                                        .isForSale = true,
                                        .tryShow = TryShowSeasonIntro});

void Component_UGUI_ModalSeasonIntro::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const RoyalPassExperimentData* season = Config::Data();
    if (!season) return Refuse();
    // Stored and saved on opening and not on closing, so the intro isn't offered again even if the
    // game ends while it is up.
    engine::Preferences::SetInt(IntroSeenKey(), 1);
    engine::Preferences::Save();
    if (!PutArt(ContainerTeaserImage, season->Config.BigImage)) return Refuse();
    const std::int64_t now = VGDate::ServerUtcNow().UnixSeconds();
    // Compares the time gone with the time left. For a season from 0 to 100, at 60 it is 60
    // against 40 and the late title is used; at exactly 50 the normal one still is.
    const bool isHalfOver = now - season->Config.Start > season->Config.End - now;
    UIUtils::SafeSetText(
        Title, Localization::Translate(isHalfOver ? "Season/Intro_TitleLate" : "Season/Intro_Title"));
    AudioManager::Play(SoundClipId::SFX_OpenTomeTip);
}
void Component_UGUI_ModalSeasonIntro::OnCloseClicked() {
    VGAnalyticsHelper::SendUIEvent("SeasonIntro", "Close");
    Hide();
}
void Component_UGUI_ModalSeasonIntro::OnGoClicked() {
    VGAnalyticsHelper::SendUIEvent("SeasonIntro", "Go");
    Hide();
    // The attempt to unlock decides where the player goes: to the season screen, or to the hint
    // about the power he lacks.
    if (RoyalPassManager::TryUnlockFeature())
        SeasonUIHelper::ShowSeason();
    else
        Component_UGUI_SeasonPassHUD::ShowMissingPower();
}

} // namespace game
