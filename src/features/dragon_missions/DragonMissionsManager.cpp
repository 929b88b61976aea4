// Whether there are missions, what of them is explained, and who is away.
#include "features/dragon_missions/DragonMissionsManager.h"

#include "assets/IAssetBundleService.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/objects/DrawnObject.h"
#include "config/VGExperimentState.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/EconomyEvents.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "features/dragon_missions/MissionBoxes.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game {

using Manager = DragonMissionsManager;

// In whole seconds, the unit in which start times of missions are kept and compared.
std::int64_t Manager::Now() {
    return VGDate::ServerUtcNow().UnixSeconds();
}

// --- The feature ---

std::optional<float> DragonMissionsExperimentData::TimerModifierOf(const std::string& worldId) const {
    constexpr float k_most = 100; // beyond it is a slip, with which missions would end at once or never
    std::optional<float> factor;
    // With "World_01:0.5,World_02:2", World_02 gets 2. Names must match exactly, as nothing is
    // trimmed here. Entries that are no number or lie outside 0 to 100 are passed over, so they
    // don't undo an earlier good one. Without any match the result is empty, which a caller can
    // tell from a factor of 1.
    for (const std::string& entry : engine::Split(TimerModifier, ',')) {
        const std::vector<std::string> parts = engine::Split(entry, ':');
        if (parts.size() < 2 || parts[0] != worldId) continue;
        const auto number = engine::ParseNumber<float>(parts[1]);
        if (number && *number >= 0 && *number <= k_most) factor = number; // of two the later
    }
    return factor;
}

static constexpr const char* k_environments = "dragon_mission_environments"; // a bundle

void Manager::Init() {
    DragonMissionTables::Load();
}
bool Manager::IsFeatureEnabled() {
    return k_dragonMissionsExperiment->Active;
}
int Manager::GetUnlockDP() {
    return k_dragonMissionsExperiment->BeaconConfig.DpThreshold;
}
bool Manager::IsFeatureUnlocked() {
    if (!IsFeatureEnabled()) return false;
    // Once reached, the threshold stays reached: the flag belongs to the save, so missions don't
    // close again when the camp loses power or the experiment raises the limit. Switching the
    // experiment off still hides them.
    if (!Saved.DidUnlockDP) Saved.DidUnlockDP = DrawnObject::GetCampDragonPower() >= GetUnlockDP();
    return Saved.DidUnlockDP;
}

bool Manager::AreAssetBundlesLoaded() {
    return VGServices::GetAssetBundleService()->IsAssetBundleLoaded(k_environments);
}
static void PreloadAssetBundles() {
    static bool s_isLoading = false;
    // The exchange must come last. It raises the flag, and only the callback lowers it, so raising
    // it without starting a load would block all later ones.
    if (!Manager::IsFeatureEnabled() || Manager::AreAssetBundlesLoaded() || std::exchange(s_isLoading, true))
        return;
    VGServices::GetAssetBundleService()->LoadAssetBundleAsync(
        k_environments, [](const std::optional<std::string>& error) {
            s_isLoading = false; // the next visit to the camp tries again
            if (!error) return;
            ErrorReporting::RecordException("Dragon Mission BundlePreloadException",
                                            "Asset bundle couldn't be preloaded",
                                            {{"bundle_name", k_environments}, {"error", *error}});
            engine::Log::Error(std::string("Error loading Dragon Mission Bundle ") + k_environments + ": " +
                               *error);
        });
}

static void GrantFreeBooster() {
    constexpr const char* k_freeBooster = "Booster_01";
    // The flag is touched only while the feature is on, so players don't lose the gift by visiting
    // the camp earlier. After that it is set at once, and a second call gives nothing.
    if (!Manager::IsFeatureEnabled() || std::exchange(Manager::Saved.DidReceiveBoosterGrant, true)) return;
    // Makes the entry if the player has none, which is why the id is written too. Boosters already
    // owned are added to, not replaced.
    SaveData_DragonMissionBoosters& owned = Manager::Saved.BoosterInventory[k_freeBooster];
    owned.BoosterId = k_freeBooster;
    ++owned.InventoryCount;
    VGSaveLoad::SavePlayerData();
}

// A mission that the tables don't know any more can't be claimed. Its dragons come home with what they have.
static void EndLostMissions() {
    if (DragonMissionTables::Get().missions.IsEmpty()) return; // unreadable, and perhaps not tomorrow
    const auto isLost = [](const SaveData_DragonMissionInstance& mission) {
        return !DragonMissionTables::Get().missions.Contains(mission.MissionId);
    };
    // Spares the save step in the usual case that all missions are known.
    if (std::ranges::none_of(Manager::Saved.ActiveMissions, isLost)) return;
    // Giving the rewards and removing the missions belong together: a save between the two could
    // give the rewards again or lose them. They are given first, while the entries can still be
    // read.
    VGSaveLoad::InOneStep([&] {
        for (const SaveData_DragonMissionInstance& mission : Manager::Saved.ActiveMissions) {
            std::vector<Manager::Reward> things = MissionBoxes(mission).Taken();
            std::erase_if(things, Manager::IsMasteryPoint); // there is nothing left to master
            if (isLost(mission)) GiveMissionRewards(things);
        }
        std::erase_if(Manager::Saved.ActiveMissions, isLost);
        return true;
    });
}

