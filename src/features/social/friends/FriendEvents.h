#pragma once

#include "analytics/MissingFields.h"
#include "features/social/api/VGUserModel.h"

namespace game {

// What the player did with another: "add_friend", "visit" and the like. Without anybody there are no ids.
inline void SendFriendsEvent(const std::string& type, const VGUserModel* other = nullptr) {
    VGAnalyticsHelper::EventFields fields{{"type", type}};
    if (other) {
        fields.Set("ombrevia_id", other->OmbreviaId);
        fields.Set("add_friend_type", other->Tag);
    }
    VGAnalyticsHelper::SendEvent("friends", fields, {"ombrevia_id", "add_friend_type"});
}

} // namespace game
