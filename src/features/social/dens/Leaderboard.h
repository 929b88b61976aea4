#pragma once

#include "engine/base/OrderedMap.h"
#include "features/social/api/VGNakamaCompetitionApi.h"

#include <string>
#include <vector>

namespace game {

// What a player has won for his den.
struct LeaderboardRecord {
    std::string OwnerId, Username;
    int Rank = 0; // 1 is the first; 0: unknown
    std::int64_t Score = 0, Subscore = 0;
    std::string Metadata; // as JSON text

    static LeaderboardRecord FromNakama(const VGNakamaCompetitionApi::ApiLeaderboardRecord& record);
    // All defaults when it can't be read.
    VGNakamaCompetitionApi::LeaderboardRecordMetadata GetEventScoreMetadata() const;
};

// The den's records in one competition, each member's once.
class Leaderboard {
public:
    using Type = VGNakamaCompetitionApi::LeaderboardType;
    explicit Leaderboard(std::string id, const VGNakamaCompetitionApi::ApiTournamentRecordList& list = {},
                         Type type = Type::Desc_Incr);

    const std::string& Id() const { return m_id; }
    void UpdateRecord(const LeaderboardRecord& record) { m_records.Set(record.OwnerId, record); }
    const LeaderboardRecord* TryGetRecord(const std::string& ownerId) const {
        return m_records.Find(ownerId);
    }
    const engine::OrderedMap<std::string, LeaderboardRecord>& GetAllRecords() const { return m_records; }
    std::vector<LeaderboardRecord>
    GetSortedRecords() const; // the best first, as its type has it, with new ranks
    std::int64_t Total() const;
    bool IsWhole() const { return m_isWhole; } // false: somebody's record couldn't be read

private:
    std::string m_id;
    Type m_type;
    bool m_isWhole = true;
    engine::OrderedMap<std::string, LeaderboardRecord> m_records;
};

} // namespace game
