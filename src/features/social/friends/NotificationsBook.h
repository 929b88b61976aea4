#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "features/social/api/VGUserModel.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

// What waits in the player's inbox.
class NotificationsBook {
public:
    using Request = std::shared_ptr<VGBaseRequestModel>;

    void Add(const Request& request) { m_requests.Add(request->RequestKey, request); }
    void Remove(const std::string& key) { m_requests.Erase(key); }
    void Clear() { m_requests.Clear(); }

    // In the order in which they came. Code 0 is all.
    std::vector<Request> GetListOfType(int code, int limit) const;
    int GetCount() const; // without results of competitions

    void NoteUpdate();
    bool IsStale() const; // the server is to be asked

private:
    engine::OrderedMap<std::string, Request> m_requests; // by the notification's id
    std::optional<engine::DateTime> m_updated;           // UTC
};

} // namespace game
