#pragma once

#include "engine/base/Fields.h"
#include "engine/json/Json.h"

#include <string>

namespace game {

// Records of the social backend, named as they travel.

struct SocialStats {
    std::string best_level;
    int dragon_power = 0, dragons_discovered = 0, score = 0, stars = 0;
    FIELDS(SocialStats, best_level, dragon_power, dragons_discovered, score, stars)
    bool operator==(const SocialStats&) const = default;
};

struct SocialUserMetadata : SocialStats {
    std::string tag, ombrevia_id;
    bool disabled = false, muted = false;
    FIELDS_WITH_BASE(SocialUserMetadata, SocialStats, tag, ombrevia_id, disabled, muted)
};
// Comes as an object or as its text. What can't be read is empty, and logged.
void ReadJson(const engine::Json& json, SocialUserMetadata& metadata);
void WriteJson(engine::Json& json, const SocialUserMetadata& metadata);

struct SocialUser {
    std::string id, display_name, avatar_url;
    SocialUserMetadata metadata;
    std::string update_time; // when last active, ISO 8601; told of den members
    FIELDS(SocialUser, id, display_name, avatar_url, metadata, update_time)
    bool IsWhole() const { return !id.empty(); }
};

struct SocialFriend {
    enum State { Friends, Asked, WasAsked, Blocked }; // seen from the player
    int state = Friends;
    SocialUser user;
    FIELDS(SocialFriend, state, user)
    bool IsWhole() const { return user.IsWhole(); }
};

struct SocialNotification {
    std::string id;
    int code = 0;
    std::string content; // JSON
    std::string sender_id;
    FIELDS(SocialNotification, id, code, content, sender_id)
    bool IsWhole() const { return !id.empty(); }
};

// What was said or happened in a den's chat.
struct SocialChannelMessage {
    std::int64_t number = 0; // they grow
    std::string id, channel;
    int code = 0;
    std::string sender_id, username;
    std::string content;     // JSON
    std::string create_time; // ISO 8601
    FIELDS(SocialChannelMessage, number, id, channel, code, sender_id, username, content, create_time)
};

} // namespace game
