#include "features/daily_streak/DailyStreakManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/ExperimentData.h"
#include "config/VGExperimentState.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/time/Timer.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "features/daily_streak/DailyStreakPlinth.h"
#include "features/daily_streak/DailyStreakPopups.h"
#include "features/daily_streak/VGDailyChestsManager.h"
#include "game/Game.h"
#include "levels/Celebration.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "presentation/TomeTipManager.h"
#include "presentation/hints/Calls.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"
#include "sound/AudioManager.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using Streak = DailyStreakManager;

// --- Settings ---

struct DailyStreakExperimentData {
    bool Active = false;
    int FeatureUnlockDP = 0; // dragon power
    std::string IntroGroupId, GemCostConfig;
    FIELDS_NAMED(DailyStreakExperimentData, (Active, "active"), (FeatureUnlockDP, "unlock_dp"),
                 (IntroGroupId, "intro_reward_set_config"), (GemCostConfig, "gem_cost_config"))
};
static const ExperimentData<DailyStreakExperimentData> k_streakExperiment("hc_daily_streak");

static void BeginGroup(const DailyStreakMilestoneGroup* group) {
    Streak::Saved.ActiveGroupId = group ? group->Id : "";
    Streak::Saved.DayStates.clear();
    Streak::Saved.ProgressionStreak = 0;
}

// The settings are saved with the player: without an answer the last ones hold.
static void TakeStreakSettings() {
    SaveData_DailyStreak& saved = Streak::Saved;
    if (k_streakExperiment.IsAssigned())
        saved.ExperimentData = {k_streakExperiment->Active, k_streakExperiment->FeatureUnlockDP,
                                k_streakExperiment->IntroGroupId, k_streakExperiment->GemCostConfig};
    if (!saved.ExperimentData.Active || !DailyStreakConfig::IsLoaded()) return;
    if (saved.ActiveBucketId.empty())
        saved.ActiveBucketId = DailyStreakConfig::BucketFor(DrawnObject::GetCampDragonPower());
    if (!Streak::GetActiveMilestoneGroup()) {
        const auto* intro = DailyStreakConfig::FindGroup(saved.ExperimentData.IntroGroupId);
        if (!intro) intro = DailyStreakConfig::FindGroup("Group_Intro_Conservative");
        if (!intro) engine::Log::Error("The daily streak has no group for new players");
        BeginGroup(intro);
    }
    if (!Streak::GetActiveDay())
        BeginGroup(DailyStreakConfig::GroupAfter(saved.ActiveGroupId)); // its table shrank
}

static const PlayerSection s_streakSection(
    "daily streak", [](SaveData_PlayerData& saved) { saved.DailyStreakSaveData = Streak::Saved; },
    [](const SaveData_PlayerData& saved) {
        Streak::Saved = saved.DailyStreakSaveData;
        TakeStreakSettings();
    });

// On a first start the answer comes after the player.
static const bool s_streakSettingsArrive = (
    VGExperimentState::DataRegenerated +=
    [] {
        TakeStreakSettings();
        if (Game::InHomeCampArea()) DailyStreakPlinth::Place();
    },
    true);

// --- Days ---

static std::int64_t StreakNow() {
    return VGDate::CurrentUnixTimeInS_Synced();
}
static std::int64_t DayOfLastGift() {
    return Streak::Saved.LastLoginTime / VGDate::k_secondsOfDay;
}

bool Streak::IsFeatureEnabled() {
    return Saved.ExperimentData.Active && GetActiveDay();
}

Streak::State Streak::CurrentState() {
    if (!IsFeatureEnabled()) return State::Disabled;
    if (!Saved.IsUnlockedDP) return State::Locked;
    if (Saved.LastLoginTime <= 0) return State::ReadyToCollect;
    const std::int64_t days = VGDate::Today() - DayOfLastGift();
    if (days < 1) return State::Cooldown;
    const bool isNothingLost = GetDayIndexInMilestone() == 0;
    return days == 1 || isNothingLost ? State::ReadyToCollect : State::Expired;
}

