/*
 * Fetches pictures and scores of the player and his friends from the Graph and keeps them for a
 * while by user id. Each getter looks into its cache first and answers at once if it can;
 * otherwise it asks, stores what came and then calls back. One score request brings everybody's
 * scores, so asking for a single one fills the cache for all. The callbacks hold this, so the
 * objects must outlive their requests.
 */
#include "features/social/signin/FacebookPlugins.h"

#include "engine/base/IsRecent.h"
#include "features/social/signin/FacebookGraph.h"
#include "framework/infra/DateTimeUtils.h"
#include "framework/logging/Logger.h"

#include <algorithm>

using engine::Json;
using engine::TexturePtr;

namespace game {

static constexpr char k_limitedLoginError[] = "Cannot make the Graph call due the Limited Login active";

// Null when the id is unknown or its entry too old. The pointer leads into the cache, so use it
// before anything else is kept. The template's body stands here, and a cache of a type not used in
// this file wouldn't link elsewhere.
template <class T> const T* FacebookCache<T>::Fresh(const std::string& id) const {
    constexpr std::int64_t k_secondsToKeep = 3600;
    const Entry* known = m_entries.Find(id);
    const bool isFresh =
        known && engine::IsRecent(known->since, k_secondsToKeep, DateTimeUtils::GetCurrentEpochSeconds());
    return isFresh ? &known->value : nullptr;
}
template <class T> void FacebookCache<T>::Keep(const std::string& id, T value) {
    m_entries.Set(id, {std::move(value), DateTimeUtils::GetCurrentEpochSeconds()});
}

// --- Pictures ---

static TexturePtr DecodeFacebookPicture(const std::string& bytes) {
    // The bytes come from the net and may be no picture. Null lets GetPicture report that as an
    // ordinary failure instead of throwing out of the request's callback.
    try {
        return std::make_shared<engine::Texture>(engine::Image::Decode(bytes));
    } catch (const engine::Error&) {
        return nullptr;
    }
}

void PictureImplementation::GetPicture(const std::string& id, OnPicture success, OnFailure failure) {
    constexpr int k_pixels = 200;
    // Comes before the check for limited login, so a picture that is still fresh is given even
    // when it couldn't be asked for now. The success callback must not be empty; failure may be.
    if (const TexturePtr* known = m_pictures.Fresh(id)) return success(*known);
    const auto fail = [failure] {
        if (failure) failure();
    };
    if (m_service.IsLimitedLoginActive() && id != m_service.GetUserId()) {
        Logger::Factory::Create<PictureImplementation>().Error(
            "An error occurred while fetching picture: {0}", k_limitedLoginError);
        return fail();
    }
    FacebookGraph::GetPicture(
        id, k_pixels,
        [this, id, success, fail](const std::string& bytes) {
            const TexturePtr picture = DecodeFacebookPicture(bytes);
            if (!picture) return fail();
            // Only decoded pictures are kept. After a failure the next call asks again.
            m_pictures.Keep(id, picture);
            success(picture);
        },
        [fail](const std::string&) { fail(); });
}

// The callback has nothing to do, as GetPicture itself fills the cache. Ids that are still fresh
// cause no request.
void PictureImplementation::WarmupCache(const std::vector<std::string>& ids) {
    for (const std::string& id : ids) GetPicture(id, [](const auto&) {});
}

// --- Scores ---

void ScoreImplementation::Keep(const std::string& id, std::int64_t score) {
    // A score of 0 or less isn't remembered, so whoever has one is asked for again each time.
    if (score > 0) m_scores.Keep(id, score);
}

void ScoreImplementation::SetScore(std::int64_t score, Done success, Done failure) {
    FacebookGraph::Post(
        "me/scores", {{"score", std::to_string(score)}},
        [this, id = m_service.GetUserId(), score, success](const Json&) {
            Keep(id, score);
            if (success) success();
            m_service.OnScoreUpdate();
        },
        [failure](const std::string&) {
            if (failure) failure();
        });
}

void ScoreImplementation::FetchScores(std::function<void(const Scores&)> success, Done failure) {
    const auto fail = [failure](const std::string& error) {
        Logger::Factory::Create<ScoreImplementation>().Error(
            "An error occurred while fetching user scores: {0}", error);
        if (failure) failure();
    };
    if (m_service.IsLimitedLoginActive()) return fail(k_limitedLoginError);
    FacebookGraph::Get(
        "halcyra/scores?fields=score,user&limit=1000",
        [this, success](const Json& reply) {
            Scores scores;
            for (const Json& entry : FacebookGraph::DataOf(reply)) {
                const std::string id = engine::TextMember(entry.value("user", Json()), "id");
                const Json score = entry.value("score", Json());
                // Entries without an id or a whole number are left out: {"user": {"id": "7"},
                // "score": 50} gives 7 and 50, but a score written as the text "50" is skipped.
                if (!id.empty() && score.is_number_integer()) scores.Set(id, score.get<std::int64_t>());
            }
            // The cache takes only the positive scores, while the caller gets them all, zeros
            // included.
            for (const auto& [id, score] : scores) Keep(id, score);
            success(scores);
        },
        fail);
}

void ScoreImplementation::GetScore(const std::string& id, OnScore success, Done failure) {
    if (const std::int64_t* known = m_scores.Fresh(id)) return success(*known);
    FetchScores(
        [id, success, failure](const Scores& scores) {
            // Whoever isn't in the answer has no score to give, and that counts as a failure. A
            // score of 0 is a success.
            if (const std::int64_t* score = scores.Find(id))
                success(*score);
            else if (failure)
                failure();
        },
        failure);
}

static std::vector<ScoredFBUser>
Ranked(const std::vector<FBUser>& users,
       const std::function<const std::int64_t*(const std::string& id)>& scoreOf) {
    std::vector<ScoredFBUser> ranked;
    for (const FBUser& user : users)
        if (const std::int64_t* score = scoreOf(user.Id))
            ranked.push_back({{.Name = user.Name, .Id = user.Id}, *score});
    // Stable, so equal scores stay in the order of the users. A with 10, B without a score, C with
    // 30 and D with 10 become C, A, D; B was dropped above.
    std::stable_sort(ranked.begin(), ranked.end(),
                     [](const ScoredFBUser& a, const ScoredFBUser& b) { return a.Score > b.Score; });
    return ranked;
}

void ScoreImplementation::GetScoredFriends(bool includeSelf, OnFriends success, Done failure) {
    std::vector<FBUser> users = m_service.GetFriends();
    // The player goes in last and so stands behind friends with the same score. He is missing
    // while his profile isn't loaded.
    if (const FBUser* self = m_service.GetMe(); self && includeSelf) users.push_back(*self);
    const auto known = Ranked(users, [this](const std::string& id) { return m_scores.Fresh(id); });
    // The cache is enough only if it knows everybody: with 3 users and 2 fresh scores all are
    // fetched again. With no users at all, 0 equals 0 and the empty list is the answer, without a
    // request.
    if (known.size() == users.size()) return success(known);
    FetchScores(
        [users, success](const Scores& scores) {
            success(Ranked(users, [&](const std::string& id) { return scores.Find(id); }));
        },
        std::move(failure));
}

} // namespace game
