#pragma once

#include "engine/base/Event.h"
#include "engine/object/Task.h"
#include "features/social/dens/ChatMessage.h"

namespace game {

// The line to the chat of the player's den. The group service opens it with the den; whoever finds it dead
// opens it again.
class VGDensChat {
public:
    static bool IsConnectedToChatServer();
    static bool IsConnectingToChatServer();
    // In place of a dead line; all who ask meanwhile share one.
    static engine::Task<RpcResponseCode> ConnectToChat();
    static void DisconnectFromChat();

    static void KeepAlive(); // each frame: a line that was lost comes back, after longer and longer waits
    static bool SeemsGone(); // after five tries in vain. It goes on trying, once a minute
    static void TryAgain();  // at once: the player wants it

    // A page of twenty; without a cursor the newest. None when there is no connection.
    static engine::Task<std::optional<ChatMessageHistory>> LoadChatHistoryAsync(std::string cursor = {});
    static engine::Task<RpcResponseCode> SendMessageAsync(ChatMessage message); // it comes back as any other

    // Answered by the live events, of which the chat tells.
    static inline bool (*IsOfLiveEvent)(const ChatMessage&) = [](const ChatMessage&) { return false; };
    static inline std::string (*NameOfEvent)() = [] { return std::string(); };

    // Of the player's den only. What tells of an event's points comes only while that event is live.
    static inline engine::Event<const ChatMessage&> Event_ReceivedMessage;
    static inline engine::Event<const SocialNotification&> Event_ReceivedNotification;
    // With the cursor that was asked for.
    static inline engine::Event<const std::string&, const ChatMessageHistory&> Event_ChatHistoryLoaded;
};

} // namespace game
