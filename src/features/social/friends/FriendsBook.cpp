/*
 * Sorts the server's relations into friends and open requests, and answers lookups by id or tag
 * from memory. A fill counts as fresh for ten minutes, or until it is expired. Lookups that find
 * nobody give null, so a caller has to check.
 */
#include "features/social/friends/FriendsBook.h"

#include "engine/base/Clock.h"
#include "engine/base/IsRecent.h"

namespace game {

void FriendsBook::Clear() {
    // The count survives the reset: going from 7 to 8, and not back to 0, tells a list asked for
    // earlier that it is outdated.
    const int changed = m_timesChanged + 1;
    *this = {};
    m_timesChanged = changed;
}

void FriendsBook::Fill(const ReadableEntries<SocialFriend>& relations) {
    m_friends.Clear();
    m_pending.Clear();
    for (const SocialFriend& relation : relations) {
        const auto user = VGUserModel::FromApiUser<VGUserModel::Friend>(relation.user);
        // Disabled accounts are dropped from both groups; a blocked one stays, flagged.
        if (user->Disabled) continue;
        user->IsBlocked = relation.state == SocialFriend::Blocked;
        if (relation.state == SocialFriend::Asked || relation.state == SocialFriend::WasAsked)
            AddPending(VGUserModel::FromApiUser(relation.user));
        else
            m_friends.Set(user->Id, user);
    }
    m_filled = engine::Clock::UtcNow();
    m_isWhole = relations.isWhole;
}

bool FriendsBook::IsStale() const {
    constexpr int k_minutesToKeep = 10;
    return !m_filled || !engine::IsRecent(*m_filled, engine::TimeSpan::FromMinutes(k_minutesToKeep),
                                          engine::Clock::UtcNow());
}

std::vector<FriendsBook::Friend> FriendsBook::GetList() const {
    std::vector<Friend> all;
    for (const auto& [id, user] : m_friends) all.push_back(user);
    return all;
}
FriendsBook::Friend FriendsBook::GetFriendById(const std::string& id) const {
    const Friend* found = m_friends.Find(id);
    return found ? *found : nullptr;
}
FriendsBook::Friend FriendsBook::GetFriendByTag(const std::string& tag) const {
    for (const auto& [id, user] : m_friends)
        if (user->Tag == tag && !user->IsBlocked) return user;
    return nullptr;
}
FriendsBook::User FriendsBook::GetPending(const std::string& id) const {
    const User* found = m_pending.Find(id);
    return found ? *found : nullptr;
}

void FriendsBook::AcceptPending(const std::string& id) {
    // Holds the model itself, so that it survives the erasure below and can be copied into a
    // friend.
    const User user = GetPending(id);
    if (!user) return;
    m_pending.Erase(id);
    m_friends.Set(id, std::make_shared<VGUserModel::Friend>(*user));
}

} // namespace game
