/*
 * Runs the daily isle: draws a chain of locks, takes a thing from the camp for the lock in turn,
 * pays its gift, and brings a fresh chain when the day is over or gems are paid. It all works on
 * the one record in Saved, where the lock in turn is looked up anew instead of being stored. A
 * lock becomes Unlocked in UnlockActiveLock and Rewarded in GiveReward, and only then does the
 * next one have its turn. Update must keep running for a new day to be noticed. A listener on game
 * actions notes new things and shows reminders.
 */
#include "features/cloud_isle/CloudIsleManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/GameActionHandler.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/JsonMapping.h"
#include "engine/object/Object.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/cloud_isle/CloudIsleExperiment.h"
#include "features/cloud_isle/CloudIsleLocks.h"
#include "features/cloud_isle/CloudIsleTables.h"
#include "features/notifications/VGNotifications.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using Manager = CloudIsleManager;

static const PlayerFile s_isleFile(Manager::Saved);

bool Manager::IsFeatureEnabled() {
    return k_cloudIsleExperiment->Active;
}

bool Manager::IsBeaconUnlocked() {
    if (!Saved.BeaconUnlocked)
        Saved.BeaconUnlocked =
            Saved.HasSeenBeacon || DrawnObject::GetCampDragonPower() >= k_cloudIsleExperiment->UnlockDP;
    return Saved.BeaconUnlocked;
}

// --- The locks ---

// The locks themselves say how far it is: a gift that waits there isn't lost with a damaged state.
CloudIsleState Manager::State() {
    // The saved number matters here only when it is GeneratingLocks; otherwise the locks decide.
    // With gifts given for two of three locks the isle is Active, even if the record says
    // Complete.
    if (Saved.Locks.empty() || Saved.State == int(CloudIsleState::GeneratingLocks))
        return CloudIsleState::Inactive;
    return std::ranges::all_of(Saved.Locks, &SaveData_CloudIsleLock::Rewarded) ? CloudIsleState::Complete
                                                                               : CloudIsleState::Active;
}

static SaveData_CloudIsleLock* LockInTurn() {
    if (Manager::State() != CloudIsleState::Active) return nullptr;
    // Active means that at least one lock isn't Rewarded, so the search can't run off the end. The
    // pointer goes into Saved.Locks and is void once the locks are replaced.
    return &*std::ranges::find(Manager::Saved.Locks, false, &SaveData_CloudIsleLock::Rewarded);
}
const SaveData_CloudIsleLock* Manager::ActiveLock() {
    return LockInTurn();
}
bool Manager::IsOnLastLock() {
    return LockInTurn() && LockInTurn() == &Saved.Locks.back();
}

// --- Days ---

static std::int64_t NextMidnight() {
    return (VGDate::Today() + 1) * VGDate::k_secondsOfDay;
}
std::int64_t Manager::GetTimeLeftForNextIsle() {
    return Saved.ResetTimeInSeconds - VGDate::CurrentUnixTimeInS_Synced();
}

// Some things are asked for only when the player has seen others in his camp.
static void NoteChainOf(const DrawnObject& thing, SaveData_CloudIsle& isle) {
    const std::string& chain = thing.Definition->m_locKey_Chain;
    if (CloudIsleTables::Get().IsPrerequisite(chain) &&
        std::ranges::count(isle.SeenPrerequisiteItems, chain) == 0)
        isle.SeenPrerequisiteItems.push_back(chain);
}

// The locks of a new isle. Without any the record stays as it is.
static bool DrawNewIsle(SaveData_CloudIsle& isle) {
    const CloudIsleBucket* bucket = CloudIsleTables::Get().BucketFor(Game::CurrentLevel()->Points);
    // What stands in the camp is noted before the draw, which reads it from the record. These
    // notes stay in isle even when no locks come out.
    for (const DrawnObject* thing : DrawnObject::All())
        if (thing->Definition && !thing->Dead()) NoteChainOf(*thing, isle);
    std::vector<SaveData_CloudIsleLock> locks;
    if (bucket) locks = DrawCloudIsleLocks(isle, *bucket);
    if (locks.empty()) return false;
    // PreviousLocks is replaced only after the draw, since the draw must still see what the last
    // isle asked for.
    isle.Locks = std::move(locks);
    isle.PreviousLocks.clear();
    for (const SaveData_CloudIsleLock& lock : isle.Locks) isle.PreviousLocks.push_back(lock.LockItem);
    isle.BucketId = bucket->name;
    isle.State = int(CloudIsleState::Active);
    isle.ResetTimeInSeconds = NextMidnight();
    return true;
}
static void TellOfNewIsle() {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::CloudIsleLocksGenerated);
    Manager::SendFunnelEvent("lock_available");
}

