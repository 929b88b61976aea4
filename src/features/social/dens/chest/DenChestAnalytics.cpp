/*
 * Builds the analytics events of the den's chest and sends them. The funnel events share one set
 * of fields, drawn from the player's den, the current chest event and the saved chest state;
 * progress adds the points, the item that brought them and where it came from. Funnel events are
 * sent only while the player is in a den. Rewards are counted by kind before they are sent.
 */
#include "features/social/dens/chest/DenChestAnalytics.h"

#include "analytics/MissingFields.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/ItemFields.h"
#include "engine/json/JsonMapping.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestConfigManager.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "features/social/dens/chest/DenChestState.h"

#include <algorithm>

namespace game {

using VGAnalyticsHelper::EventFields;

// Dereferences MyGroup(), so a caller must have made sure that the player is in a den.
static EventFields FunnelFields(DenChestFunnelEventType type, int chestLevel) {
    const bool isClaim = type == DenChestFunnelEventType::Claim;
    const DenChestConfig* event = DenChestConfigManager::GetCurrentEventData();
    // A claim has its own leaderboard id, so its chest is named even when no event is active any
    // more.
    const bool hasChest = isClaim || (event && event->IsEventActive);
    const bool isOnItsWay = type == DenChestFunnelEventType::Progress;
    // Progress names the chest that is being worked towards: level 2 gives chest 3, while the
    // highest level stays as it is. Other types name the chest of the level itself.
    const int shown =
        isOnItsWay ? std::min(chestLevel + 1, VGDenUtils::GetHighestDenChestLevel()) : chestLevel;
    // Goes out from level 1 on; at level 0 the field stays empty.
    const int total = int(DenChestPointSystem::GetChestScoreTotal());
    return {
        {"den_name", VGNakamaGroupService::MyGroup()->Name},
        {"chest_event_id", isClaim ? DenChestState::ClaimableLeaderboardId : DenChestState::Saved.m_eventId},
        {"chest_id", hasChest ? VGDenUtils::GetDenChestPrefabName(shown, false) : ""},
        {"type", engine::EnumName(type)},
        {"current_amount", chestLevel > 0 ? std::to_string(total) : ""},
        {"is_chat_notified", "False"}};
}

void DenChestAnalytics::SendFunnel(DenChestFunnelEventType type, int chestLevel) {
    if (VGNakamaGroupService::MyGroup())
        VGAnalyticsHelper::SendEvent("den_chest_funnel", FunnelFields(type, chestLevel), {"amount"});
}

void DenChestAnalytics::SendProgress(int points, const DrawnObject& dragon) {
    if (!VGNakamaGroupService::MyGroup()) return;
    EventFields fields =
        FunnelFields(DenChestFunnelEventType::Progress, VGDenUtils::GetCurrentDenChestLevel());
    fields.Set("amount", std::to_string(points));
    VGAnalyticsHelper::AddItemFields(
        fields, {.definition = dragon.Definition, .itemIID = std::int64_t(dragon.GUID())});
    const ItemSource& source = dragon.Source();
    fields.Set("source_type", engine::EnumName(source.Type));
    // A source may have no id, and then the field isn't set.
    if (source.Id) fields.Set("source_id", *source.Id);
    fields.Set("by_merge", source.Merged ? "True" : "False");
    VGAnalyticsHelper::SendEvent("den_chest_funnel", fields);
}

void DenChestAnalytics::SendEndNotification(const std::string& source) {
    VGAnalyticsHelper::SendEvent("den_chest_end_notification_received", {{"source", source}});
}

struct DenChestReward {
    std::string rewardId;
    int quantity = 0;
    FIELDS(DenChestReward, rewardId, quantity)
};
void DenChestAnalytics::SendRewards(const std::string& chestKind, bool isPremium,
                                    const std::vector<std::string>& rewards) {
    std::vector<DenChestReward> counted; // in the order in which they came
    for (const std::string& kind : rewards) {
        // A linear search keeps the order of first appearance: "a", "b", "a" becomes "a" twice,
        // then "b" once.
        const auto known = std::ranges::find(counted, kind, &DenChestReward::rewardId);
        // The cast to void gives both branches the same type, as push_back returns nothing.
        known == counted.end() ? counted.push_back({kind, 1}) : void(++known->quantity);
    }
    VGAnalyticsHelper::SendEvent("den_chest_rewards", {{"rewards", engine::JsonText(engine::ToJson(counted))},
                                                       {"chest_id", chestKind},
                                                       {"type", isPremium ? "premium" : "normal"}});
}

} // namespace game
