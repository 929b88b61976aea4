/*
 * Registers the player's den for competitions, submits points and keeps the leaderboards that were
 * fetched last. The requests are coroutines that go to the server with the session of the group
 * service. Leaderboards pass through Keep, which stores them by id in a map shared by the whole
 * program and then raises Event_UpdatedCompetition. FetchLeaderboardAsync raises that event for
 * failures too, with a null leaderboard.
 */
#include "features/social/dens/DenCompetition.h"

#include "features/social/dens/VGNakamaGroupService.h"

#include <map>

namespace game {

namespace Api = VGNakamaCompetitionApi;
using Competition = DenCompetition;
using Dens = VGNakamaGroupService;
using engine::Task;
using enum RpcResponseCode;

// It begins with the game, and knows the player's den a little later.
Task<bool> Competition::KnowsDen() {
    constexpr int k_patience = 60; // seconds
    // Looks once a second and gives up after 60 waits: the last look is at second 60, and only
    // then is the answer false.
    for (int second = 0; !Dens::IsInitialized(); ++second) {
        if (second >= k_patience) co_return false;
        co_await engine::Delay(1);
    }
    co_return true;
}

// --- Leaderboards ---

static std::map<std::string, Competition::LeaderboardPtr> s_leaderboards;

std::string Competition::LeaderboardIdOf(const Config& competition) {
    const Api::TournamentConfig config{competition, competition.PrimaryType, int(Api::CategoryType::Event)};
    // Whether the player has a den goes into the choice of the id. No id at all becomes "", which
    // callers have to check for.
    return Api::TryGetTournamentId(config, Dens::MyGroup() != nullptr).value_or("");
}
Competition::LeaderboardPtr Competition::TryGetCachedLeaderboard(const std::string& id) {
    const auto found = s_leaderboards.find(id);
    return found == s_leaderboards.end() ? nullptr : found->second;
}
void Competition::Keep(const Leaderboard& leaderboard, VGEventType type) {
    // A new object for each update: whoever still holds the older pointer keeps an unchanged
    // leaderboard. It is stored before the event is raised, so listeners that look in the cache
    // find the new one.
    const auto kept = std::make_shared<const Leaderboard>(leaderboard);
    s_leaderboards[leaderboard.Id()] = kept;
    Event_UpdatedCompetition(Success, leaderboard.Id(), kept, type);
}

Task<Competition::Answer> Competition::FetchLeaderboardAsync(std::string id, VGEventType type) {
    const auto listed = co_await Api::ListCompetitionRecordsAsync(Dens::Session(), id);
    const auto records = listed.Data.Records();
    // An answer without readable records counts as InvalidResponse, whatever code came with it.
    const RpcResponseCode code = records ? listed.ResponseCode : InvalidResponse;
    if (code != Success) { // the last one stays
        Event_UpdatedCompetition(code, id, nullptr, type);
        co_return Answer{code, nullptr};
    }
    Keep(Leaderboard(id, *records), type);
    co_return Answer{Success, TryGetCachedLeaderboard(id)};
}

// --- The den's chest ---

Task<Competition::Answer> Competition::RegisterDenChestEventAsync(Config competition, std::string eventId) {
    const bool isReady = co_await KnowsDen();
    if (!isReady) co_return Answer{NotAuthenticated, nullptr};
    // The den is looked up after the wait, since before it the group service may not know of one.
    const Dens::Group* den = Dens::MyGroup();
    if (!den) co_return Answer{PermissionDenied, nullptr};
    competition.EventId = eventId;
    competition.EventType = int(VGEventType::DenChest);
    competition.GroupId = den->Id;
    const auto registered = co_await Api::RegisterDenChestEventAsync(Dens::Session(), competition);
    if (registered.ResponseCode != Success) co_return Answer{registered.ResponseCode, nullptr};
    const Answer listed = co_await FetchLeaderboardAsync(LeaderboardIdOf(competition), VGEventType::DenChest);
    // Success speaks of the registration. If only the fetch after it failed, the code is still
    // Success and the leaderboard is null.
    co_return Answer{Success, listed.leaderboard};
}

Task<std::optional<LeaderboardRecord>>
Competition::SubmitDenChestScoreAsync(Config competition, std::string eventId, int points) {
    const Dens::Group* den = Dens::MyGroup();
    // The event must be set before the id is derived, because LeaderboardIdOf works from the whole
    // configuration. The cached leaderboard isn't touched here; a new fetch is needed to see the
    // points in it.
    competition.EventId = eventId;
    const std::string id = LeaderboardIdOf(competition);
    if (!den || id.empty()) co_return std::nullopt;
    Api::LeaderboardRecordMetadata metadata;
    metadata.GroupId = den->Id;
    metadata.WishingWellGoalId = "0";
    const auto written = co_await VGNakamaTournamentApi::WriteTournamentRecordAsync(
        Dens::Session(), id, points, 0, engine::JsonText(engine::ToJson(metadata)));
    if (written.ResponseCode != Success) co_return std::nullopt;
    co_return LeaderboardRecord::FromNakama(written.Data);
}

} // namespace game