// A clock that was far ahead at the last gift doesn't keep the next one away for days. Who only travelled,
// and has the same date once more, waits for the next one.
static void CheckStreakClock() {
    if (DayOfLastGift() > VGDate::Today() + 1) Streak::Saved.LastLoginTime = StreakNow();
}

std::int64_t Streak::GetSecondsRemainingInState() {
    // Who travelled west has the date of the last gift still ahead.
    const std::int64_t daysAhead =
        CurrentState() == State::Cooldown ? std::max<std::int64_t>(DayOfLastGift() - VGDate::Today(), 0) : 0;
    return VGDate::SecondsToMidnight() + daysAhead * VGDate::k_secondsOfDay;
}
std::string Streak::GetSecondsRemainingDisplayString() {
    return Timer::GetDisplayString(float(GetSecondsRemainingInState()), false, 2);
}

static int DaysMissed() {
    return int(
        std::max<std::int64_t>((StreakNow() - Streak::Saved.LastLoginTime) / VGDate::k_secondsOfDay - 1, 0));
}
static void MakeReady() {
    Streak::Saved.LastLoginTime = StreakNow() - VGDate::k_secondsOfDay;
}

// --- The calendar ---

const DailyStreakMilestoneGroup* Streak::GetActiveMilestoneGroup() {
    return DailyStreakConfig::FindGroup(Saved.ActiveGroupId);
}
std::vector<const DailyStreakDay*> Streak::DaysOf(const DailyStreakMilestone& milestone) {
    std::vector<const DailyStreakDay*> days;
    for (const std::string& id : milestone.DayIds)
        if (const DailyStreakDay* day = DailyStreakConfig::FindDay(Saved.ActiveBucketId, id))
            days.push_back(day);
    return days;
}
bool Streak::IsAchieved(const DailyStreakDay& day) {
    const SaveData_DailyStreak_Day* state = Saved.GetDayState(day.Id);
    return state && state->IsAchieved;
}
int Streak::CountAchieved(const DailyStreakMilestone& milestone) {
    return int(std::ranges::count_if(DaysOf(milestone), [](const auto* day) { return IsAchieved(*day); }));
}
bool Streak::IsCompleted(const DailyStreakMilestone& milestone) {
    return CountAchieved(milestone) == int(DaysOf(milestone).size());
}
const DailyStreakMilestone* Streak::GetActiveMilestone() {
    const DailyStreakMilestoneGroup* group = GetActiveMilestoneGroup();
    if (!group) return nullptr;
    const auto open = std::ranges::find_if_not(group->Milestones, IsCompleted);
    return open == group->Milestones.end() ? nullptr : &*open;
}
const DailyStreakDay* Streak::GetActiveDay() {
    const DailyStreakMilestone* milestone = GetActiveMilestone();
    if (!milestone) return nullptr;
    const auto days = DaysOf(*milestone);
    return *std::ranges::find_if_not(days, [](const auto* day) { return IsAchieved(*day); });
}
int Streak::GetDayIndexInMilestone() {
    const DailyStreakMilestone* milestone = GetActiveMilestone();
    return milestone ? CountAchieved(*milestone) : 0;
}
int Streak::GetDaysLeftInMilestone() {
    const DailyStreakMilestone* milestone = GetActiveMilestone();
    return milestone ? int(DaysOf(*milestone).size()) - CountAchieved(*milestone) : 0;
}
std::string Streak::GetFlamePrefab() {
    if (Saved.ActiveFlamePrefab.empty())
        Saved.ActiveFlamePrefab = DailyStreakConfig::FlameFor(Saved.ProgressionStreak);
    return Saved.ActiveFlamePrefab;
}

// --- It opens ---

bool Streak::TryCheckDPUnlock() {
    const int power = DrawnObject::GetCampDragonPower();
    if (Saved.IsUnlockedDP || power < Saved.ExperimentData.FeatureUnlockDP) return Saved.IsUnlockedDP;
    Saved.IsUnlockedDP = true;
    if (GetDayIndexInMilestone() == 0) Saved.ActiveBucketId = DailyStreakConfig::BucketFor(power);
    VGSaveLoad::SavePlayerData();
    return true;
}