static bool GiveReward();

// What it asks for is no more.
static bool IsStuck() {
    const SaveData_CloudIsleLock* lock = Manager::ActiveLock();
    return lock && !lock->Unlocked && !MatchObjectDefinition::Find(lock->LockItem);
}

void Manager::Update() {
    constexpr double k_secondsUntilNextTry = 300;
    static double s_nextTry = 0;
    if (!Game::InHomeCampArea() || Game::IsSimulationPaused()) return;
    if (!IsFeatureEnabled()) { // the player gave something for what waits there
        GiveReward();
        return;
    }
    // A clock that was set back, or a journey to the west, doesn't keep the next isle away.
    Saved.ResetTimeInSeconds = std::min(Saved.ResetTimeInSeconds, NextMidnight());
    const CloudIsleState before = State();
    // An isle drawn on day 100 has the midnight that begins day 101 as its reset time. On day 101
    // NextMidnight() lies one day later, so the saved time is smaller and the isle is due.
    const bool isDue =
        before == CloudIsleState::Inactive || Saved.ResetTimeInSeconds < NextMidnight() || IsStuck();
    if (!isDue || engine::Time::RealNow() < s_nextTry) return;
    const bool isNew = VGSaveLoad::InOneStep([&] {
        // An opened lock pays its gift before the draw throws the old locks away.
        if (const SaveData_CloudIsleLock* lock = ActiveLock(); lock && lock->Unlocked) GiveReward();
        if (before != CloudIsleState::Inactive) SendFunnelEvent("reset");
        if (before == CloudIsleState::Complete) Saved.DayResetCount = 0;
        // DrawNewIsle leaves the old locks in place when it fails, so they are cleared here;
        // otherwise yesterday's isle would stay open.
        if (!DrawNewIsle(Saved)) {
            Saved.State = int(CloudIsleState::Inactive);
            Saved.Locks.clear();
        }
        return true;
    });
    // Only a draw without locks sets the waiting time: the isle is then Inactive and so due in
    // every frame, and without the pause each frame would draw again.
    if (isNew && State() == CloudIsleState::Active)
        TellOfNewIsle();
    else
        s_nextTry = engine::Time::RealNow() + k_secondsUntilNextTry;
}

// --- Opening them ---

// Who has played with the isle needs no second reminder.
static void CancelSecondReminder() {
    auto& reminders = Manager::Saved.SurfacingModalTriggerTimes;
    if (reminders.size() >= 2 &&
        VGDate::CurrentUnixTimeInS_Synced() > reminders.front().TriggerTime + VGDate::k_secondsOfDay)
        reminders.erase(reminders.begin() + 1);
}

static bool Refuse(const std::string& reason) {
    engine::Log::Error("Cloud isle: " + reason);
    return false;
}

bool Manager::UnlockActiveLock(DrawnObject& turnedIn) {
    SaveData_CloudIsleLock* lock = LockInTurn();
    if (!lock || lock->Unlocked) return Refuse("cannot unlock lock, no active lock");
    const std::string kind = turnedIn.GetOriginalPrefabName();
    if (kind != lock->LockItem) return Refuse("cannot turn in " + kind + " for lock " + lock->LockItem);
    if (turnedIn.IsDying()) return false;
    SendFunnelEvent("item_match", lock->LockItem);
    // The opened lock and the lost object belong in one step: apart, a save could hold the lock
    // open with the object still in the camp, or the object gone for nothing.
    return VGSaveLoad::InOneStep([&] {
        lock->Unlocked = true;
        Saved.GeneratedFtueLocks = true;
        CancelSecondReminder();
        turnedIn.OnCloudIsleTargetConsumed();
        turnedIn.DestroyDrawnObject(DeathReasonID::CloudIsleLockItem);
        return true;
    });
}

