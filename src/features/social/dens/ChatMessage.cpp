/*
 * Turns chat messages into the JSON text that travels and back again. ToContent writes the words
 * of a message, while FromContent copies the sender, number and time from what the channel
 * delivered and lets the code decide how the content is read: as words, through ReadWords, or as a
 * score notification. Nothing is kept between calls.
 */
#include "features/social/dens/ChatMessage.h"

#include "engine/json/JsonMapping.h"
#include "features/social/dens/VGDenUtils.h"

namespace game {

using Content = engine::OrderedMap<std::string, std::string>;
using enum VGNakamaCompetitionApi::NotificationCode;

std::string ChatMessage::ToContent() const {
    Content content;
    content["v"] = std::to_string(version);
    content["m"] = text;
    content["u"] = username;
    content["p"] = profileImage;
    content["r"] = std::to_string(int(role));
    return engine::JsonText(engine::ToJson(content));
}

static void ReadWords(const engine::Json& json, ChatMessage& message) {
    const auto content = engine::FromJson<Content>(json);
    const auto text = [&](const char* key) {
        const std::string* found = content.Find(key);
        return found ? *found : std::string();
    };
    // A missing version keeps the default in silence. One that is there but is no number keeps it
    // too, and is logged.
    const std::string version = text("v");
    if (const auto number = engine::ParseNumber<int>(version))
        message.version = *number;
    else if (!version.empty())
        VGDenUtils::LogWarning("Unknown chat message version: " + version);
    message.text = text("m");
    message.username = text("u");
    message.profileImage = text("p");
    // ToContent writes the role as a number, but names are understood as well. What is neither
    // becomes Undefined, so the message still shows.
    const std::string role = text("r");
    using Rights = VGNakamaGroupApi::Member::Rights;
    if (const auto number = engine::ParseNumber<int>(role))
        message.role = Rights(*number);
    else
        message.role = engine::EnumParse<Rights>(role).value_or(Rights::Undefined);
}

std::optional<ChatMessage> ChatMessage::FromContent(const SocialChannelMessage& received) {
    ChatMessage message;
    message.id = received.id;
    message.number = received.number;
    message.senderId = received.sender_id;
    message.type = received.code;
    // A time that can't be parsed leaves createTime empty and doesn't cost the message.
    if (const auto time = engine::DateTime::Parse(received.create_time)) message.createTime = time->ToUtc();
    try {
        const engine::Json content = engine::ParseJson(received.content);
        // Join and leave notices carry the same keys as written messages, so they share ReadWords.
        // The score kinds fill only score, and their text stays empty.
        switch (received.code) {
        case Message:
        case NotificationJoin:
        case NotificationLeave:
            ReadWords(content, message);
            return message;
        case int(CompetitionScore):
        case int(CompetitionJoin):
        case int(CompetitionScore_DenChest):
            message.score = engine::FromJson<VGNakamaCompetitionApi::ScoreNotificationMetadata>(content);
            return message;
        default:
            VGDenUtils::LogWarning("Received a chat message of unknown kind " +
                                   std::to_string(received.code));
            return std::nullopt;
        }
    } catch (const std::exception& error) {
        VGDenUtils::LogError("ChatMessage", std::string("A chat message can't be read: ") + error.what());
        return std::nullopt;
    }
}

} // namespace game
