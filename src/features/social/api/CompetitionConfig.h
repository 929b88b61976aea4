#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "framework/infra/VGJson.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game::VGNakamaCompetitionApi {

ENUM(TournamentType, int, Undefined = 0, PvP_Global, PvP_Match, PvP_Group, GvG_Global, GvG_Match)
ENUM(CategoryType, int, Undefined = 0, Event, League)
ENUM(LeaderboardType, int, Undefined = 0, Desc_Incr, Desc_Set, Desc_Best, Asc_Incr, Asc_Set, Asc_Best)
ENUM(ScoreType, int, Undefined = 0, EventCurrency)
ENUM(NotificationCode, int, CompetitionScore = 1001, CompetitionEnd, CompetitionJoin, CompetitionEnd_DenChest,
     CompetitionScore_DenChest)

struct RewardItem {
    int Score = 0;        // from which on it is given
    std::string RewardId; // a kind of object
    FIELDS_NAMED(RewardItem, (Score, "s"), (RewardId, "r"))
};

// It comes with an event; the game adds whose it is and registers it.
struct CompetitionConfig {
    int PrimaryType = 0; // a TournamentType
    int LeaderboardType = 0, ScoreType = 0, SubscoreType = 0;
    int EventType = 0; // a VGEventType, or that of the den chest
    std::optional<std::string> EventJson, EventId, MatchId, GroupId, Username;
    std::int64_t StartTime = 0, EndTime = 0;
    std::optional<std::string> LeagueId;
    std::optional<std::vector<int>> LeagueTypes;
    std::int64_t LeagueEndTime = 0;
    std::optional<ReadableEntries<RewardItem>> ScoreRewards; // by the den's total
    std::optional<ReadableEntries<RewardItem>> RankRewards;
    std::int64_t UnlockRewardsThreshold = 0;      // of the player's own points, for the den's rewards
    std::int64_t UnlockLeaderboardsThreshold = 0; // ... to come onto the leaderboard
    bool RestrictedJoinRule = false;              // nobody changes to another den once the event runs
    FIELDS_NAMED(CompetitionConfig, (PrimaryType, "pt"), (LeaderboardType, "lt"), (ScoreType, "st"),
                 (SubscoreType, "bt"), (EventType, "et"), (EventJson, "meta"), (EventId, "eid"),
                 (MatchId, "mid"), (GroupId, "gid"), (Username, "uid"), (StartTime, "est"), (EndTime, "eet"),
                 (LeagueId, "lid"), (LeagueTypes, "lty"), (LeagueEndTime, "let"), (ScoreRewards, "rws"),
                 (RankRewards, "rwr"), (UnlockRewardsThreshold, "rwu"), (UnlockLeaderboardsThreshold, "rwl"),
                 (RestrictedJoinRule, "rrj"))

    bool RequiresGroup() const { return PrimaryType >= int(TournamentType::PvP_Group); }
    bool HasScoreRewards() const { return ScoreRewards && !ScoreRewards->empty(); }
    bool HasRankRewards() const { return RankRewards && !RankRewards->empty(); }
};

} // namespace game::VGNakamaCompetitionApi
