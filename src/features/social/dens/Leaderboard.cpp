/*
 * Keeps the records of one competition, one for each owner, and ranks them as the competition's
 * type asks. The constructor converts the server's records and files them by owner through
 * UpdateRecord, so a later record of the same owner takes the place of the earlier one. Sorting
 * works on copies, so the stored records keep the ranks they came with.
 */
#include "features/social/dens/Leaderboard.h"

#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/json/JsonMapping.h"
#include "features/social/dens/VGDenUtils.h"

#include <algorithm>

namespace game {

using VGNakamaCompetitionApi::LeaderboardRecordMetadata;

// The server's numbers arrive as text. What can't be read counts as 0, which for a rank means
// unknown.
static std::int64_t NumberIn(const std::string& text) {
    return engine::ParseNumber<std::int64_t>(text).value_or(0);
}
LeaderboardRecord LeaderboardRecord::FromNakama(const VGNakamaCompetitionApi::ApiLeaderboardRecord& record) {
    return {.OwnerId = record.OwnerId,
            .Username = record.Username,
            .Rank = int(NumberIn(record.Rank)),
            .Score = NumberIn(record.Score),
            .Subscore = NumberIn(record.Subscore),
            .Metadata = record.Metadata};
}
LeaderboardRecordMetadata LeaderboardRecord::GetEventScoreMetadata() const {
    // Empty metadata gives the defaults without a report; only text that fails to parse or to map
    // is logged.
    if (Metadata.empty()) return {};
    try {
        return engine::FromJson<LeaderboardRecordMetadata>(engine::ParseJson(Metadata));
    } catch (const engine::JsonError& error) {
        engine::Log::Exception(error, "in a record's metadata");
        VGDenUtils::LogError("InvalidRecordMetadataException",
                             "Failed to deserialize leaderboard record metadata");
        return {};
    }
}

Leaderboard::Leaderboard(std::string id, const VGNakamaCompetitionApi::ApiTournamentRecordList& list,
                         Type type)
    : m_id(std::move(id)), m_type(type), m_isWhole(list.Records.isWhole) {
    for (const auto& record : list.Records) UpdateRecord(LeaderboardRecord::FromNakama(record));
}

std::vector<LeaderboardRecord> Leaderboard::GetSortedRecords() const {
    std::vector<LeaderboardRecord> sorted;
    for (const auto& [owner, record] : m_records) sorted.push_back(record);
    switch (m_type) {
    case Type::Desc_Incr:
    case Type::Desc_Set:
    case Type::Desc_Best:
        std::ranges::stable_sort(sorted, std::ranges::greater(), &LeaderboardRecord::Score);
        break;
    case Type::Asc_Incr:
    case Type::Asc_Set:
    case Type::Asc_Best:
        std::ranges::stable_sort(sorted, std::ranges::less(), &LeaderboardRecord::Score);
        break;
    default:
        std::ranges::stable_sort(sorted, std::ranges::less(), &LeaderboardRecord::Rank);
    }
    // The server's ranks give way to places within this list. Equal scores still get different
    // ranks: 50, 80, 50 in a descending type become 80 with rank 1 and the two 50s with ranks 2
    // and 3, in the order the map holds them.
    for (std::size_t i = 0; i < sorted.size(); ++i) sorted[i].Rank = int(i) + 1;
    return sorted;
}
std::int64_t Leaderboard::Total() const {
    std::int64_t total = 0;
    for (const auto& [owner, record] : m_records) total += record.Score;
    return total;
}

} // namespace game
