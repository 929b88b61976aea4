/*
 * Runs the season from a check made about once a second. Settle fetches the season, ends one that
 * is over, moves the player's progress to the current one, unlocks the feature and starts the next
 * quest. The season comes from RoyalPassConfigManager and the player's state from
 * RoyalPassProgressManager; this code joins the two with the clock. Boosts and the price for
 * finishing a quest with gems are worked out from the same two sources.
 */
#include "features/season_pass/RoyalPassManager.h"

#include "beings/BeingDefinition.h"
#include "board/objects/DrawnObjectLists.h"
#include "config/AXOManager.h"
#include "data/time/ITimerService.h"
#include "data/time/VGDate.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Time.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "framework/services/VGServices.h"
#include "save/records/PlayerSection.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <cmath>

namespace game {

using Config = RoyalPassConfigManager;
using Progress = RoyalPassProgressManager;

static bool s_isSeasonUnlocked = false;
static const PlayerSection s_seasonUnlocked("season pass", &SaveData_PlayerData::m_unlockedRoyalPass,
                                            s_isSeasonUnlocked);

// --- Seasons ---

static engine::DateTime ServerTime() {
    return VGDate::ServerUtcNow();
}
static bool IsPast(std::int64_t unixSeconds) {
    // Strictly later, so a season from 100 to 200 doesn't run at second 100 yet, but still does at
    // exactly 200.
    return ServerTime() > engine::DateTime::FromUnixSeconds(unixSeconds);
}

// A device's clock may be wrong: only the server's ends a season for good.
static bool IsPastForGood(std::int64_t unixSeconds) {
    return !VGServices::GetTimerService()->IsRemoteTimeDirty() && IsPast(unixSeconds);
}

bool RoyalPassManager::IsSeasonRunning() {
    const RoyalPassExperimentData* season = Config::Data();
    // Uses whatever clock there is, unlike the final end: with an unconfirmed clock past the end,
    // quests stop but nothing is closed or paid out.
    return season && !Progress::IsOver() && IsPast(season->Config.Start) && !IsPast(season->Config.End);
}
bool RoyalPassManager::IsSeasonVisible() {
    // IsSeasonRunning has to come first, since it makes sure that Config::Data isn't null.
    return IsSeasonRunning() && DailyQuestManager::IsEnabled() &&
           DrawnObjectLists::GetCampDragonPower() >= Config::Data()->Config.DragonPowerIconThreshold;
}

bool RoyalPassManager::IsFeatureUnlocked() {
    return s_isSeasonUnlocked;
}
bool RoyalPassManager::TryUnlockFeature() {
    const RoyalPassExperimentData* season = Config::Data();
    // The |= keeps an earlier unlock: with a threshold of 50, a camp that had 60 and now has 40
    // stays unlocked. Without a loaded season nothing new unlocks.
    return s_isSeasonUnlocked |=
           season && DrawnObjectLists::GetCampDragonPower() >= season->Config.DragonPowerThreshold;
}

static void EndSeason() {
    // Has to come before ClearConfig, because the rewards still open are looked up in the loaded
    // season. The popup appears only if something was given.
    if (Progress::GiveWhatIsLeft())
        PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("Script/Season_RewardsLabel",
                                                                                 "Season/End_Body"));
    // Cleared before new assignments are asked for, since a season that is still loaded would be
    // kept when new data comes.
    Config::ClearConfig();
    AXOManager::ReFetchAssignments(); // the next one may have begun
    HudFrame::Refresh();
}

// Each step changes something only when it is due, whatever happened since the last one: a start, the end of
// a season, another save from the cloud.
static void Settle() {
    if (Config::Status() == RoyalPassConfigStatus::WaitingToFetchConfig) Config::TryFetchConfig();
    // Must precede the check for the end. With a saved end of 100, a new end of 200 and the time
    // at 150, the season would otherwise be closed too early.
    if (Config::Data() && Config::Data()->Config.Id == Progress::Saved.m_seasonId)
        Progress::Saved.m_seasonEnd = Config::Data()->Config.End; // it may have got more time
    // Judged by the saved end, so a season can be closed even when its data no longer loads or
    // another season has taken its place.
    const bool isOver =
        Progress::HasAnyProgress() && !Progress::IsOver() && IsPastForGood(Progress::Saved.m_seasonEnd);
    if (isOver) return EndSeason();
    const RoyalPassExperimentData* season = Config::Data();
    if (!season) return;
    // The player has nothing to close here, but the old data would keep the next season from being
    // fetched.
    if (IsPastForGood(season->Config.End)) return Config::ClearConfig();
    if (!IsPast(season->Config.Start) || IsPast(season->Config.End)) return;
    // The order matters: TryStartNextQuest does nothing while the feature is locked, and it needs
    // the progress of this season.
    Progress::FollowSeason(*season);
    RoyalPassManager::TryUnlockFeature();
    Progress::TryStartNextQuest();
}