// Without the missions nobody could claim what they brought: it comes by itself.
static void ClaimEndedMissions() {
    // Goes through a copy, because a claimed mission may leave the list during the loop.
    for (const Manager::Instance& mission : std::vector(Manager::Saved.ActiveMissions))
        Manager::TryCompleteDragonMission(mission.MissionId); // one that still runs goes on
}

// Puts the saved missions in order with today's tables, clock and experiment. It also runs
// whenever experiment data is made anew, so it may come at any moment and leaves at once outside a
// loaded camp. Lost missions go first, and the dragons are updated last, when it is settled which
// missions remain.
void Manager::OnEnterCamp() {
    if (!Game::InHomeCampArea() || !Game::CurrentLevel()->LoadComplete) return;
    EndLostMissions();
    for (Instance& mission : Saved.ActiveMissions) {
        // A clock that was set back keeps nobody away for longer.
        mission.StartTimeSeconds = std::min(mission.StartTimeSeconds, Now());
        ReplaceLostRewards(mission);
    }
    if (IsFeatureEnabled()) {
        GrantFreeBooster();
        PreloadAssetBundles();
        // Moves on players who have the power already, without waiting for the beacon to do it.
        if (IsFTUEStepActive(FTUE::Locked) && IsFeatureUnlocked()) MarkFTUEStateComplete(FTUE::Locked);
    } else {
        ClaimEndedMissions();
    }
    UpdateDragonsInCamp();
}
// Subscribes while statics are set up; the comma only turns that into a value for the constant.
static const bool s_missionsFollowExperiments =
    (VGExperimentState::DataRegenerated += Manager::OnEnterCamp, true);

// --- The first steps ---

bool Manager::IsFTUEActive() {
    // With tutorials off no step is active, whatever the save says.
    return Saved.FTUEState.FTUEState != FTUE::FTUEComplete && Game::TutorialOn;
}
bool Manager::IsFTUEStepActive(FTUE step) {
    return IsFTUEActive() && Saved.FTUEState.FTUEState == step;
}
// Moves the first steps forward and never back: a step before the current one is ignored. A later
// step is accepted and skips those between; at step 1, completing step 3 leads to step 4, though
// never beyond FTUEComplete.
void Manager::MarkFTUEStateComplete(FTUE step) {
    // A reference into the save, so the assignment below is what SavePlayerData then writes.
    FTUE& current = Saved.FTUEState.FTUEState;
    if (!IsFTUEActive() || step < current) return;
    // Must be sent before `current` moves on, so that the end of one step is told before the start
    // of the next. Locked isn't told as a success.
    if (step != FTUE::Locked) DragonMissionEvents::SendFtue(step, "success");
    current = FTUE(std::min(int(step) + 1, int(FTUE::FTUEComplete)));
    VGSaveLoad::SavePlayerData();
    DragonMissionEvents::SendFtue(current, "start");
}

// --- Who is away ---

bool Manager::IsDragonAvailable(std::uint64_t guid) {
    // While the feature is off all dragons count as available, so that none is kept away by
    // missions the player can't reach. Missions hold the ids of dragons as text, hence the
    // conversion.
    return !IsFeatureEnabled() || std::ranges::none_of(Saved.ActiveMissions, [&](const Instance& mission) {
        return std::ranges::count(mission.AssignedDragons, std::to_string(guid)) > 0;
    });
}
static const bool s_missionsKeepDragons =
    (OwnedMonsterManager::IsAway = [](std::uint64_t guid) { return !Manager::IsDragonAvailable(guid); }, true);

// Compares each dragon's state with the missions and changes only those that differ, so it can be
// called as often as needed.
void Manager::UpdateDragonsInCamp() {
    if (!Game::InHomeCampArea()) return;
    bool isChanged = false;
    // A copy, so that the loop holds even if a dragon's change of state alters the list.
    for (Monster* dragon : std::vector(Monster::Monsters)) {
        const bool isHere = IsDragonAvailable(dragon->GUID());
        // Skips dragons that are already right: here and not on a mission, or away and on one.
        if (isHere != (dragon->MonsterState() == MonsterStateID::OnDragonMission)) continue;
        isHere ? dragon->ReturnFromDragonMission() : dragon->SetToOnDragonMission();
        isChanged = true;
    }
    // Raised once after all dragons are changed, so that listeners see the finished state, and not
    // at all if nothing changed.
    if (isChanged) SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonMissionStateUpdated);
}

// --- Missions that run ---

Manager::Instance* Manager::GetActiveMission(const std::string& missionId) {
    const auto mission = std::ranges::find(Saved.ActiveMissions, missionId, &Instance::MissionId);
    return mission == Saved.ActiveMissions.end() ? nullptr : &*mission;
}
// Missions that have ended count too, as long as they are still in the list.
bool Manager::AtMaxActiveMissions() {
    return int(Saved.ActiveMissions.size()) >= k_dragonMissionsExperiment->MaxActiveMissions;
}

// Keeps payment and its report to the analytics together, with the same currency and amount.
void Manager::Charge(CurrencyID currency, EnumEconSpendType type, int amount) {
    Currencies::Charge(currency, amount);
    VGAnalyticsHelper::SendEconSpendEvent(currency, type, "dragon_missions_hub", {.itemIID = 0}, amount);
}

} // namespace game
