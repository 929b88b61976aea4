/*
 * Turns moments of live events into analytics events: a sender gathers text fields, lets the
 * helpers add shared groups such as land or beacon levels, and passes them to VGAnalyticsHelper.
 * Most values are read from the managers at the moment of sending, so a sender for the current
 * event has to be called while that event is still current. Those for past events get a record or
 * an id instead. Nothing is kept here except the common fields registered at start-up.
 */
#include "features/events/EventAnalytics.h"

#include "analytics/MissingFields.h"
#include "board/grid/Board.h"
#include "board/objects/kinds/ItemFields.h"
#include "config/AXOManager.h"
#include "engine/base/NumberText.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/VGNakamaCompetition.h"
#include "features/events/well/VGEventWishingWell.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelEvents.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"

namespace game {

using VGAnalyticsHelper::EventFields;

// The main event leads: a main event "A" with the quick event "B" in use gives "A_B", and "A"
// alone otherwise. Without a main event the name is empty.
static std::string NameOfEvent() {
    const EventPtr event = VGEventManager::GetCurrentMainEvent();
    if (!event) return "";
    return VGEventManager::CheckIfUsingQuickEvent()
               ? event->GetEventName() + "_" + VGEventManager::GetCurrentEvent()->GetEventName()
               : event->GetEventName();
}
static const CommonEventField s_eventOfUnlockedClouds(
    "event_name",
    []() -> std::optional<std::string> {
        const std::string name = NameOfEvent();
        // An empty name becomes no value at all, so that "no event" isn't passed on as a name.
        return name.empty() ? std::nullopt : std::optional(name);
    },
    "cloud_unlock");
static std::string ExperimentOfEvent() {
    return VGServices::GetDB()->GetString("axo_event_experiment");
}
static std::string VariantOfEvent() {
    // The variant depends on the stored experiment id; it is empty when AXOManager has no
    // experiment for that id.
    const SaveData_Experiment* mine = AXOManager::GetExperiment(ExperimentOfEvent());
    return mine ? mine->Variant : "";
}
// The functions are handed over, not their results: values taken during static initialisation
// would miss an id that is stored later.
static const CommonEventField s_eventVariants[]{{"axo_event_main_var", ExperimentOfEvent},
                                                {"axo_event_data_var", VariantOfEvent}};

// The level being played is read from memory, any other from its save. A level without a save or
// without play time data counts as 0.
static std::string SecondsPlayed(const std::string& levelId) {
    if (Game::CurrentLevelId() == levelId) return std::to_string(int(Game::CurrentLevel()->PlayerTime));
    const auto saved = VGSaveLoad::LoadLevelData(levelId);
    // What the save calls m_timeLeft is reported here as the time played, in whole seconds.
    return std::to_string(saved && saved->m_playTimeData ? int(saved->m_playTimeData->m_timeLeft) : 0);
}
// Asks for the current event, not the main one. While a quick event is used, the duration is thus
// that of the quick event's level, although the name sent along begins with the main event.
static std::string SecondsPlayed() { // in the event's level
    const EventPtr event = VGEventManager::GetCurrentEvent();
    return event ? SecondsPlayed(event->GetLevelId()) : "0";
}
static void AddBeaconLevels(EventFields& fields) {
    using enum FeatureBeaconType;
    // The list is written out by hand, so a new beacon type is reported only once it is added
    // here. None has its own field, too.
    for (const auto type : {GrindingEvent, Season, CampEvent, DragonHouse, DragonMissions, CloudIsle, None})
        fields.Set("beacon_" + engine::EnumName(type), std::to_string(BeaconMissionManager::LevelOf(type)));
}
static void AddDenScore(EventFields& fields) {
    // A score of 0 leaves the field out instead of sending "0".
    if (const std::int64_t score = VGNakamaCompetition::MyGroupScore(); score > 0)
        fields.Set("den_score", std::to_string(score));
}
static void AddLand(EventFields& fields) {
    const Board* board = Board::Instance();
    // Without a board both fields are missing, which keeps "unknown" apart from "no land".
    if (!board) return;
    const Board::LandHealth land = board->GetLandHealthStats(); // what lies under clouds is dead, too
    fields.Set("healed_land", std::to_string(land.healed));
    fields.Set("dead_land", std::to_string(land.unhealed));
}

void EventAnalytics::SendExperiment(const std::string& type, const SaveData_Experiment* experiment) {
    EventFields fields{{"type", type}};
    // Without an experiment the event still goes out, carrying only its type and source.
    if (experiment) {
        fields.Set("axo_event_experiment", experiment->Id);
        fields.Set("axo_event_variant", experiment->Variant);
    }
    fields.Set("axo_source", "event_api");
    VGAnalyticsHelper::SendEvent("axo_users", fields);
}
void EventAnalytics::SendFunnel(const std::string& step) {
    EventFields fields{{"event_name", NameOfEvent()}, {"step", step}};
    AddBeaconLevels(fields);
    VGAnalyticsHelper::SendEvent("event_funnel", fields);
}
void EventAnalytics::SendFeatureState(const std::string& featureId, const std::string& state,
                                      const std::string& failReason) {
    EventFields fields{{"feature_id", featureId}, {"state", state}};
    if (!failReason.empty()) fields.Set("fail_reason", failReason);
    VGAnalyticsHelper::SendEvent("feature_state", fields);
}
void EventAnalytics::SendScore(GameActionTypeID action, const MatchObjectDefinition* target, int points,
                               int multiplier) {
    EventFields fields{{"event_name", NameOfEvent()},
                       {"type", engine::EnumName(action)},
                       {"amount", std::to_string(points)},
                       {"score", std::to_string(VGEventManager::GetCurrentEventCurrency())},
                       {"multi", std::to_string(multiplier)},
                       {"duration", SecondsPlayed()}};
    AddDenScore(fields);
    // Only a kind is known here, not a single object on the board, hence the 0.
    VGAnalyticsHelper::AddItemFields(fields, {.definition = target, .itemIID = 0});
    const EventPtr event = VGEventManager::GetCurrentEvent();
    // Events without a well end here, so their score never mentions a goal.
    if (!event || !event->HasWishingWell()) return VGAnalyticsHelper::SendEvent("event_score", fields);
    if (const VGEventWishingWell::GoalPtr wish = VGEventWishingWell::ActiveGoal())
        fields.Set("goal_id", wish->GoalId);
    // The field is named in the call because it may be unset: between two wishes there is no
    // active goal to take it from.
    VGAnalyticsHelper::SendEvent("event_score", fields, {"goal_id"});
}

// Shared by personal and den rewards, which differ in the fields they bring along. Tiers and
// places count from 0 here and from 1 in the analytics: tier 0 is sent as "1". Land and beacon
// levels are those of this moment, even when the reward belongs to a past event.
static void SendRewardEvent(EventFields fields, int tier, const MatchObjectDefinition& reward, int count) {
    fields.Set("tier_id", std::to_string(tier + 1));
    fields.Set("amount", std::to_string(count));
    AddLand(fields);
    AddBeaconLevels(fields);
    VGAnalyticsHelper::AddItemFields(fields, {.definition = &reward, .itemIID = 0});
    VGAnalyticsHelper::SendEvent("event_reward", fields);
}
void EventAnalytics::SendReward(int tier, const MatchObjectDefinition& reward, int count) {
    SendRewardEvent({{"event_name", NameOfEvent()}, {"type", "personal"}, {"duration", SecondsPlayed()}},
                    tier, reward, count);
    // The harvest is reported only while a level is loaded; the reward itself has gone out either
    // way.
    if (const Level* level = Game::CurrentLevel()) VGAnalyticsHelper::SendHarvestInfoEvent(*level);
}
// Name and duration come from the record, since another event may be current by now. The place is
// sent as tier_id, raised by one like a tier.
void EventAnalytics::SendDenReward(const SaveData_Event& past, int place,
                                   const MatchObjectDefinition& reward) {
    SendRewardEvent(
        {{"event_name", past.m_eventId}, {"type", "den"}, {"duration", SecondsPlayed(past.m_eventLevelId)}},
        place, reward, 1);
}
// The rank goes out as it is given, unlike the place in SendDenReward.
void EventAnalytics::SendLeaderboard(const std::string& eventId, const std::string& step, int rank,
                                     int groupSize) {
    EventFields fields{{"event_name", eventId}, {"type", step}, {"pvp_group_rank", std::to_string(rank)}};
    // 0 means that the size isn't known, so the field is left out.
    if (groupSize > 0) fields.Set("pvp_group_count", std::to_string(groupSize));
    VGAnalyticsHelper::SendEvent("event_leaderboard", fields);
}
void EventAnalytics::SendEndInfo(const SaveData_Event& record, const std::string& step) {
    VGAnalyticsHelper::SendPlainEvent(
        "DEBUG_END_EVENT_POPUP_INFO",
        {{"event_id", record.m_eventId},
         {"step", step},
         {"m_timeOfEventEnd", std::to_string(record.m_timeOfEventEnd)},
         {"m_hasUserSeenEventUpSellPopup", engine::ToText(record.m_hasUserSeenEventUpSellPopup)},
         {"m_hasUserSeenDoubleOffer", engine::ToText(record.m_hasUserSeenDoubleOffer)},
         {"m_eventProgress", std::to_string(record.m_eventProgress)}});
}
void EventAnalytics::SendServerError(const std::string& type) {
    VGAnalyticsHelper::SendEvent("den_event_server_error", {{"type", type}});
}

// Can be called without an active wish: goal id and action are then "None" and the time is 0.
void EventAnalytics::SendWell(WishingWellEventType type) {
    const VGEventWishingWell::GoalPtr wish = VGEventWishingWell::ActiveGoal();
    const auto action = wish ? wish->ActionType : GameActionTypeID::None;
    // Started minutes count in full: 125 seconds left give 2 + 1 = 3, and 30 seconds give 1. A
    // wish in its last minute thus differs from no wish, which is 0.
    const int minutes = wish ? int(VGEventWishingWell::TimeLeft().TotalSeconds() / 60) + 1 : 0;
    EventFields fields{{"event_name", NameOfEvent()},
                       {"type", engine::EnumName(type)},
                       {"goal_id", wish ? wish->GoalId : "None"},
                       {"goal_type", engine::EnumName(action)},
                       {"exp_time", std::to_string(minutes)},
                       {"score", std::to_string(VGEventManager::GetCurrentEventCurrency())},
                       {"duration", SecondsPlayed()}};
    AddDenScore(fields);
    AddLand(fields);
    VGAnalyticsHelper::SendEvent("ww_funnel", fields);
}
void EventAnalytics::SendWishingCoin(GameActionTypeID action, const MatchObjectDefinition& coin) {
    EventFields fields{{"event_name", NameOfEvent()}, {"type", engine::EnumName(action)}};
    VGAnalyticsHelper::AddItemFields(fields, {.definition = &coin, .itemIID = 0});
    VGAnalyticsHelper::SendEvent("ww_coin", fields);
}

// The share is cut to a whole number, so it has to arrive already scaled: 75.9 is sent as "75",
// but 0.759 would be "0".
void EventAnalytics::SendOver(bool isTaken, const MatchObjectDefinition* offered, float shareOfTier,
                              int cost) {
    EventFields fields{{"taken", isTaken ? "True" : "False"},
                       {"fraction_of_tier_complete", std::to_string(int(shareOfTier))}, // whole ones
                       {"amount", std::to_string(cost)}};
    VGAnalyticsHelper::AddItemFields(fields, {.definition = offered, .itemIID = 0});
    VGAnalyticsHelper::SendEvent("event_over_popup", fields);
}
void EventAnalytics::SendDouble(const std::string& step, int spin, int gems, int totalObjects,
                                const std::vector<int>& doubled) {
    EventFields fields{{"step", step},
                       {"spin_number", std::to_string(spin)},
                       {"amount", std::to_string(gems)},
                       {"total_objects", std::to_string(totalObjects)}};
    // At most the first three are sent, numbered from 1: {4, 7} gives object_1 = 4 and object_2 =
    // 7, with no object_3. The total is an argument of its own and isn't derived from this list.
    for (std::size_t i = 0; i < doubled.size() && i < 3; ++i)
        fields.Set("object_" + std::to_string(i + 1), std::to_string(doubled[i]));
    VGAnalyticsHelper::SendEvent("event_double_popup", fields);
}

} // namespace game
