/*
 * Keeps flags about live events in the player's save: which kinds are unlocked, which conversions
 * of old saves are done, and whether small events are on for him. They live in s_eventFlags, which
 * the section below copies out on saving and overwrites on loading, so a change made before
 * loading is lost. Two tasks stand beside this: telling analytics once of the player's test, and
 * dropping the records of events that are settled.
 */
#include "features/events/EventFlags.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "config/IABTestService.h"
#include "config/experiments/IKVDService.h"
#include "features/events/VGEventManager.h"
#include "features/events/offers/EventLands.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "save/records/PlayerSection.h"

namespace game {

static struct {
    SaveData_FeatureFlags unlocked;
    SaveData_MigrationFlags migrations;
    SaveData_BeaconV5 quickEvents;
} s_eventFlags;

// The enumerator's name is part of what is saved; renaming one would leave its old flag unread,
// and the kind locked.
static std::string KeyOf(VGEventType type) {
    return "EVENT_TYPE_" + engine::EnumName(type);
}
bool EventFlags::IsUnlocked(VGEventType type) {
    return s_eventFlags.unlocked.TryGetFlagValue(KeyOf(type)).value_or(false);
}
void EventFlags::Unlock(VGEventType type) {
    s_eventFlags.unlocked.SetFeatureFlag(KeyOf(type), true);
}

static const PlayerSection s_flagsSection(
    "feature flags",
    [](SaveData_PlayerData& saved) {
        saved.FeaturesUnlocked = s_eventFlags.unlocked;
        saved.MigrationFlags = s_eventFlags.migrations;
        saved.BeaconV5SaveData = s_eventFlags.quickEvents;
    },
    [](const SaveData_PlayerData& saved) {
        // The braces fill the struct in the order of its members. This must come before the
        // conversion below, since Unlock writes into the same struct.
        s_eventFlags = {saved.FeaturesUnlocked, saved.MigrationFlags,
                        saved.BeaconV5SaveData.value_or(SaveData_BeaconV5())};
        constexpr const char* k_flagsFromRecords = "LIVE_EVENT_EVENT_TYPES";
        // A save without this mark may lack unlock flags, but its records tell which events were
        // begun. The mark set at the end keeps the conversion from running again.
        if (s_eventFlags.migrations.HasFlag(k_flagsFromRecords)) return;
        for (const SaveData_Event& record : saved.eventsData)
            if (record.m_hasUserStartedEvent) EventFlags::Unlock(VGEventType(record.m_eventType));
        s_eventFlags.migrations.SetFlag(k_flagsFromRecords);
    });

static std::string UserHere() {
    IUserService* users = ServiceLocator::Instance().FindService<IUserService>();
    return users ? users->GetUserId() : "";
}
bool EventFlags::AreQuickEventsOn() {
    SaveData_BeaconV5& test = s_eventFlags.quickEvents;
    const std::string user = UserHere();
    // While nobody is noted, or the same user plays, the present setting is taken over together
    // with his id. Under another id the saved answer stays: saved as on for A, it is on for B even
    // where the setting says off.
    if (test.TestEntryOmbreviaId.empty() || test.TestEntryOmbreviaId == user)
        test = {HalcyraAppConfig::BEACONV5_FEATURE_ENABLED(), user};
    return test.Enabled;
}

void EventFlags::TellOfTest() {
    static bool s_isTold = false;
    ServiceLocator& services = ServiceLocator::Instance();
    const IABTestService* tests = services.FindService<IABTestService>();
    const ABTestInstanceData* test = tests ? tests->GetRegisteredTest() : nullptr;
    // exchange runs only when there is a test, so calls before that don't use up the single
    // report.
    if (!test || std::exchange(s_isTold, true)) return;
    const bool isUsed = VGEventManager::UsingBeaconV5(); // decides whose test it is
    const std::string& entered = s_eventFlags.quickEvents.TestEntryOmbreviaId;
    IKVDService* players = services.FindService<IKVDService>();
    const auto player = players ? players->GetKVD() : engine::Promise<std::string>();
    const std::string known = !player.IsSettled()      ? ""
                              : player.Value().empty() ? "missing KVD"
                                                       : player.Value();
    VGAnalyticsHelper::SendEvent("vell_ab_axo_match",
                                 {{"type", entered == UserHere() ? "main_device_user" : "cloud_save_user"},
                                  {"AB_test_key", test->variantKey},
                                  {"AB_test_variant", test->testSlug},
                                  {"KVD", known},
                                  {"main_ombrevia_ID", entered},
                                  {"using_beacon_V5", engine::ToText(isUsed)}});
}

static bool IsSettled(const SaveData_Event& record) {
    // All three notices must be behind him, and he must not be standing on the event's land, which
    // ForgetPastEvents closes.
    return record.m_hasUserClaimedEndOfCompetitionNotification && record.m_hasUserSeenDoubleOffer &&
           record.m_hasUserSeenEventUpSellPopup && !EventLands::IsPlayerIn(record.m_eventLevelId);
}
void EventFlags::ForgetPastEvents() {
    if (HalcyraAppConfig::Settings.UseLegacyEventsFilter) return; // all are kept
    // Each step stores the player, and so needs the list whole.
    for (std::size_t i = 0; i < VGEventManager::userEventData.size(); ++i)
        if (IsSettled(VGEventManager::userEventData[i]))
            EventLands::Close(VGEventManager::userEventData[i].m_eventLevelId);
    std::erase_if(VGEventManager::userEventData, IsSettled);
}

} // namespace game
