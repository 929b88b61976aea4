/*
 * Sends analytics events about the dens, by two ways. The Track functions are called by whoever
 * sees the player act; the Tell functions hear the events of the group service, to which they are
 * subscribed at program start, and report only successful answers. Two things are kept between
 * calls: the parameters of the last search, which wait here for its results, and the chat
 * counters, which others raise and TryDumpDenChatStats sends and clears.
 */
#include "features/social/dens/VGDenAnalyticsHelper.h"

#include "analytics/MissingFields.h"
#include "engine/base/Time.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGNakamaGroupService.h"

namespace game {

using Helper = VGDenAnalyticsHelper;
using Dens = VGNakamaGroupService;
using VGAnalyticsHelper::EventFields;
using VGAnalyticsHelper::SendEvent;
using enum RpcResponseCode;

static std::string s_searchedFor;

// Sets the field only when the members are in the cache, and doesn't ask the server for them.
// Events that use this can therefore go out without a member count, and their callers pass the
// field's name to SendEvent as well.
static void AddMemberCount(EventFields& fields, const std::string& denId) {
    if (const Dens::Members* members = Dens::GetCachedGroupMembers(denId))
        fields.Set("member_count", std::to_string(members->size()));
}

// --- What the player does in the drawer ---

void Helper::TrackDenUIClick(const std::string& element) {
    VGAnalyticsHelper::SendUIEvent("Dens", element);
}
void Helper::TrackDenCastleClick(const std::string& type) {
    SendEvent("den_castle", {{"type", type}});
}
void Helper::TrackDenDetails(const std::string& denId) {
    SendEvent("den_lookup", {{"den_lookup_id", denId}});
}
void Helper::TrackDenCreateSpend() {
    SendEvent("econ_spend", {{"currency", "coin"},
                             {"type", "den_create"},
                             {"amount", std::to_string(VGDenUtils::CREATE_GROUP_COST())}});
}
void Helper::TrackDenCreateRejected(const std::string& name, const std::string& description) {
    SendEvent("den_filter", {{"den_name", name}, {"den_description", description}});
}
void Helper::SetSearchParams(const std::string& name, const std::string& languageCode, int minDragonPower,
                             int playType) {
    // One text in a fixed order, kept until the results come: a search for "fox" in "en" with 100
    // dragon power and play type 1 gives "fox,en,100,1".
    s_searchedFor =
        name + "," + languageCode + "," + std::to_string(minDragonPower) + "," + std::to_string(playType);
}

// --- What the server has answered ---

static const CommonEventField s_denIdField("den_id", [] {
    // Having no den and not knowing yet are told apart: "none" is only said once the service is
    // initialized, and before that it is "loading".
    const Dens::Group* den = Dens::MyGroup();
    return den ? den->Id : Dens::IsInitialized() ? "none" : "loading";
});

// The player isn't in it any more, so the common field doesn't know it.
void Helper::TrackDenLeave(RpcResponseCode status, const std::string& denId, const std::string& denName,
                           int memberCount) {
    // The den's id, name and member count come from the caller, who has to note them before the
    // den is left.
    if (status == Success)
        SendEvent("den_leave",
                  {{"den_id", denId}, {"den_name", denName}, {"member_count", std::to_string(memberCount)}});
}
void Helper::TrackDenDelete(RpcResponseCode status, const std::string& denId) {
    if (status == Success) SendEvent("den_delete", {{"den_id", denId}});
}

static void TellDenJoin(RpcResponseCode status, const Dens::Group* den) {
    // The den may be null, so both it and the status are checked before anything is read from it.
    if (status != Success || !den) return;
    EventFields fields{{"den_name", den->Name}, {"type", "join"}, {"source", "search"}};
    AddMemberCount(fields, den->Id);
    SendEvent("den_join", fields, {"member_count"});
}
static void TellDenCreate(RpcResponseCode status, const Dens::Group* den) {
    if (status != Success || !den) return;
    const VGNakamaGroupApi::Metadata facts = den->GetMetadata();
    SendEvent("den_create", {{"den_name", den->Name},
                             {"den_description", den->Description},
                             {"join_type", facts.IsHidden ? "hidden" : "public"},
                             {"den_type", std::to_string(facts.PlayType)},
                             {"min_dp", std::to_string(facts.MinDP)},
                             {"emblem", facts.Emblem},
                             {"language", den->LangTag}});
    // The founder is a member from the start, so a creation is also reported as a join, after
    // den_create. The same status and den are handed on, and the join's fixed type and source
    // apply here too.
    TellDenJoin(status, den);
}
static void TellDenStatus(RpcResponseCode status, const Dens::Group* den) {
    if (status == Success && den) SendEvent("den_status", {});
}
static void TellDenSearch(RpcResponseCode status, const VGNakamaGroupApi::SearchGroupsResult& result) {
    if (status != Success) return;
    std::string found;
    for (const Dens::Group& den : result.SearchResults) found += den.Id + ",";
    // The parameters are those last given to SetSearchParams. Each id is followed by a comma, so
    // two dens read "a,b," and a search that found nothing gives an empty text.
    SendEvent("den_search_result", {{"params", s_searchedFor}, {"result", found}});
}
// One handler for three events: the number picks the action's name, 0 for promote, 1 for demote
// and 2 for kick, and must match the subscriptions below. The den's name is that of the player's
// own den, or empty if there is none.
template <int k_role>
static void TellDenRole(RpcResponseCode status, const std::string&, const std::string& userId) {
    constexpr std::array k_roles{"promote", "demote", "kick"};
    const Dens::Group* den = Dens::MyGroup();
    if (status == Success)
        SendEvent("den_roles",
                  {{"user_id", userId}, {"action", k_roles[k_role]}, {"den_name", den ? den->Name : ""}});
}
// Nobody reads the value; its initializer is what matters. It subscribes the handlers while the
// program starts, so no other code has to switch these reports on.
static const bool s_analyticsHearOfDens = [] {
    Dens::Event_LoadedService += TellDenStatus;
    Dens::Event_CreatedGroup += TellDenCreate;
    Dens::Event_JoinedGroup += TellDenJoin;
    Dens::Event_ReceivedSearchResults += TellDenSearch;
    Dens::Event_UserPromoted += TellDenRole<0>;
    Dens::Event_UserDemoted += TellDenRole<1>;
    Dens::Event_UserKicked += TellDenRole<2>;
    return true;
}();

// --- The chat ---

void Helper::TryDumpDenChatStats() {
    constexpr double k_pause = 600;
    static double s_last = 0;
    // At most one report in 600 seconds. As s_last begins at 0, nothing is sent before RealNow
    // reaches 600; after a report at 700 the next can go out at 1300. This return must come before
    // the counters are cleared, so that they keep adding up while the pause lasts.
    if (engine::Time::RealNow() < s_last + k_pause) return;
    s_last = engine::Time::RealNow();
    // Each exchange reads a counter and sets it to 0 in one step, so a message is counted in one
    // report only.
    EventFields fields{{"messages", std::to_string(std::exchange(ApprovedMessages, 0))},
                       {"length", std::to_string(std::exchange(ApprovedLength, 0))},
                       {"rejected", std::to_string(std::exchange(RejectedMessages, 0))},
                       {"limit", std::to_string(std::exchange(LengthLimitHits, 0))}};
    const Dens::Group* den = Dens::MyGroup();
    // Without a den the numbers are still sent, just without a member count, since the counters
    // are already cleared by now.
    if (!den) return SendEvent("den_chat_statistic", fields);
    AddMemberCount(fields, den->Id);
    SendEvent("den_chat_statistic", fields, {"member_count"});
}

} // namespace game