static bool GiveReward() {
    SaveData_CloudIsleLock* lock = LockInTurn();
    if (!lock || !lock->Unlocked) return false;
    const FeatureBeacon* beacon = FeatureBeacon::Of(FeatureBeaconType::CloudIsle);
    Goods gift{.instances = lock->GetRewardsList(),
               .bubbleLabel = "Script/CloudIsleReward_OrbLabel",
               .bubbleSource = LootOrbSource::CloudIsle};
    if (beacon) gift.from = beacon->Get<DrawnObject>()->Position2D();
    // Rewarded is set inside Give, so the mark goes with the goods. It also moves LockInTurn on:
    // after lock 3 of 10 it finds lock 4, after the last one null, and the isle is Complete.
    return gift.Give([&] {
        lock->Rewarded = true;
        if (!LockInTurn()) Manager::Saved.State = int(CloudIsleState::Complete);
        return true;
    });
}

bool Manager::CollectRewards() {
    const SaveData_CloudIsleLock* lock = ActiveLock();
    if (!lock) return Refuse("cannot collect rewards, no active lock");
    if (!lock->Unlocked) return Refuse("cannot collect rewards, active lock is still locked");
    // Read before GiveReward, which moves the turn on: afterwards the last lock would no longer be
    // found. For the same reason collect_rewards is sent before the gift and lock_available after
    // it, as each event describes the lock then in turn.
    const bool isLast = IsOnLastLock();
    SendFunnelEvent("collect_rewards");
    if (!GiveReward()) return false;
    if (!isLast) SendFunnelEvent("lock_available");
    AudioManager::Play(isLast ? SoundClipId::SFX_CloudIsleComplete : SoundClipId::SFX_ShortCelebration_1);
    return true;
}

// --- Another one on the same day ---

bool Manager::IsResetAvailable() {
    // Once the time is up Update brings an isle for nothing, so none is sold then.
    const bool comesByItself = GetTimeLeftForNextIsle() <= 0; // as soon as no window is open
    return k_cloudIsleExperiment->ResetEnabled && State() == CloudIsleState::Complete && !comesByItself &&
           Saved.DayResetCount < k_cloudIsleExperiment->ResetLimit && Game::CanMakePurchase();
}

bool Manager::ResetForGems() {
    if (!IsResetAvailable()) return Refuse("pay reset not available");
    const Price price{CurrencyID::Premium, k_cloudIsleExperiment->ResetGemCost,
                      EnumEconSpendType::CLOUD_ISLE_RESET};
    const bool isNew = VGSaveLoad::InOneStep([&] {
        // The new isle is drawn on a copy and paid for only when it has locks. If the draw or the
        // payment fails, the copy is dropped and Saved is untouched, its count included.
        SaveData_CloudIsle next = Saved;
        ++next.DayResetCount;
        if (!DrawNewIsle(next))
            return Refuse("Something happened and cloud isle couldn't regenerate locks for the next isle");
        if (!price.TryPay()) return false;
        Saved = std::move(next);
        return true;
    });
    if (!isNew) return false;
    AudioManager::Play(SoundClipId::SFX_ResetCloudIsle);
    SendFunnelEvent("reset_gems");
    TellOfNewIsle();
    return true;
}

// --- Reminders ---

void Manager::MarkBeaconSeen() {
    // exchange returns the old value, so the reminders are planned only at the first call. Seen on
    // day 100, the isle gets triggers at the start of days 102 and 105, the earlier one first,
    // because TryRemind looks at front().
    if (std::exchange(Saved.HasSeenBeacon, true)) return;
    for (const int days : {2, 5})
        Saved.SurfacingModalTriggerTimes.push_back({(VGDate::Today() + days) * VGDate::k_secondsOfDay});
    VGSaveLoad::SavePlayerData();
}

