/*
 * Takes the season from the player's experiment, checks that it can be played, loads the asset
 * bundles it needs and then offers it through Data. The status decides what may happen next:
 * TryFetchConfig does nothing while a season is loaded or loading, and new experiment data sends a
 * failed attempt back to WaitingToFetchConfig. Finish is the one place that sets the season, and
 * ClearConfig drops it.
 */
#include "features/season_pass/RoyalPassConfigManager.h"

#include "assets/IAssetBundleService.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/VGExperimentState.h"
#include "data/time/ITimerService.h"
#include "engine/base/Log.h"
#include "features/events/EventAnalytics.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonEvents.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"

#include <algorithm>

namespace game {

using enum RoyalPassConfigStatus;
using SeasonPtr = std::shared_ptr<const RoyalPassExperimentData>;

static SeasonPtr s_season; // set while it is loaded
static RoyalPassConfigStatus s_seasonStatus = WaitingToFetchConfig;

RoyalPassConfigStatus RoyalPassConfigManager::Status() {
    return s_seasonStatus;
}
// The season belongs to s_season. Pointers from here and from FindQuest end with ClearConfig, so
// ask again instead of keeping them.
const RoyalPassExperimentData* RoyalPassConfigManager::Data() {
    return s_season.get();
}
const SeasonQuestData* RoyalPassConfigManager::FindQuest(int questId) {
    // Quests that can't be read have the id 0, and "no active quest" is saved as -1. Neither may
    // match an entry.
    if (!s_season || questId < 1) return nullptr;
    const auto quest = std::ranges::find(s_season->Quests, questId, &SeasonQuestData::Id);
    return quest == s_season->Quests.end() ? nullptr : &*quest;
}

static bool IsSettledOrLoading() {
    return s_seasonStatus == ConfigLoaded || s_seasonStatus == FetchingAssets;
}
void RoyalPassConfigManager::ClearConfig() {
    s_season = nullptr;
    s_seasonStatus = WaitingToFetchConfig;
}
// Subscribes at program start; the comma expression is there to give the static a value. A season
// that is loaded or loading stays untouched by new data, while Error, Disabled and AssetsError
// become WaitingToFetchConfig, so that RoyalPassManager tries again.
static const bool s_seasonFollowsExperiments = (
    VGExperimentState::DataRegenerated +=
    [] {
        if (!IsSettledOrLoading()) s_seasonStatus = WaitingToFetchConfig;
    },
    true);

// "" when it can be played.
static std::string FaultOf(const RoyalPassExperimentData& season) {
    if (season.Config.Id.empty()) {
        ErrorReporting::RecordException("RoyalPassException",
                                        "Attempt to reload progress for a season with null id");
        return "it has no id";
    }
    // One readable quest is enough. An empty list would count as unreadable too, but
    // TryFetchConfig has turned that away before.
    return std::ranges::all_of(season.Quests, [](const SeasonQuestData& quest) { return quest.Id == 0; })
               ? "none of its quests can be read"
               : "";
}

// What can't be read is passed over. Who claims a thing that this game lacks gets it from a version that has
// it.
static void TellOfFaults(const SeasonQuests& quests) {
    for (std::size_t i = 0; i < quests.size(); ++i) {
        // Named by its place in the list, counted from 1, because an unreadable quest has no id to
        // show.
        const std::string name = "quest " + std::to_string(i + 1);
        if (quests[i].Id == 0) {
            engine::Log::Error("[Season] It goes on without " + name + ", which can't be read");
            continue;
        }
        const auto tell = [&](const SeasonQuestRewardData& reward) {
            if (!MatchObjectDefinition::Find(reward.Id))
                engine::Log::Error("[Season] A reward of " + name + " doesn't exist: " + reward.Id);
        };
        tell(quests[i].FreeReward);
        tell(quests[i].RoyalReward);
        std::ranges::for_each(quests[i].FreeRewardPerLevel, tell);
        std::ranges::for_each(quests[i].RoyalRewardPerLevel, tell);
    }
}

static std::vector<std::string> BundlesFor(const RoyalPassExperimentData& season) {
    const RoyalPassConfig& config = season.Config;
    std::vector<std::string> assets{config.GoldIcon,           config.FreeIcon,     config.BigImage,
                                    config.SmallImage,         config.SeasonDragon, config.SeasonDragonImage,
                                    config.MainBackgroundImage};
    for (const SeasonQuestData& quest : season.Quests) {
        assets.push_back(quest.FreeReward.Id);
        assets.push_back(quest.RoyalReward.Id);
    }
    std::vector<std::string> bundles;
    const IAssetBundleService* service = VGServices::GetAssetBundleService();
    // Assets without a bundle are passed over, and a bundle is listed once however many assets it
    // holds: three assets in two bundles give two entries. Without a service the list stays empty.
    for (const std::string& asset : assets)
        if (const auto bundle = service ? service->GetBundleForAsset(asset) : std::nullopt;
            bundle && std::ranges::find(bundles, *bundle) == bundles.end())
            bundles.push_back(*bundle);
    return bundles;
}

static void TellOfUnplayable(const std::string& fault) {
    engine::Log::Error("[Season] This season can't be played: " + fault);
    SeasonEvents::TellFault("config_not_loaded");
}

// For crash reports: what the season means to the player's save.
static const char* RelationToSaved(const std::string& season) {
    // Finish asks this before FollowSeason writes the new id into Saved, so the answer describes
    // the save as it was before the change of season.
    const std::string& saved = RoyalPassProgressManager::Saved.m_seasonId;
    return saved.empty() ? "FIRST_TIME_SEASON" : saved == season ? "CONTINUE_SEASON" : "NEW_SEASON";
}

// An empty error means success. After a failure s_season is null, so the lines below that need the
// id take it from the parameter.
static void Finish(const SeasonPtr& season, const std::string& error) {
    s_seasonStatus = error.empty() ? ConfigLoaded : AssetsError;
    if (!error.empty()) TellOfUnplayable("its bundles don't load: " + error);
    s_season = error.empty() ? season : nullptr;
    ErrorReporting::RecordKey("rp_migrate", s_season ? RelationToSaved(season->Config.Id) : "NO_SEASON");
    if (s_season && s_season->ShopOrderOverride)
        VGShopOrderOverrideManager::Add(*s_season->ShopOrderOverride);
    EventAnalytics::SendFeatureState("season_" + season->Config.Id, engine::EnumName(s_seasonStatus));
}

void RoyalPassConfigManager::TryFetchConfig() {
    if (IsSettledOrLoading()) return;
    // Each status is set before the check that may return, so an early return leaves the right one
    // behind: Error without an assigned experiment, Disabled when the season is over, has no
    // quests or has a fault.
    s_seasonStatus = Error;
    ErrorReporting::RecordKey("rp_axo_id",
                              k_royalPassExperiment.IsAssigned() ? k_royalPassExperiment->Config.Id : "none");
    if (!k_royalPassExperiment.IsAssigned()) return SeasonEvents::TellFault("season_not_started");
    s_seasonStatus = Disabled;
    // A copy of its own, so that the season stays the same when the experiment's data changes
    // later. The callback below shares it.
    const auto season = std::make_shared<const RoyalPassExperimentData>(*k_royalPassExperiment);
    const ITimerService& time = *VGServices::GetTimerService();
    // With a clock that the server hasn't confirmed, the season isn't taken to be over here.
    const bool isOver =
        !time.IsRemoteTimeDirty() && time.UtcNow() > engine::DateTime::FromUnixSeconds(season->Config.End);
    if (season->Quests.empty() || isOver)
        return SeasonEvents::TellFault(isOver ? "season_ended" : "disabled");
    if (const std::string fault = FaultOf(*season); !fault.empty()) return TellOfUnplayable(fault);
    TellOfFaults(season->Quests);
    const std::vector<std::string> bundles = BundlesFor(*season);
    // With nothing to load it is ready at once. This also covers a missing asset service, since
    // bundles can come only from the service that is used below.
    if (bundles.empty()) return Finish(season, "");
    // Set before the call: if the callback came before the call returned, a later assignment would
    // overwrite the result of Finish.
    s_seasonStatus = FetchingAssets;
    VGServices::GetAssetBundleService()->LoadAssetBundlesAsync(
        bundles, {}, [season](const LoadedBundles&, const std::string& error) { Finish(season, error); },
        BundlePriority::Medium);
}

} // namespace game
