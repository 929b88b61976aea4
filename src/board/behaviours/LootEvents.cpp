/*
 * Turns what bubbles and chests give into analytics events. The senders read the object's loot
 * bundle at the moment of the call, so a new bubble must be filled before its event, and a tap
 * must be reported after its drops. SendLootDropEvents also tells the board hooks, whatever kind
 * of object was tapped.
 */
#include "board/behaviours/LootEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/LootBundle.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "game/Game.h"
#include "levels/Level.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

namespace game::VGAnalyticsHelper {

// These texts are what gets reported, and some differ from the enumerator: LevelReward is "level".
// Sources without a case, such as StarQuest, go out under their enum name.
static std::string TextOf(LootOrbSource source) {
    switch (source) {
    case LootOrbSource::Player:
        return "player";
    case LootOrbSource::LevelReward:
        return "level";
    case LootOrbSource::DailyLoginBonus:
        return "daily_login_bonus";
    case LootOrbSource::OnTapInteraction:
        return "on_tap_interaction";
    case LootOrbSource::EventReward:
        return "event_reward";
    case LootOrbSource::EventOffer:
        return "event_offer";
    case LootOrbSource::SeasonBeacon:
        return "season_beacon";
    case LootOrbSource::CampEventBeacon:
        return "camp_beacon";
    case LootOrbSource::GrindingEventBeacon:
        return "grinding_beacon";
    case LootOrbSource::DragonHouseBeacon:
        return "dragon_house_beacon";
    case LootOrbSource::DragonMissionsBeacon:
        return "dragon_missions_beacon";
    case LootOrbSource::FriendGift:
        return "friend";
    case LootOrbSource::VictoryChest:
        return "victory_chest";
    case LootOrbSource::RoyalPass:
        return "royal_pass";
    case LootOrbSource::IAP:
        return "iap";
    case LootOrbSource::Debug:
        return "debug";
    case LootOrbSource::CRM:
        return "crm";
    case LootOrbSource::Shop:
        return "shop";
    case LootOrbSource::DragonMission:
        return "dragonmissions";
    case LootOrbSource::CloudIsle:
        return "cloud_isle";
    default:
        return engine::EnumName(source);
    }
}

static void SendBubbleFunnelEvent(const std::string& type, const std::vector<std::string>& kinds,
                                  LootOrbSource source) {
    nlohmann::ordered_json counts = nlohmann::ordered_json::object();
    // The right side is evaluated before the entry is made, so the first of a kind reads 0. The
    // kinds a, b, a give {"a":2,"b":1}, in order of first appearance.
    for (const std::string& kind : kinds) counts[kind] = counts.value(kind, 0) + 1;
    SendEvent("bubble", {{"type", type},
                         {"source", TextOf(source)},
                         {"item_list", counts.dump()},
                         {"level", Game::CurrentLevelId()}});
}

// An orb that LootOrb::Create has relabelled from Player to Shop counts as got, not created.
void SendBubbleCreateFunnelEvent(DrawnObject& orb) {
    SendBubbleFunnelEvent(orb.m_lootOrbSource == LootOrbSource::Player ? "bubble_create" : "bubble_get",
                          orb.CustomLootBundle().PeekAllPrefabIds(), orb.m_lootOrbSource);
}

void SendLootDropEvents(DrawnObject& tapped, const std::vector<std::string>& kinds, bool hasRemainingLoot) {
    BoardHooks::GaveLoot()(tapped, kinds);
    const LootBundle& carried = tapped.CustomLootBundle();
    // The reward flags belong to the bundle, not to its items, so they can still be read here
    // after the last item has dropped.
    if (!kinds.empty() && (carried.IsLevelReward || carried.IsSeasonReward))
        SendRewardClaimEvent(fmt::format("{}", fmt::join(kinds, ",")), "claimed");
    // While something is left, the event lists what is still inside, not what came out. Of 5 items
    // with 2 dropped, it names the other 3; once the bubble is empty, it names the dropped kinds.
    if (tapped.HasCategory(CategoryID::LootOrbs))
        SendBubbleFunnelEvent(hasRemainingLoot ? "bubble_tap_fail" : "bubble_tap",
                              carried.HasLoot() ? carried.PeekAllPrefabIds() : kinds, tapped.m_lootOrbSource);
    // Just chests that cost at least one gem to open go on to the last event.
    if (!tapped.HasCategory(CategoryID::TreasureChests) || tapped.Definition->OnTapGemCost() < 1) return;
    const ItemSource& source = tapped.Source();
    // The kinds are sent as the text of a JSON array, which is "[]" when nothing dropped.
    SendEvent("tap_locked_chest", {{"prefab_ids", nlohmann::json(kinds).dump()},
                                   {"has_remaining_loot", hasRemainingLoot ? "True" : "False"},
                                   {"source_action", engine::EnumName(source.Type)},
                                   {"source_item_id", source.Id.value_or("")},
                                   {"source_item_merged", source.Merged ? "True" : "False"},
                                   {"item_id", tapped.GetOriginalPrefabName()}});
}

} // namespace game::VGAnalyticsHelper