// The player has merged for a while, has the wanted thing, and left the isle alone: then he is told.
static void TryRemind() {
    constexpr int k_leastMerges = 3;
    static int s_mergesThisSession = 0;
    auto& reminders = Manager::Saved.SurfacingModalTriggerTimes;
    const SaveData_CloudIsleLock* lock = Manager::ActiveLock();
    // The count comes first in the condition so that every call adds to it. From the third merge
    // on a reminder may come, but only while the very first lock is still closed and no reset is
    // counted.
    if (++s_mergesThisSession < k_leastMerges || Manager::Saved.DayResetCount > 0 || !lock ||
        lock != &Manager::Saved.Locks.front() || lock->Unlocked)
        return;
    const std::int64_t now = VGDate::CurrentUnixTimeInS_Synced();
    // Each reminder has one day: with a trigger at the start of day 102 it is dropped once day 103
    // has begun, and one already seen is dropped too.
    std::erase_if(reminders, [&](const auto& one) {
        return one.Seen || now > one.TriggerTime + VGDate::k_secondsOfDay;
    });
    const MatchObjectDefinition* wanted = MatchObjectDefinition::Find(lock->LockItem);
    // all_of is true for an empty list, so having no such object stops the reminder just as having
    // only dead ones does.
    if (reminders.empty() || now <= reminders.front().TriggerTime || !wanted ||
        std::ranges::all_of(DrawnObject::ObjectsOfKind(*wanted), &DrawnObject::Dead))
        return;
    reminders.front().Seen = true;
    VGAnalyticsHelper::SendUIEvent_Revised("cloud_isle_surfacing");
    PopupManager::Show("ModalCloudIsle_Surfacing", PopupAdditionMode::STACK);
}

static void NoteNewThing(const DrawnObject& thing) {
    NoteChainOf(thing, Manager::Saved);
    const SaveData_CloudIsleLock* lock = Manager::ActiveLock();
    if (lock && !lock->Unlocked && Manager::Saved.BeaconUnlocked &&
        thing.Definition->PrefabName == lock->LockItem)
        Manager::SendFunnelEvent("receive");
}

// The comma puts the subscription into the start value of a static, so it happens at program start
// without a call from elsewhere.
static const bool s_isleListens = (
    GameActionHandler::OnAction() +=
    [](GameActionTypeID action, const DrawnObject* object, int) {
        if (!Manager::IsFeatureEnabled() || !Game::InHomeCampArea()) return;
        if (action == GameActionTypeID::Match && Manager::Saved.BeaconUnlocked) TryRemind();
        if (action == GameActionTypeID::Create && object && object->Definition) NoteNewThing(*object);
    },
    true);

static const NotificationRule s_isleReminder(100, [](auto& all) {
    if (Manager::IsFeatureEnabled() && Manager::Saved.BeaconUnlocked)
        all.push_back({eVGNotificationCategory::CloudIsleBeacon, "cloudIsle_beacon_reset",
                       "Dialogs/CloudIsle_Notification_ResetBeacon", VGNotifications::TomorrowAt(14)});
});

// --- Analytics ---

void Manager::SendFunnelEvent(const std::string& type, const std::string& item) {
    if (!IsFeatureEnabled()) return;
    const SaveData_CloudIsleLock* lock = ActiveLock();
    engine::OrderedMap<std::string, int> rewards;
    if (lock)
        for (const std::string& reward : lock->RewardItems) ++rewards[reward];
    const Level* level = Game::CurrentLevel();
    // lock_name counts from one by the place in Saved.Locks: the third lock is lock_3. An overdue
    // timer is sent as -1, however late it is.
    VGAnalyticsHelper::SendEvent(
        "cloud_isle_funnel",
        {{"type", type},
         {"target_item_id", lock ? lock->LockItem : ""},
         {"matched_item_id", item},
         {"rewards", engine::JsonText(engine::ToJson(rewards))},
         {"lock_name", lock ? "lock_" + std::to_string(lock - Saved.Locks.data() + 1) : ""},
         {"bucket_name", Saved.BucketId},
         {"timer", std::to_string(std::max<std::int64_t>(GetTimeLeftForNextIsle(), -1))},
         {"camp_score", std::to_string(level ? level->Points : 0)},
         {"last_lock", IsOnLastLock() ? "1" : "0"},
         {"instance_id", lock ? lock->InstanceId : ""},
         {"amount", std::to_string(k_cloudIsleExperiment->ResetGemCost)}});
}

} // namespace game
