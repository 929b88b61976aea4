/*
 * Keeps the number of den messages that the player hasn't seen and puts it, with the waiting
 * chest, on the drawer's tabs. The newest history page sets the number, live messages raise it,
 * and opening the chat or leaving the den clears it. What was seen last is saved as a message id,
 * so the number can be worked out again after a restart.
 */
#include "features/social/dens/DensNotificationPip.h"

#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestState.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <algorithm>

namespace game {

// The id of the newest one that the player has seen.
static constexpr const char* k_seenMessage = "cosoCursor";
static int s_newMessages = 0;
static std::string s_newestMessage; // of those that count

int DensNotificationPip::Count() {
    const bool hasDen = VGNakamaGroupService::MyGroup(); // another game may have taken this one's place
    return hasDen ? s_newMessages : 0;
}

static void ShowDenBadges() {
    DensUI::SetBadge(DensPanelType::Chat, s_newMessages);
    DensUI::SetBadge(DensPanelType::Chest, VGDenUtils::DoesUserHaveClaimableDenChest() ? 1 : 0);
}
static void MarkSeen(const std::string& messageId) {
    VGServices::GetDB()->SetString(k_seenMessage, messageId, true);
}
static bool IsReadingChat() {
    return DensUI::IsPanelOpen() && DensUI::CurrentPanel() == DensPanelType::Chat;
}
// Both the live messages and the history pass through this filter, so the two ways of counting
// agree.
static bool Counts(const ChatMessage& message) { // points that are won all the time don't
    using enum VGNakamaCompetitionApi::NotificationCode;
    return message.type != int(CompetitionScore) && message.type != int(CompetitionScore_DenChest);
}

void DensNotificationPip::OnChatOpened() {
    s_newMessages = 0;
    // With no counted message known, the saved mark stays as it is.
    if (!s_newestMessage.empty()) MarkSeen(s_newestMessage);
    ShowDenBadges();
}

static void OnChatMessage(const ChatMessage& message) {
    if (!Counts(message)) return;
    // Kept also when the chat is closed, because OnChatOpened marks this id as seen later.
    s_newestMessage = message.id;
    if (IsReadingChat())
        MarkSeen(message.id);
    else
        ++s_newMessages;
    ShowDenBadges();
}

// The newest page says how many came while the player was away. Older pages say nothing.
static void OnChatHistory(const std::string& cursor, const ChatMessageHistory& history) {
    if (!cursor.empty()) return;
    std::vector<std::string> ids; // newest first
    for (const ChatMessage& message : history.Messages)
        if (Counts(message)) ids.push_back(message.id);
    s_newestMessage = ids.empty() ? "" : ids.front();
    const auto seen = std::ranges::find(ids, VGServices::GetDB()->GetString(k_seenMessage));
    const bool isSeen = IsReadingChat() || seen == ids.end();
    // The position in the list is the number of newer messages: with ids c, b, a and b saved, it
    // is 1. If the saved id isn't on this page, nothing counts as new and the newest becomes the
    // mark.
    s_newMessages = isSeen ? 0 : int(seen - ids.begin());
    if (isSeen && !ids.empty()) MarkSeen(ids.front());
    ShowDenBadges();
}
static void OnChatLeft(RpcResponseCode code, const std::string&) {
    if (code != RpcResponseCode::Success) return;
    s_newMessages = 0;
    s_newestMessage.clear();
    MarkSeen("");
    ShowDenBadges();
}
static const bool s_denBadges = [] {
    VGDensChat::Event_ReceivedMessage += OnChatMessage;
    VGDensChat::Event_ChatHistoryLoaded += OnChatHistory;
    VGNakamaGroupService::Event_LeftGroup += OnChatLeft;
    SystemEventManager::Instance().Subscribe(SystemEventType::ClaimableDenChestChanged,
                                             [](const SystemEvent&) { ShowDenBadges(); });
    return true;
}();

} // namespace game
