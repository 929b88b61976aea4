/*
 * Holds one socket to the chat of the player's den and passes what arrives on it to the chat's
 * events. Callers that want a connection at the same time await one shared attempt, and a counter
 * of attempts shows when a late answer no longer counts. Messages from the socket and from loaded
 * history go through the same filter and raise the same highest number, which is handed over when
 * the next line is opened. KeepAlive checks the line from time to time and reconnects with growing
 * pauses.
 */
#include "features/social/dens/VGDensChat.h"

#include "engine/base/Time.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/moderation/KestrinReportManager.h"

#include <algorithm>

namespace game {

using engine::Task;
using enum RpcResponseCode;
using enum VGNakamaCompetitionApi::NotificationCode;

namespace {

std::shared_ptr<SocialSocket> s_line;
std::string s_chatDen;        // whose line it is, or was
std::int64_t s_lastHeard = 0; // number of the newest message, so that a new line begins after it
std::optional<engine::Promise<RpcResponseCode>> s_connecting;
int s_attempt = 0; // one that was given up mustn't take the place of a newer one

} // namespace

bool VGDensChat::IsConnectedToChatServer() {
    return s_line && s_line->IsConnected();
}
bool VGDensChat::IsConnectingToChatServer() {
    // The promise stays in place after it has settled, so its presence alone doesn't mean that an
    // attempt is running.
    return s_connecting && !s_connecting->IsSettled();
}

// --- What comes ---

// What tells of an event's points says nothing once that event is over.
static bool IsNews(const ChatMessage& message) {
    const bool tellsOfPoints = message.type == int(CompetitionScore) || message.type == int(CompetitionJoin);
    return !tellsOfPoints || VGDensChat::IsOfLiveEvent(message);
}

static void HearMessage(const SocialChannelMessage& received) {
    // Counted even if the message is dropped below. With max the number can't fall back when an
    // older message comes late.
    s_lastHeard = std::max(s_lastHeard, received.number);
    const std::optional<ChatMessage> message = ChatMessage::FromContent(received);
    if (message && IsNews(*message)) VGDensChat::Event_ReceivedMessage(*message);
}

static void HearNotification(const SocialNotification& notification) {
    // Copied before the event: a listener may connect to another den, which would change
    // s_chatDen, and the kick concerns the den in which it was heard.
    const std::string den = s_chatDen;
    VGDensChat::Event_ReceivedNotification(notification);
    if (notification.code == ChatMessage::NotificationKicked) VGNakamaGroupService::OnRemovedFromGroup(den);
}

// --- The line ---

static Task<RpcResponseCode> Connect(std::string den, int attempt) {
    const auto opened =
        co_await VGNakamaGroupApi::ConnectToChatAsync(VGNakamaGroupService::Session(), den, s_lastHeard);
    if (attempt != s_attempt) { // the player has left the den meanwhile
        // This socket never becomes s_line, so DisconnectFromChat couldn't close it later.
        if (opened.Data) opened.Data->Close();
        co_return UnknownError;
    }
    if (opened.ResponseCode != Success || !opened.Data) {
        VGDenUtils::LogWarning("The chat can't be reached: " + engine::EnumName(opened.ResponseCode));
        // Success without a socket is no connection; callers get UnknownError instead.
        co_return opened.ResponseCode == Success ? UnknownError : opened.ResponseCode;
    }
    s_line = opened.Data;
    s_line->ReceivedChannelMessage += &HearMessage;
    s_line->ReceivedNotification += &HearNotification;
    co_return Success;
}

Task<RpcResponseCode> VGDensChat::ConnectToChat() {
    if (IsConnectedToChatServer()) co_return Success;
    const auto* den = VGNakamaGroupService::MyGroup();
    if (!den) co_return DenNotFound;
    if (!IsConnectingToChatServer()) {
        // Closes a dead socket that is still held. It must come before Connect, which is given the
        // attempt number that this raises.
        DisconnectFromChat();
        // The exchange gives the den of the previous line. After a lost line to the same den the
        // number goes on from where it was; in another den it begins at 0.
        if (std::exchange(s_chatDen, den->Id) != den->Id) s_lastHeard = 0;
        s_connecting = Connect(s_chatDen, s_attempt);
    }
    // A copy, since DisconnectFromChat may reset s_connecting during the wait.
    const engine::Promise<RpcResponseCode> connecting = *s_connecting;
    const RpcResponseCode code = co_await connecting;
    // The newest page is loaded before the caller gets his answer, but a failure to load it
    // doesn't change the code.
    if (code == Success) co_await LoadChatHistoryAsync();
    co_return code;
}

void VGDensChat::DisconnectFromChat() {
    // Makes an attempt under way out of date: Connect finds another number when its answer comes.
    ++s_attempt;
    s_connecting.reset();
    // s_line is emptied before Close, so whatever Close sets off finds no line any more.
    if (const auto line = std::exchange(s_line, nullptr)) line->Close();
}

// --- Coming back ---

static int s_chatFailures = 0;
static double s_nextChatCheck = 0;

bool VGDensChat::SeemsGone() {
    constexpr int k_patience = 5;
    // Attempts are counted as they start. At 6, five haven't led to a line that lasted until the
    // next check, and the sixth has begun.
    return s_chatFailures > k_patience;
}
void VGDensChat::TryAgain() {
    s_chatFailures = 0;
    s_nextChatCheck = 0;
}

void VGDensChat::KeepAlive() {
    constexpr double k_untilNextCheck = 3.14;
    if (engine::Time::RealNow() < s_nextChatCheck || IsConnectingToChatServer()) return;
    // Set before the checks below, so that a player without a den, or a muted one, isn't checked
    // each frame either.
    s_nextChatCheck = engine::Time::RealNow() + k_untilNextCheck;
    if (!VGNakamaGroupService::MyGroup() || KestrinReportManager::IsMuted() ||
        KestrinReportManager::IsBanned())
        return;
    if (IsConnectedToChatServer()) {
        s_chatFailures = 0;
        return;
    }
    constexpr double k_longestWait = 60;
    ++s_chatFailures;
    // Replaces the short wait set above by 2 + n * n seconds, at most 60: 3 after the first
    // failure, 6 after the second, 11 after the third, 51 after the seventh and 60 from the eighth
    // on.
    s_nextChatCheck =
        engine::Time::RealNow() + std::min(2. + double(s_chatFailures) * s_chatFailures, k_longestWait);
    ConnectToChat().Forget();
}

// --- Reading and writing ---

Task<std::optional<ChatMessageHistory>> VGDensChat::LoadChatHistoryAsync(std::string cursor) {
    if (!IsConnectedToChatServer()) co_return std::nullopt;
    constexpr int k_perPage = 20;
    const std::string den = s_chatDen;
    const auto page = co_await VGNakamaGroupApi::ListChannelMessagesAsync(VGNakamaGroupService::Session(),
                                                                          den, k_perPage, cursor);
    // The player may have changed dens during the wait; a page of the old den is then dropped.
    if (page.ResponseCode != Success || !VGNakamaGroupService::IsMyGroup(den)) co_return std::nullopt;
    ChatMessageHistory history;
    history.Cursor = page.Data.next_cursor;
    for (const SocialChannelMessage& received : page.Data.messages) {
        s_lastHeard = std::max(s_lastHeard, received.number);
        const std::optional<ChatMessage> message = ChatMessage::FromContent(received);
        if (message && IsNews(*message)) history.Messages.push_back(*message);
    }
    Event_ChatHistoryLoaded(cursor, history);
    co_return history;
}

Task<RpcResponseCode> VGDensChat::SendMessageAsync(ChatMessage message) {
    if (!IsConnectedToChatServer()) co_return NetworkNotReachable;
    const std::string content = message.ToContent();
    const auto stored = co_await VGNakamaGroupApi::SendChannelMessageAsync(VGNakamaGroupService::Session(),
                                                                           s_chatDen, content);
    co_return stored.ResponseCode;
}

} // namespace game
