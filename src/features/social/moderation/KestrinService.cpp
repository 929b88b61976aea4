/*
 * Sends reports to a REST server and keeps the moderators' last word on the player and on one den.
 * Both are a Watched and take the same path: Tell answers from memory, Fetch asks until it gets a
 * usable state, and SetInformed begins a TellSeen that repeats until the server has confirmed.
 * Awake has to make m_rest before anything is sent; Start then reads what was stored and resumes
 * unfinished TellSeen tasks. Tasks outlive their callers, so they copy m_isAlive and test it after
 * waiting, before they touch a member.
 */
#include "features/social/moderation/KestrinService.h"

#include "engine/base/IsRecent.h"
#include "engine/base/Time.h"
#include "framework/infra/DateTimeUtils.h"
#include "framework/infra/VGJson.h"
#include "framework/services/Context.h"
#include "platform/server/LocalServer.h"
#include "texts/Localization.h"

#include <algorithm>

using namespace engine;

namespace game {

// Limits that the game may set.
static std::int64_t Seconds(const std::string& limit, std::int64_t usual) {
    return Context::GetInstance().GetData("ctx/kestrinservice", limit).AsOr(usual);
}

void KestrinService::Awake() {
    m_rest.emplace(RestAdapterData{"KESTRIN-API", "4.4.0",
                                   platform::LocalServer::AddressOf("MODERATION", "/moderation"),
                                   float(Seconds("userhttptimeoutlimits_seconds", 10))});
}

void KestrinService::Start() {
    for (Watched* who : {&m_user, &m_group}) {
        Read(*who);
        for (const std::string& incident : who->seenIncidents) TellSeen(*who, incident).Forget();
    }
}

// Nothing when it failed; the log says why.
template <class Response> Task<std::optional<Response>> KestrinService::Ask(std::string path, Json fields) {
    const auto isAlive = m_isAlive;
    Json request = m_rest->NewRequest(m_userService->GetUserId());
    if (fields.is_object()) request.update(fields);
    try {
        co_return co_await m_rest->Post<Response>(path, request);
    } catch (const Error& error) {
        if (*isAlive) Log().Warn("{0}: {1}", path, error.what());
    }
    co_return std::nullopt;
}

// Takes the number of earlier failures: 0 gives 60 seconds, 1 gives 300, and 2 or more give 600,
// for as long as it takes.
static float SecondsToRetry(int failures) {
    constexpr float k_waits[] = {60, 300, 600};
    return k_waits[std::min(failures, 2)];
}

// --- Reports ---

static const char* NameOf(ReportType type) {
    // The word goes into server paths, storage keys, names of limits and analytics events:
    // "message" gives /message/report and reported_messages_info. With a changed word the stored
    // times would no longer be found.
    return type == ReportType::User ? "user" : type == ReportType::Den ? "group" : "message";
}
using ReportTimes = OrderedMap<std::string, std::int64_t>; // by id, in Unix seconds of this device
static std::string ReportTimesKey(ReportType type) {
    return std::string("reported_") + NameOf(type) + "s_info";
}
template <class T> static T ReadStored(IDataStore& store, const std::string& key) {
    const std::string text = store.GetString(key);
    return text.empty() ? T() : VGJson::Deserialize<T>(text).value_or(T());
}

bool KestrinService::CanReport(ReportType type, const std::string& id) const {
    // Each type has a limit of its own, a day unless the game sets another. With 86400, something
    // reported at 1000 can't be reported again at 50000, as only 49000 seconds have passed.
    const std::int64_t secondsBetween =
        Seconds(std::string(NameOf(type)) + "reporttimelimits_seconds", 86400);
    const auto times = ReadStored<ReportTimes>(*m_persistency, ReportTimesKey(type));
    const std::int64_t* last = times.Find(id);
    return !last || !IsRecent(*last, secondsBetween, DateTimeUtils::GetCurrentEpochSeconds());
}

void KestrinService::Report(const PlayerReport& report, Action succeeded, std::function<void(int)> failed) {
    Send(report, std::move(succeeded), std::move(failed)).Forget();
}

Task<> KestrinService::Send(PlayerReport report, Action succeeded, std::function<void(int)> failed) {
    const auto isAlive = m_isAlive;
    const std::string name = NameOf(report.type);
    const std::string idMember = report.type == ReportType::User  ? "reportedUserId"
                                 : report.type == ReportType::Den ? "reportedGroupId"
                                                                  : "reportedMessageId";
    Json request = m_rest->NewRequest(m_userService->GetUserId());
    request.update({{idMember, report.id},
                    {"reportingReasonId", report.reason},
                    {"reportingReason", report.words},
                    {"language", Localization::CurrentLanguageCode()}});
    if (report.type == ReportType::Message) request["groupId"] = report.groupId;
    std::optional<int> errorCode; // a service may call it 0
    try {
        co_await m_rest->Post<RestBaseResponse>("/" + name + "/report", request);
    } catch (const RestError& error) {
        errorCode = error.errorCode;
    } catch (const Error&) {
        errorCode = RestError::k_madeHere;
    }
    if (!*isAlive) co_return;
    if (errorCode) {
        if (failed) failed(*errorCode);
        co_return;
    }
    // Read only now, so that a report of the same type that finished while this one waited isn't
    // overwritten. The time is stored before succeeded runs, so CanReport already counts this
    // report there.
    auto times = ReadStored<ReportTimes>(*m_persistency, ReportTimesKey(report.type));
    times.Set(report.id, DateTimeUtils::GetCurrentEpochSeconds());
    m_persistency->SetString(ReportTimesKey(report.type), JsonText(ToJson(times)), true);
    Run(succeeded);
    m_analytics->TrackEvent("report_" + name + "_complaints", {{"reported_" + name + "_id", report.id},
                                                               {"reason_id", report.reason},
                                                               {"other_details", report.words}});
}

// --- What they say of the player, and of his den ---

void KestrinService::GetUserState(StateCallback callback) {
    // The callback is copied here and given away below: it runs at once, and once more if this
    // call starts a request that gets its answer.
    Tell(m_user, callback);
    Fetch(m_user, std::move(callback)).Forget();
}

void KestrinService::GetGroupState(const std::string& groupId, StateCallback callback) {
    // Once a request has gone out, asking about the same den starts no other. A new den begins
    // with a clear state, so the old one's warning can't pass to it.
    const bool isKnown = m_group.groupId == groupId && m_group.askedAt >= 0;
    if (!isKnown) m_group.groupId = groupId, m_group.state = {};
    Tell(m_group, callback);
    if (!isKnown) Fetch(m_group, std::move(callback)).Forget();
}

// An incident still in seenIncidents must not warn twice: with WARNED and the tag "a7" in that
// list, the callback gets CLEAR. This also covers a WARNED that was stored or fetched before the
// server heard.
void KestrinService::Tell(Watched& who, const StateCallback& callback) {
    // The server clears a warning as soon as it hears that it was seen.
    if (who.state.IsWarned() && std::ranges::count(who.seenIncidents, who.state.incidentTag))
        who.state.state = "CLEAR", who.state.isInformed = true;
    if (callback) callback(who.state);
}

struct StateResponse : RestBaseResponse {
    std::string state, reasonId, incidentTag;
    bool isInformed = false;
    std::optional<std::int64_t> expireTimestamp;
    FIELDS_WITH_BASE(StateResponse, RestBaseResponse, state, reasonId, incidentTag, isInformed,
                     expireTimestamp)
};

Task<> KestrinService::Fetch(Watched& who, StateCallback callback) {
    constexpr double k_secondsBetween = 10; // some ask in every frame
    const bool wasJustAsked = who.askedAt >= 0 && Time::RealNow() - who.askedAt < k_secondsBetween;
    // Only the player is held to one request in 10 seconds: asked about at 100, he is skipped at
    // 105 and asked about again at 110. A change of den must go out at once. isAsking holds
    // through the retries, so no second loop starts.
    if (who.isAsking || !m_rest->HasServer() || (wasJustAsked && &who == &m_user)) co_return;
    who.isAsking = true;
    const auto isAlive = m_isAlive;
    const StateData before = who.state;
    for (int failures = 0;;) {
        const std::string groupId = who.groupId;
        who.askedAt = Time::RealNow();
        Json fields;
        if (!groupId.empty()) fields["groupId"] = groupId;
        const auto answer = co_await Ask<StateResponse>(std::string("/") + who.name + "/get-state", fields);
        if (!*isAlive) co_return;
        // The new den's own Fetch returned at isAsking, so this loop has to ask for it, and does
        // so without a wait.
        if (groupId != who.groupId) continue;   // he has another den now
        if (answer && !answer->state.empty()) { // else nobody has said that he may speak again
            // The order is that of StateData, with incidentTag before reasonId; StateResponse has
            // them the other way round, and as both are strings a mix-up would compile.
            who.state = {answer->state, answer->incidentTag, answer->reasonId, answer->isInformed,
                         answer->expireTimestamp};
            break;
        }
        co_await Delay(SecondsToRetry(failures++));
        if (!*isAlive) co_return;
    }
    who.isAsking = false;
    if (who.state != before) Keep(who);
    Tell(who, callback);
}

void KestrinService::SetGroupInformed(const std::string& groupId) {
    if (m_group.groupId == groupId) SetInformed(m_group);
}

void KestrinService::SetInformed(Watched& who) {
    const std::string incident = who.state.incidentTag;
    // A mute or ban is confirmed too, not just a warning. An incident already listed has its
    // TellSeen under way or waiting for a later start.
    if (who.state.IsClear() || who.state.isInformed || std::ranges::count(who.seenIncidents, incident))
        return;
    who.seenIncidents.push_back(incident);
    // Stored before sending, so that Start can go on with it if the game ends during the retries.
    Keep(who);
    TellSeen(who, incident).Forget();
}

struct InformedResponse : RestBaseResponse {
    std::string incidentTag, previousState, newState;
    std::optional<std::int64_t> expireTimestamp;
    FIELDS_WITH_BASE(InformedResponse, RestBaseResponse, incidentTag, previousState, newState,
                     expireTimestamp)
};

Task<> KestrinService::TellSeen(Watched& who, std::string incident) {
    if (!m_rest->HasServer()) co_return; // a later start may have one
    const auto isAlive = m_isAlive;
    Json fields;
    fields["incidentTag"] = incident;
    std::optional<InformedResponse> answer;
    for (int failures = 0;; ++failures) {
        answer = co_await Ask<InformedResponse>(std::string("/") + who.name + "/informed", fields);
        if (!*isAlive) co_return;
        if (answer && !answer->newState.empty()) break;
        co_await Delay(SecondsToRetry(failures));
        if (!*isAlive) co_return;
    }
    // Erased only after the server's answer: until then Tell needs the entry to hold the warning
    // back.
    std::erase(who.seenIncidents, incident);
    if (who.state.incidentTag == incident) { // nothing new was said meanwhile
        who.state.state = answer->newState;
        who.state.isInformed = true;
        who.state.expireTimestamp = answer->expireTimestamp;
    }
    Keep(who);
    m_analytics->TrackEvent(std::string("report_") + who.name + "_state",
                            {{"action_type", "GET_INFORMED"},
                             {"prev_state", answer->previousState},
                             {"new_state", answer->newState},
                             {"reason_id", who.state.reasonId}});
}

void KestrinService::Keep(const Watched& who) {
    // A Watched with an empty stateKey has its state in memory only, and Read leaves that state as
    // it is.
    if (*who.stateKey) m_persistency->SetString(who.stateKey, JsonText(ToJson(who.state)));
    m_persistency->SetString(who.seenKey, JsonText(ToJson(who.seenIncidents)), true);
}
void KestrinService::Read(Watched& who) {
    if (*who.stateKey) who.state = ReadStored<StateData>(*m_persistency, who.stateKey);
    who.seenIncidents = VGJson::DeserializeEach<std::string>(m_persistency->GetString(who.seenKey));
}

} // namespace game
