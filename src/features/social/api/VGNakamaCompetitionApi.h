#pragma once

#include "features/social/api/CompetitionConfig.h"
#include "features/social/api/VGUserModel.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "framework/infra/VGJson.h"

namespace game {

// Competitions between players or dens, as calls to the social backend. Every answer has a code; none is
// rejected.
namespace VGNakamaCompetitionApi {

// Goes with every score, as its text.
struct LeaderboardRecordMetadata {
    std::optional<std::string> GroupId; // the den for which it counts
    int HealedLandCount = 0;
    std::optional<std::string> WishingWellGoalId;
    std::int64_t WishingWellGoalEndTimestamp = 0;
    int WishingWellItemsPaid = 0;
    std::optional<std::string> WishingWellChooseGoalId;
    FIELDS_NAMED(LeaderboardRecordMetadata, (GroupId, "gid"), (HealedLandCount, "hl"),
                 (WishingWellGoalId, "wi"), (WishingWellGoalEndTimestamp, "wt"), (WishingWellItemsPaid, "wp"),
                 (WishingWellChooseGoalId, "wc"))
};

struct ApiLeaderboardRecord {
    std::string CreateTime, ExpiryTime, LeaderboardId;
    int MaxNumScore = 0;
    std::string Metadata; // LeaderboardRecordMetadata
    int NumScore = 0;
    std::string OwnerId;               // a player
    std::string Rank, Score, Subscore; // whole numbers
    std::string UpdateTime, Username;
    FIELDS_NAMED(ApiLeaderboardRecord, (CreateTime, "create_time"), (ExpiryTime, "expiry_time"),
                 (LeaderboardId, "leaderboard_id"), (MaxNumScore, "max_num_score"), (Metadata, "metadata"),
                 (NumScore, "num_score"), (OwnerId, "owner_id"), (Rank, "rank"), (Score, "score"),
                 (Subscore, "subscore"), (UpdateTime, "update_time"), (Username, "username"))
};
struct ApiTournamentRecordList {
    std::string NextCursor;
    ReadableEntries<ApiLeaderboardRecord> OwnerRecords;
    std::string PrevCursor;
    ReadableEntries<ApiLeaderboardRecord> Records;
    FIELDS_NAMED(ApiTournamentRecordList, (NextCursor, "next_cursor"), (OwnerRecords, "owner_records"),
                 (PrevCursor, "prev_cursor"), (Records, "records"))
};
struct CompetitionRecordsResponse {
    std::string RecordsJson;
    FIELDS_NAMED(CompetitionRecordsResponse, (RecordsJson, "list"))
    std::optional<ApiTournamentRecordList> Records() const; // none, and logged, when they can't be read
};

// --- What notifications and chat messages hold ---

struct ScoreNotificationMetadata {
    std::string EventId, OwnerId;
    std::int64_t Score = 0, Total = 0; // the total is the owner's
    FIELDS_NAMED(ScoreNotificationMetadata, (EventId, "e"), (OwnerId, "o"), (Score, "s"), (Total, "t"))
};
struct TournamentResults {
    std::string EventId;
    std::int64_t Score = 0, Subscore = 0;
    int Rank = 0;
    ReadableEntries<std::string> ScoreRewards, RankRewards; // kinds of objects
    FIELDS_NAMED(TournamentResults, (EventId, "id"), (Score, "s"), (Subscore, "b"), (Rank, "r"),
                 (ScoreRewards, "sr"), (RankRewards, "rr"))
};
struct CompetitionEndNotificationMetadata {
    std::optional<TournamentResults> Results;
    FIELDS_NAMED(CompetitionEndNotificationMetadata, (Results, "r"))
};
struct DenChestResults {
    int Rank = 0;
    std::int64_t Score = 0;
    std::string OwnerId, LeaderboardId;
    FIELDS_NAMED(DenChestResults, (Rank, "rank"), (Score, "score"), (OwnerId, "owner_id"),
                 (LeaderboardId, "leaderboard_id"))
};
struct DenChestEndNotificationMetadata {
    ReadableEntries<DenChestResults> Results;
    std::string DenID;
    FIELDS_NAMED(DenChestEndNotificationMetadata, (Results, "r"), (DenID, "d"))
};

struct CompetitionEndNotificationModel : VGBaseRequestModel {
    CompetitionEndNotificationModel(User to, std::string requestKey, TournamentResults results)
        : VGBaseRequestModel(int(NotificationCode::CompetitionEnd), nullptr, std::move(to),
                             std::move(requestKey)),
          Results(std::move(results)) {}
    TournamentResults Results;
};
struct DenChestEndNotificationModel : VGBaseRequestModel {
    DenChestEndNotificationModel(User to, std::string requestKey, std::vector<DenChestResults> results,
                                 std::string denId)
        : VGBaseRequestModel(int(NotificationCode::CompetitionEnd_DenChest), nullptr, std::move(to),
                             std::move(requestKey)),
          Results(std::move(results)),
          DenID(std::move(denId)) {}
    std::vector<DenChestResults> Results;
    std::string DenID;
};

// --- Calls ---

struct TournamentConfig {
    const CompetitionConfig& Competition;
    int TournamentType = 0, CategoryType = 0;
};
// By which the game and the server name a competition's leaderboard. None, and logged, when something is
// missing; the dens of one event share it, and who has none can't take part.
std::optional<std::string> TryGetTournamentId(const TournamentConfig& config, bool hasDen);

using Session = VGNakamaSessionApi*;
template <class T> using Answer = engine::Promise<RpcResponse<T>>;

Answer<std::string> RegisterCompetitionAsync(Session session, const CompetitionConfig& request);
Answer<std::string> RegisterDenChestEventAsync(Session session, const CompetitionConfig& request);
// The own den's records.
Answer<CompetitionRecordsResponse> ListCompetitionRecordsAsync(Session session,
                                                               const std::string& tournamentId);
void LogError(const std::string& message);

} // namespace VGNakamaCompetitionApi

namespace VGNakamaTournamentApi {

// Gives the record as it was stored: what counted, which may be less than what was sent.
VGNakamaCompetitionApi::Answer<VGNakamaCompetitionApi::ApiLeaderboardRecord>
WriteTournamentRecordAsync(VGNakamaSessionApi* session, const std::string& tournamentId, int score,
                           int subscore, const std::string& metadata);

} // namespace VGNakamaTournamentApi
} // namespace game
