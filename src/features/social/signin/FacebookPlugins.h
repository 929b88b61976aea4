#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/draw/gpu/Texture.h"
#include "features/social/signin/IFacebookService.h"

#include <cstdint>

namespace game {

// What was fetched is good for an hour.
template <class T> class FacebookCache {
public:
    const T* Fresh(const std::string& id) const;
    void Keep(const std::string& id, T value);

private:
    struct Entry {
        T value{};
        std::int64_t since = 0; // Unix seconds
    };
    engine::OrderedMap<std::string, Entry> m_entries;
};

// Pictures of players, 200 pixels wide. What is known is answered inside the call.
class PictureImplementation {
public:
    explicit PictureImplementation(const IFacebookService& service) : m_service(service) {}

    using OnPicture = std::function<void(const engine::TexturePtr&)>;
    using OnFailure = std::function<void()>;
    void GetPicture(const std::string& id, OnPicture success, OnFailure failure = {});
    void GetMyPicture(OnPicture success, OnFailure failure = {}) {
        GetPicture(m_service.GetUserId(), std::move(success), std::move(failure));
    }
    void WarmupCache(const std::vector<std::string>& ids);

private:
    const IFacebookService& m_service;
    FacebookCache<engine::TexturePtr> m_pictures;
};

struct ScoredFBUser : FBUser {
    std::int64_t Score = 0;
};

// The player's score and those of his friends. What is known is answered inside the call.
class ScoreImplementation {
public:
    explicit ScoreImplementation(IFacebookService& service) : m_service(service) {}

    using OnScore = std::function<void(std::int64_t)>;
    using OnFriends = std::function<void(const std::vector<ScoredFBUser>&)>; // the best first
    using Done = std::function<void()>;
    void SetScore(std::int64_t score, Done success = {}, Done failure = {});
    void GetScore(const std::string& id, OnScore success, Done failure = {});
    void GetMyScore(OnScore success, Done failure = {}) {
        GetScore(m_service.GetUserId(), std::move(success), std::move(failure));
    }
    void GetScoredFriends(bool includeSelf, OnFriends success, Done failure = {});
    void WarmupCache() {
        GetScoredFriends(true, [](const auto&) {});
    }

private:
    using Scores = engine::OrderedMap<std::string, std::int64_t>; // by user id
    void FetchScores(std::function<void(const Scores&)> success, Done failure);
    void Keep(const std::string& id, std::int64_t score);

    IFacebookService& m_service;
    FacebookCache<std::int64_t> m_scores; // none of 0
};

} // namespace game
