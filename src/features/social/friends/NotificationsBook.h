#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "features/social/api/VGUserModel.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

namespace game {

// What waits in the player's inbox.
class NotificationsBook {
public:
    using Request = std::shared_ptr<VGBaseRequestModel>;

    void Add(const Request& request);
    void Remove(const std::string& key) {
        m_requests.Erase(key);
        m_settled.insert(key);
    }
    void Clear() { *this = {}; }

    // In the order in which they came. Code 0 is all but results of competitions.
    std::vector<Request> GetListOfType(int code, int limit) const;
    int GetCount() const; // without results of competitions

    void NoteUpdate();
    void Expire() { m_updated.reset(); }
    bool IsStale() const; // the server is to be asked

private:
    engine::OrderedMap<std::string, Request> m_requests; // by the notification's id
    std::set<std::string> m_settled;                     // a listing that was on its way may still hold them
    std::optional<engine::DateTime> m_updated;           // UTC
};

} // namespace game
