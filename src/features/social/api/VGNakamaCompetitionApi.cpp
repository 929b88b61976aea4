/*
 * Names the leaderboards of competitions and wraps the calls that register them, list their
 * records and write scores. TryGetTournamentId builds the name that the listing and writing calls
 * take as their tournament id. Every call sends through the session and then lets Recover turn a
 * failure into an empty response, so callers look at the response code and need no error handler
 * of their own.
 */
#include "features/social/api/VGNakamaCompetitionApi.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "features/social/api/Recover.h"

using namespace engine;

namespace game {

void VGNakamaCompetitionApi::LogError(const std::string& message) {
    Log::Error("[Nakama] [Competition] " + message);
}

std::optional<VGNakamaCompetitionApi::ApiTournamentRecordList>
VGNakamaCompetitionApi::CompetitionRecordsResponse::Records() const {
    // No text means a list without records, while text that can't be parsed gives no list at all.
    // Callers can thus tell an empty leaderboard from an unreadable one.
    if (RecordsJson.empty()) return ApiTournamentRecordList();
    try {
        return FromJson<ApiTournamentRecordList>(ParseJson(RecordsJson, "a leaderboard"));
    } catch (const JsonError& error) {
        ErrorReporting::RecordException(error);
        return {};
    }
}

// --- By which name a competition goes ---

static std::optional<std::string> ComplainOfId(const std::string& problem) {
    VGNakamaCompetitionApi::LogError("GetTournamentId error: " + problem);
    return {};
}

std::optional<std::string> VGNakamaCompetitionApi::TryGetTournamentId(const TournamentConfig& config,
                                                                      bool hasDen) {
    const auto type = TournamentType(config.TournamentType);
    const auto category = CategoryType(config.CategoryType);
    // Undefined is the default of a config and returns without a log entry, unlike the problems
    // below.
    if (type == TournamentType::Undefined || category == CategoryType::Undefined) return {};
    // The cast from a plain number also accepts values that the enum doesn't have, so they are
    // caught here.
    if (!EnumIsDefined(category))
        return ComplainOfId(FormatText("unhandled category type={0}", config.CategoryType));
    const CompetitionConfig& competition = config.Competition;
    const bool isLeague = category == CategoryType::League;
    // A league is named by its LeagueId, which is shared by whatever events carry the same one;
    // otherwise the EventId is the base.
    const std::string base = (isLeague ? competition.LeagueId : competition.EventId).value_or("");
    if (base.empty())
        return ComplainOfId(isLeague ? "CategoryType_League requires LeagueId"
                                     : "CategoryType_Event requires EventId");

    std::string kind;
    switch (type) {
    case TournamentType::PvP_Global:
        kind = "pvp";
        break;
    case TournamentType::PvP_Match:
        // The player's own name becomes the middle part here, as the match id does for GvG_Match,
        // so each has a leaderboard of its own.
        kind = competition.Username.value_or("");
        if (kind.empty()) return ComplainOfId("PvP_Match requires Username");
        break;
    case TournamentType::PvP_Group:
        kind = "pvpg";
        // The den is only required, not written into the name.
        if (!hasDen) return ComplainOfId("PvP_Group requires Group");
        break;
    case TournamentType::GvG_Global:
        kind = "gvg";
        break;
    case TournamentType::GvG_Match:
        kind = competition.MatchId.value_or("");
        if (kind.empty()) return ComplainOfId("RecordType_GvG_Match requires MatchId");
        break;
    default:
        return ComplainOfId(FormatText("unhandled record type={0}", config.TournamentType));
    }
    // The last part joins both numbers: PvP_Group is 3 and EventCurrency is 1, which gives 301.
    // For an event "e7" the whole name is "e7-pvpg-301". A changed enum order would change the
    // names.
    return FormatText("{0}-{1}-{2}", base, kind, 100 * config.TournamentType + competition.ScoreType);
}

// --- Calls ---

namespace VGNakamaCompetitionApi {

// What follows from the others travels, too.
static Json OnTheWire(const CompetitionConfig& config) {
    Json json = ToJson(config);
    // ToJson covers the listed fields only. These three are worked out by methods, so they are
    // added by hand, under their full names.
    json["RequiresGroup"] = config.RequiresGroup();
    json["HasScoreRewards"] = config.HasScoreRewards();
    json["HasRankRewards"] = config.HasRankRewards();
    return json;
}

static Answer<std::string> Register(Session session, const std::string& function,
                                    const CompetitionConfig& request) {
    const auto sent = VGNakamaSessionApi::SendRpcAsync<std::string>(session, function, OnTheWire(request));
    const auto onError = [](const std::exception& error) {
        LogError(std::string("RegisterCompetition failed with error=") + error.what());
        ErrorReporting::RecordException(error);
        return RpcResponse<std::string>::EmptyResponse(RpcResponseCode::UnknownError);
    };
    // Runs after the recovery, so a call that failed passes here too and is logged once with its
    // error and once with its code. The reply goes on unchanged either way.
    return Recover(sent, onError).Then([](const RpcResponse<std::string>& reply) {
        if (reply.ResponseCode != RpcResponseCode::Success)
            LogError("RegisterCompetition returned failure response=" + EnumName(reply.ResponseCode));
        return reply;
    });
}
Answer<std::string> RegisterCompetitionAsync(Session session, const CompetitionConfig& request) {
    return Register(session, "comp_reg2", request);
}
Answer<std::string> RegisterDenChestEventAsync(Session session, const CompetitionConfig& request) {
    return Register(session, "den_chest_reg", request);
}

Answer<CompetitionRecordsResponse> ListCompetitionRecordsAsync(Session session,
                                                               const std::string& tournamentId) {
    using Response = RpcResponse<CompetitionRecordsResponse>;
    const auto listed = VGNakamaSessionApi::SendRpcAsync<CompetitionRecordsResponse>(session, "comp_list2",
                                                                                     {{"id", tournamentId}});
    const auto onError = [](const std::exception& error) {
        ErrorReporting::RecordException(error);
        // Cast as a pointer, so another type of error gives null and doesn't throw. A
        // SocialApiError becomes UnknownError, any other failure LeaderboardNotFound.
        const bool isRefused = dynamic_cast<const SocialApiError*>(&error);
        return Response::EmptyResponse(isRefused ? RpcResponseCode::UnknownError
                                                 : RpcResponseCode::LeaderboardNotFound);
    };
    return Recover(listed, onError).Then([](const Response& reply) {
        if (reply.ResponseCode == RpcResponseCode::Success) return reply;
        LogError("ListCompetitionRecords returned failure response=" + EnumName(reply.ResponseCode));
        // Keeps the code but drops whatever else came with a failed reply, so callers get records
        // only with Success.
        return Response::EmptyResponse(reply.ResponseCode);
    });
}

} // namespace VGNakamaCompetitionApi

VGNakamaCompetitionApi::Answer<VGNakamaCompetitionApi::ApiLeaderboardRecord>
VGNakamaTournamentApi::WriteTournamentRecordAsync(VGNakamaSessionApi* session,
                                                  const std::string& tournamentId, int score, int subscore,
                                                  const std::string& metadata) {
    using Response = RpcResponse<VGNakamaCompetitionApi::ApiLeaderboardRecord>;
    const Json record{
        {"tournament", tournamentId}, {"score", score}, {"subscore", subscore}, {"metadata", metadata}};
    // The steps below run later and hold the session as a bare pointer, so it must outlive the
    // whole chain. The record is copied into them.
    const auto written =
        VGNakamaSessionApi::AuthenticateSessionAsync(session).Then([=](RpcResponseCode code) {
            // Without a signed-in session nothing is sent, and the caller gets the code of the
            // authentication. It is wrapped in a resolved promise because both ways out must have
            // the same type.
            if (code != RpcResponseCode::Success)
                return Promise<Response>::Resolved(Response::EmptyResponse(code));
            return session->Call("write_record", record).Then([](const std::string& answer) {
                // The stored record lies under "record"; at() throws when it is missing, so such
                // an answer isn't taken for a record full of zeros.
                return Response{
                    RpcResponseCode::Success,
                    FromJson<VGNakamaCompetitionApi::ApiLeaderboardRecord>(ParseJson(answer).at("record"))};
            });
        });
    // Placed around the whole chain, so it covers a failure of the authentication as well as one
    // of the write.
    return Recover(written, [](const std::exception& error) {
        ErrorReporting::RecordException(error);
        return Response::EmptyResponse(RpcResponseCode::UnknownError);
    });
}

} // namespace game