void RoyalPassManager::Update() {
    static double s_nextCheck = 0;
    if (engine::Time::RealNow() < s_nextCheck) return;
    s_nextCheck = engine::Time::RealNow() + 1;
    Settle();
}

// --- Boosts ---

bool RoyalPassManager::CanApplyBoosts() {
    return IsFeatureUnlocked() && Progress::HasAnyProgress() && IsSeasonRunning();
}

int RoyalPassManager::GetBoostMultiplier(SeasonQuestRewardType type) {
    const RoyalPassExperimentData* season = Config::Data();
    if (!season) return 0;
    // Adds up percent: a base of 10 from the gold pass, a claimed free boost of 5 and a claimed
    // gold boost of 10 make 25, which GetBoost turns into 1.25. Claimed quests that the season no
    // longer has add nothing.
    int percent = Progress::HasGoldPass() ? season->Config.PurchaseInfo.GetBaseBoost(type) : 0;
    for (const bool isGold : {false, true})
        for (const int questId :
             isGold ? Progress::Saved.m_claimedGoldRewards : Progress::Saved.m_claimedFreeRewards)
            if (const SeasonQuestData* quest = Config::FindQuest(questId)) {
                const SeasonQuestRewardData& reward = quest->GetReward(isGold);
                if (reward.IsBoost() && reward.Type == type) percent += reward.Amount;
            }
    return percent;
}
float RoyalPassManager::GetBoost(SeasonQuestRewardType type) {
    return 1 + float(GetBoostMultiplier(type)) / 100;
}
bool RoyalPassManager::IsGoldPassActive() {
    return Progress::HasGoldPass() && IsSeasonRunning();
}

// Every dragon asks several times in a frame.
float Boosts::Of(SeasonQuestRewardType type) {
    if (!s_isSeasonUnlocked || Progress::IsOver()) return 1;
    static int s_frame = -1;
    static engine::OrderedMap<SeasonQuestRewardType, float> s_factors;
    // The exchange stores the current frame and gives back the last one, so the factors are
    // computed once per frame. A boost claimed after that counts from the next frame.
    if (const int now = engine::Time::Frame(); std::exchange(s_frame, now) != now) {
        using enum SeasonQuestRewardType;
        for (const auto boost : {SpeedBoost, EnergyBoost, StorageBoost})
            s_factors.Set(boost, RoyalPassManager::CanApplyBoosts() ? RoyalPassManager::GetBoost(boost) : 1);
    }
    return s_factors.GetOr(type, 1);
}
std::string Boosts::Text(SeasonQuestRewardType type) {
    return SeasonUIHelper::FormatBoost(type);
}
bool Boosts::AreShown() {
    return RoyalPassManager::IsGoldPassActive();
}
static const bool s_seasonHurriesBeings =
    BeingDefinition::BoostSpeedWith([] { return Boosts::Of(SeasonQuestRewardType::SpeedBoost); });

// --- Quests for gems ---

int RoyalPassManager::CalculateDiscount(float progress, float maxDiscount, int cost) {
    // Progress lowers the price up to maxDiscount, and fractions are rounded down. For a cost of
    // 100 and a maximum of 0.75, half the progress costs 50, and 0.9 of it costs 25.
    return int(std::floor((1 - std::min(maxDiscount, progress)) * float(cost)));
}
int RoyalPassManager::GetActiveQuestFastFinishCost() {
    const SeasonQuestData* quest = Progress::GetActiveQuest();
    return quest ? CalculateDiscount(Progress::GetActiveQuestProgressPercentage(),
                                     quest->FastFinish.MaxDiscount, quest->FastFinish.Cost)
                 : -1;
}
bool RoyalPassManager::FastFinishActiveQuest() {
    // The cost is -1 without an active quest, but FinishActiveQuestFor looks for the quest before
    // it pays.
    return IsSeasonRunning() && Progress::FinishActiveQuestFor(GetActiveQuestFastFinishCost());
}

} // namespace game
