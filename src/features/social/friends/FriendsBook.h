#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "features/social/api/VGUserModel.h"
#include "framework/infra/VGJson.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

// The player's friends, as the server last listed them, with what has happened since. Views ask it for each
// row that they show.
class FriendsBook {
public:
    using User = VGUserModel::Ref;
    using Friend = std::shared_ptr<VGUserModel::Friend>;

    void Fill(const ReadableEntries<SocialFriend>& relations);
    void Clear();
    bool IsStale() const;                                 // or was never filled
    void Expire() { m_filled.reset(), ++m_timesChanged; } // the server knows more
    // Grows with whatever the player does: a list that was asked for before says how things stood then.
    int TimesChanged() const { return m_timesChanged; }
    bool IsWhole() const { return m_isWhole; } // else somebody is missing who can't be read

    std::vector<Friend> GetList() const; // blocked ones too
    Friend GetFriendById(const std::string& id) const;
    Friend GetFriendByTag(const std::string& tag) const; // no blocked one
    bool IsFriend(const std::string& id) const { return m_friends.Contains(id); }
    void RemoveFriend(const std::string& id) { m_friends.Erase(id), ++m_timesChanged; }

    // One of the two has asked, and the other hasn't answered yet.
    bool IsPending(const std::string& id) const { return m_pending.Contains(id); }
    User GetPending(const std::string& id) const;
    void AddPending(const User& user) { m_pending.Set(user->Id, user); }
    void RemovePending(const std::string& id) { m_pending.Erase(id), ++m_timesChanged; }
    void AcceptPending(const std::string& id);

private:
    engine::OrderedMap<std::string, Friend> m_friends; // by id
    engine::OrderedMap<std::string, User> m_pending;
    std::optional<engine::DateTime> m_filled; // UTC
    bool m_isWhole = true;
    int m_timesChanged = 0;
};

} // namespace game
