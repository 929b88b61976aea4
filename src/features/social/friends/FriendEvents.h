#pragma once

#include "analytics/VGAnalyticsHelper.h"
#include "features/social/api/VGUserModel.h"

namespace game {

// What the player did with another: "add_friend", "visit" and the like. Without anybody the ids are empty.
inline void SendFriendsEvent(const std::string& type, const VGUserModel* other = nullptr) {
    VGAnalyticsHelper::SendEvent("friends", {{"type", type},
                                             {"ombrevia_id", other ? other->OmbreviaId : ""},
                                             {"add_friend_type", other ? other->Tag : ""}});
}

} // namespace game