static void SendUnlockEvent(const char* type) {
    VGAnalyticsHelper::SendEvent("daily_login_unlock", {{"type", type}});
}

// Players who knew the daily chest aren't told anew that something comes every day. A tap opens it.
static void CelebrateStreakOnce() {
    SaveData_DailyStreak& saved = Streak::Saved;
    if (!Game::InHomeCampArea() || Streak::CurrentState() != DailyStreakState::Locked ||
        saved.HasSeenUnlockMoment ||
        DrawnObject::GetCampDragonPower() < saved.ExperimentData.FeatureUnlockDP ||
        VGDailyChestsManager::IsUnlockedByDP())
        return;
    saved.HasSeenUnlockMoment = true;
    SendUnlockEvent("unlock");
    Celebrate("Script/Celebration_DailyStreaksUnlocked_Header", Action(DailyStreakPlinth::ShowOnceIdle));
}
static const bool s_streakPower = (
    BoardHooks::DragonPowerChanged() +=
    [](int, int) {
        constexpr int k_knowsHisCamp = 6; // before that the next arrival tells it: so much else is new
        if (Game::InHomeCampArea() && Game::CurrentLevel()->LoadComplete) DailyStreakPlinth::Place();
        if (!Calls::IsCampBelow(k_knowsHisCamp)) CelebrateStreakOnce();
    },
    true);

void Streak::OnEnterCamp() {
    if (!Game::InHomeCampArea() || !IsFeatureEnabled()) return;
    if (!std::exchange(Saved.FirstSessionChecked, true) && VGDailyChestsManager::IsUnlockedByDP())
        TryCheckDPUnlock();
    CheckStreakClock();
    DailyStreakPlinth::Place();
    CelebrateStreakOnce();
}

bool Streak::TryShowOnArrival() {
    const State state = CurrentState();
    if (state == State::Expired) return ShowMissedDay(), true;
    if (state != State::ReadyToCollect) return false;
    ShowCalendar();
    SendFunnelEvent("auto_open", true, false, 0);
    return true;
}
static const ArrivalPopup s_streakPopup({.turn = ArrivalTurn::ForYou,
                                         .order = 1,
                                         .places = {UIPanelManager::State::InHomeCampLevel},
                                         .tryShow = Streak::TryShowOnArrival});

static const bool s_streakTap =
    CustomCalls::OnObject("CustomCall_OnDailyStreakPlinthTapped", [](DrawnObject* plinth) {
        plinth->Deselect();
        Streak::OnPlinthTapped();
    });

void Streak::OnPlinthTapped() {
    if (!IsFeatureEnabled()) return;
    if (!TryCheckDPUnlock()) return SendUnlockEvent("locked");
    CheckStreakClock();
    if (CurrentState() == State::Expired) return ShowMissedDay();
    ShowCalendar();
    SendFunnelEvent("open", true, false, 0);
}

void Streak::ShowCalendar() {
    const bool isFirst = !std::exchange(Saved.HasSeenModal, true);
    if (isFirst) VGAnalyticsHelper::SendTutorialEvent(Globals::k_homeLevelID, "daily_login_bonus", 1);
    const bool completesMilestone = CurrentState() == State::ReadyToCollect && GetDaysLeftInMilestone() == 1;
    PopupManager::Show(std::make_shared<DailyStreakDefinition>(isFirst, completesMilestone));
}

// --- The gift ---

void Streak::OnCalendarClosed() {
    if (CurrentState() == State::ReadyToCollect)
        DailyStreakPlinth::PlayGiftBurst(); // the gift follows the view
    if (!CollectDayReward()) return SendFunnelEvent("close", true, false, 0);
    AudioManager::Play(SoundClipId::SFX_ShortCelebration_1);
    constexpr float k_untilGiftLies = 2.5f;
    if (Saved.MaxAchievedStreak == 1)
        Globals::WaitThenDo(k_untilGiftLies, [] { TomeTipManager::ShowDialog("DailyStreak"); }, true);
}

