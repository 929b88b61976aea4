#include "features/events/EventFlags.h"

#include "features/events/VGEventManager.h"
#include "features/events/offers/EventLands.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "game/HalcyraAppConfig.h"
#include "save/records/PlayerSection.h"

namespace game {

static struct {
    SaveData_FeatureFlags unlocked;
    SaveData_MigrationFlags migrations;
    SaveData_BeaconV5 quickEvents;
} s_eventFlags;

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
        s_eventFlags = {saved.FeaturesUnlocked, saved.MigrationFlags,
                        saved.BeaconV5SaveData.value_or(SaveData_BeaconV5())};
        constexpr const char* k_flagsFromRecords = "LIVE_EVENT_EVENT_TYPES";
        if (s_eventFlags.migrations.HasFlag(k_flagsFromRecords)) return;
        for (const SaveData_Event& record : saved.eventsData)
            if (record.m_hasUserStartedEvent) EventFlags::Unlock(VGEventType(record.m_eventType));
        s_eventFlags.migrations.SetFlag(k_flagsFromRecords);
    });

bool EventFlags::AreQuickEventsOn() {
    SaveData_BeaconV5& test = s_eventFlags.quickEvents;
    ServiceLocator& services = ServiceLocator::Instance();
    const std::string user =
        services.HasService<IUserService>() ? services.GetService<IUserService>().GetUserId() : "";
    if (test.TestEntryOmbreviaId.empty() || test.TestEntryOmbreviaId == user)
        test = {HalcyraAppConfig::BEACONV5_FEATURE_ENABLED(), user};
    return test.Enabled;
}

static bool IsSettled(const SaveData_Event& record) {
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
