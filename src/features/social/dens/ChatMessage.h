#pragma once

#include "engine/base/DateTime.h"
#include "features/social/api/VGNakamaCompetitionApi.h"
#include "features/social/api/VGNakamaGroupApi.h"

namespace game {

// What somebody wrote in the chat of a den, or what happened there. Name, picture and role are those that the
// sender had then; for members the den's list knows better.
struct ChatMessage {
    enum Type { Message = 0, NotificationJoin = -3, NotificationLeave = -5, NotificationKicked = 999 };
    static constexpr int VERSION = 0;

    std::string id, senderId;
    std::int64_t number = 0; // later ones have higher ones; 0 when unknown
    int type = Message;      // or a VGNakamaCompetitionApi::NotificationCode
    int version = VERSION;
    std::string text, username, profileImage;
    VGNakamaGroupApi::Member::Rights role = VGNakamaGroupApi::Member::Rights::Undefined;
    std::optional<engine::DateTime> createTime;                             // UTC; none when unknown
    std::optional<VGNakamaCompetitionApi::ScoreNotificationMetadata> score; // of those that tell of points

    // As it travels: {"v": "0", "m": text, "u": username, "p": picture, "r": role}.
    std::string ToContent() const;
    // None, and logged, for what can't be read or isn't known.
    static std::optional<ChatMessage> FromContent(const SocialChannelMessage& message);
};

struct ChatMessageHistory {
    std::vector<ChatMessage> Messages; // newest first
    std::string Cursor;                // of the older ones; "": there are none
};

} // namespace game