static void SetAchieved(const DailyStreakDay& day, bool isAchieved) {
    if (SaveData_DailyStreak_Day* state = Streak::Saved.GetDayState(day.Id))
        state->IsAchieved = isAchieved;
    else
        Streak::Saved.DayStates.push_back({day.Id, isAchieved});
}

bool Streak::CollectDayReward() {
    if (CurrentState() != State::ReadyToCollect) return false;
    const DailyStreakDay day = *GetActiveDay();
    SendFunnelEvent("claim_reward", true, true, 0);
    const Goods gift{.objects =
                         std::vector<std::string>(std::size_t(day.RewardAmount), day.Reward->PrefabName),
                     .source = ItemSource::Custom(ItemSource::CustomSourceDailyStreak),
                     .bubbleLabel = "Script/DailyStreaksReward_OrbLabel",
                     .bubbleSource = LootOrbSource::DailyLoginBonus,
                     .from = DailyStreakPlinth::GiftPlace()};
    return gift.Give([&] {
        const bool isLastOfMilestone = GetDaysLeftInMilestone() == 1;
        ++Saved.GlobalStreak;
        ++Saved.ProgressionStreak;
        ++Saved.TotalProgressionStreak;
        Saved.MaxAchievedStreak = std::max(Saved.MaxAchievedStreak, Saved.GlobalStreak);
        Saved.LastLoginTime = StreakNow();
        SetAchieved(day, true);
        if (isLastOfMilestone) OnMilestoneCompleted();
        return true;
    });
}

void Streak::OnMilestoneCompleted() {
    Saved.ActiveBucketId = DailyStreakConfig::BucketFor(DrawnObject::GetCampDragonPower());
    Saved.HasSeenNewMilestone = false;
    Saved.ActiveFlamePrefab = DailyStreakConfig::FlameFor(Saved.ProgressionStreak);
    if (!GetActiveMilestone()) BeginGroup(DailyStreakConfig::GroupAfter(Saved.ActiveGroupId));
}

// --- A missed day ---

int Streak::GetGemCostForDay() {
    int day = 1;
    if (const DailyStreakMilestoneGroup* group = GetActiveMilestoneGroup())
        for (const DailyStreakMilestone& milestone : group->Milestones) day += CountAchieved(milestone);
    return DailyStreakConfig::GemCost(Saved.ExperimentData.GemCostConfig, day);
}

void Streak::ShowMissedDay() {
    const Action begin([] {
        ResetStreak();
        ShowCalendar();
    });
    if (!Game::CanMakePurchase()) return Run(begin);
    const Action lose([begin] {
        Run(begin);
        AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    });
    const Action keep([] {
        if (!KeepStreak()) return Currencies::ShowNotEnoughPremiumCurrency();
        AudioManager::Play(SoundClipId::SFX_BuyBoost);
        ShowCalendar();
    });
    PopupManager::Show(std::make_shared<DailyStreakLostDefinition>("ModalDailyStreakLost", lose, keep));
}

bool Streak::KeepStreak() {
    if (CurrentState() != State::Expired) return false;
    const Price price{CurrencyID::Premium, GetGemCostForDay(), EnumEconSpendType::DAILY_LOGIN_STREAK};
    const int missed = DaysMissed();
    const bool isKept = VGSaveLoad::InOneStep([&] {
        if (!price.TryPay()) return false;
        Saved.TotalDaysMissed += missed;
        MakeReady();
        return true;
    });
    if (isKept) SendFunnelEvent("continue_with_gems", true, false, missed);
    return isKept;
}

void Streak::ResetStreak() {
    const DailyStreakMilestone* milestone = GetActiveMilestone();
    if (CurrentState() != State::Expired || !milestone) return;
    const int lost = GetDayIndexInMilestone(), missed = DaysMissed();
    Saved.GlobalStreak = 0;
    Saved.ProgressionStreak -= lost;
    Saved.TotalProgressionStreak -= lost;
    Saved.TotalDaysMissed += missed;
    for (const DailyStreakDay* day : DaysOf(*milestone)) SetAchieved(*day, false);
    MakeReady();
    SendFunnelEvent("reset", false, false, missed);
    VGSaveLoad::SavePlayerData();
}

} // namespace game
