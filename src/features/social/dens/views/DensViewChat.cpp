/*
 * Shows the den's chat as a scrolling list and sends what the player writes. Live messages and the
 * newest history page arrive through two events, are checked by id and wait in a queue, from which
 * Tick moves one per frame into the list. Older pages skip the queue and go in at the top, fetched
 * with a cursor once the player has scrolled there. Rows, queue, ids and cursor describe one line
 * of messages without holes, so they are emptied together.
 */
#include "features/social/dens/views/DensViewChat.h"

#include "data/time/Timer.h"
#include "data/time/VGDate.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/ScrollView.h"
#include "features/social/dens/DensNotificationPip.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/EmojiConverter.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/views/DensChatItems.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "features/social/moderation/ProfanityFilter.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

using engine::Task;
using Dens = VGNakamaGroupService;

REGISTER_COMPONENT(DensViewChat)

static const DensPage s_chatPage({.type = DensPanelType::Chat,
                                  .look = "Dens-Panel-Chat",
                                  .text = "Dens/Tab_Chat",
                                  .icon = "icon_chat",
                                  .order = 2,
                                  .hasTab = DensPage::IsInDen});

// --- Life ---

void DensViewChat::SetUpOnCreate() {
    DensViewPanel::SetUpOnCreate();
    Rows->Initialize(this);
    // The handlers go on before the first load below, since HearHistory is what takes in its page.
    // OnDestroyed has to take off the same two.
    VGDensChat::Event_ReceivedMessage += {this, &DensViewChat::HearMessage};
    VGDensChat::Event_ChatHistoryLoaded += {this, &DensViewChat::HearHistory};
    Message->ended += [this](const std::string&) {
        if (!Message->EndedByReturn()) return;
        OnSend();
        Message->Focus(); // to write on
    };
    Message->changed += [this](const std::string& text) {
        const bool hasEmoji = EmojiConverter::ContainsEmoji(text);
        UIUtils::SafeSetText(EmojiMirror,
                             hasEmoji ? EmojiConverter::ForDisplay(EmojiConverter::ReplaceEmojis(text)) : "");
        UIUtils::SafeSetAlpha(Message->label.Get(), hasEmoji ? 0 : 1);
    };
    SetSending(false);
    VGDensChat::LoadChatHistoryAsync().Forget(); // the line was there before this page
}

void DensViewChat::OnDestroyed() {
    VGDensChat::Event_ReceivedMessage -= {this, &DensViewChat::HearMessage};
    VGDensChat::Event_ChatHistoryLoaded -= {this, &DensViewChat::HearHistory};
}

void DensViewChat::Open() {
    m_nextState = 0;
    DensNotificationPip::OnChatOpened();
    VGDensChat::TryAgain();
    if (Rows->Data().empty()) VGDensChat::LoadChatHistoryAsync().Forget();
}

// ShowState goes first because it sets m_isMuted. FollowNewest stands before ShowNext so that it
// scrolls to a row added in the frame before. While muted, new messages stay in m_waiting.
void DensViewChat::Tick() {
    if (engine::Time::RealNow() >= m_nextState) ShowState();
    StandAtBottom();
    FollowNewest();
    if (m_isMuted) return;
    ShowNext();
    // Position y is 0 at the newest message and 1 at the oldest. The first row must be in view as
    // well, as 0.98 alone can be some rows away from it in a long list.
    const auto seen = Rows->GetVisibleElements();
    const bool isAtTop = !seen.empty() && seen.front()->Data() == Rows->Data().front() &&
                         Rows->normalizedPosition().y >= 0.98f;
    if (isAtTop && !m_olderCursor.empty() && !m_isLoadingOlder && engine::Time::RealNow() >= m_nextOlder)
        LoadMoreHistory().Forget();
}

// The newest message stands right above the field, also when there are only a few.
void DensViewChat::StandAtBottom() {
    constexpr float k_least = 12;
    const auto& scroll = *Rows->Get<engine::ScrollView>();
    // This is the list's own top padding, changed in place; the content height includes it. With a
    // view of 600, a padding of 12 and a content of 212 it becomes 12 + 600 - 212 = 400, and the
    // content just fills the view. Another 80 of rows leaves 320.
    float& room = Rows->Layout()->padding.top;
    room = std::max(k_least, room + scroll.ViewArea().height - scroll.ContentArea().height);
}

// --- Messages ---

std::string DensViewChat::GetScrollViewElement(const VGScrollViewElementData& data) {
    const auto& row = static_cast<const DensChatData&>(data);
    return !row.IsWords() ? "Dens-ChatNotice" : row.IsMine() ? "Dens-ChatMine" : "Dens-ChatMessage";
}

// The ids must go with the rows, or the same messages couldn't be put in again. With the cursor
// empty, an older page still on its way no longer matches in HearHistory and is dropped.
void DensViewChat::ClearAllMessages() {
    m_waiting.clear();
    m_known.clear();
    m_olderCursor.clear();
    m_oldestOfLine = 0;
    Rows->Clear();
}

void DensViewChat::HearMessage(const ChatMessage& message) {
    using enum VGNakamaCompetitionApi::NotificationCode;
    if (message.type == int(CompetitionScore_DenChest)) return; // the chest's own page tells of them
    // With m_oldestOfLine at 120, number 119 is dropped and 120 goes on. This must come before the
    // id is noted, or PutOlder would take the message for known and leave it out.
    if (message.number > 0 && message.number < m_oldestOfLine) return;
    const bool isSeen = Owner()->IsActiveInScene();
    if (!m_known.insert(message.id).second) return;
    m_waiting.push_back({message, isSeen});
    if (!isSeen && int(m_waiting.size()) > MAX_MISSED_MESSAGES) ClearAllMessages(); // Open loads the newest
}

// An empty cursor means the newest page. Pages run from newest to oldest, and this one continues
// the line if everything from its first known message on is known: for 9 8 7 6 with 7 and 6 known,
// 9 and 8 are added. With just 9 and 6 known there is a hole, so the page replaces the line, as it
// does when nothing is known.
void DensViewChat::HearHistory(const std::string& cursor, const ChatMessageHistory& page) {
    if (!cursor.empty()) {
        if (cursor == m_olderCursor) PutOlder(page.Messages); // else all has begun anew meanwhile
        return;
    }
    const auto isKnown = [&](const ChatMessage& message) { return m_known.contains(message.id); };
    const auto known = std::ranges::find_if(page.Messages, isKnown);
    const bool goesOn = known != page.Messages.end() && std::all_of(known, page.Messages.end(), isKnown);
    if (goesOn)
        PutNewest(page.Messages);
    else
        BeginAnewWith(page);
}

void DensViewChat::PutNewest(const std::vector<ChatMessage>& page) {
    for (auto message = page.rbegin(); message != page.rend(); ++message)
        if (m_known.insert(message->id).second) m_waiting.push_back({*message});
}

// More was missed than one page holds. What came since the page was written goes on after it.
void DensViewChat::BeginAnewWith(const ChatMessageHistory& page) {
    if (page.Messages.empty()) return;
    std::vector<ChatMessage> newer;
    const auto keep = [&](const ChatMessage& message) {
        // Rows and then m_waiting run from old to new; inserting at the front turns them into the
        // order of a page, which PutNewest expects. With 40 as the page's newest, 41 and 42 become
        // 42, 41.
        if (message.number > page.Messages.front().number) newer.insert(newer.begin(), message);
    };
    for (const auto& row : Rows->Data()) keep(static_cast<const DensChatData&>(*row).message);
    for (const Waiting& waiting : m_waiting) keep(waiting.message);
    // This resets cursor and oldest number too, so the copies are made before it and both values
    // set after it.
    ClearAllMessages();
    m_olderCursor = page.Cursor;
    m_oldestOfLine = page.Messages.back().number;
    PutNewest(page.Messages);
    PutNewest(newer);
}

Task<> DensViewChat::LoadMoreHistory() {
    constexpr double k_secondsAfterFailure = 5;
    const engine::Ref<DensViewChat> self = this;
    // Tells after the wait whether the line is still the same. If it was cleared, or PutOlder
    // emptied the cursor at the limit, the next cursor isn't taken over.
    const std::string cursor = m_olderCursor;
    m_isLoadingOlder = true;
    const auto page = co_await VGDensChat::LoadChatHistoryAsync(cursor); // HearHistory gets it
    if (!self) co_return;
    if (page && cursor == m_olderCursor) m_olderCursor = page->Cursor;
    if (!page) m_nextOlder = engine::Time::RealNow() + k_secondsAfterFailure;
    m_isLoadingOlder = false;
}

void DensViewChat::PutOlder(const std::vector<ChatMessage>& page) {
    // Gathered oldest first and inserted in one go. Nothing is cut off here: 190 rows and 20 older
    // ones make 210, until ShowNext trims them with the next message.
    std::vector<VGScrollViewElementDataPtr> rows;
    for (auto message = page.rbegin(); message != page.rend(); ++message)
        if (m_known.insert(message->id).second)
            rows.push_back(std::make_shared<DensChatData>(*message, false));
    Rows->InsertAtStart(rows);
    if (int(Rows->Data().size()) >= MAX_HISTORY_MESSAGES) m_olderCursor.clear();
}

void DensViewChat::ShowNext() {
    if (m_waiting.empty()) return;
    const Waiting next = std::move(m_waiting.front());
    m_waiting.pop_front();
    if (next.message.type == ChatMessage::Message && next.message.text.empty())
        return VGDenUtils::LogError("DensViewChatEmptyMessage", "Tried to add a new empty chat message!");
    const auto row = std::make_shared<DensChatData>(next.message, next.isNew);
    // SeesNewest has to be asked before the new row moves the end of the list. The player's own
    // message is followed from wherever he was reading.
    m_follows |= row->IsMine() || SeesNewest();
    Rows->AddElement(row);
    // The 201st row pushes out the oldest. The cursor continues from before the removed row, so
    // loading on from it would leave a hole.
    if (const int tooMany = int(Rows->Data().size()) - MAX_HISTORY_MESSAGES; tooMany > 0) {
        Rows->RemoveFromStart(tooMany);
        m_olderCursor.clear();
    }
    UIUtils::SafeSetActive(Nobody, false);
}

static constexpr float k_anywhere = 2; // in what is laid out

// Who reads older ones stays there.
bool DensViewChat::SeesNewest() const {
    constexpr float k_nearly = 40;
    const auto& scroll = *Rows->Get<engine::ScrollView>();
    // How much lies below the view: content of 1400 in a view of 600 at y 0.04 gives 32, near
    // enough; 0.1 gives 80, which isn't.
    const float below =
        (scroll.ContentArea().height - scroll.ViewArea().height) * Rows->normalizedPosition().y;
    return Rows->Data().empty() || (Rows->IsAtEnd(k_anywhere) && below < k_nearly);
}

// A frame after a message came, for then it has its place.
void DensViewChat::FollowNewest() {
    if (!std::exchange(m_follows, false) || Rows->Data().empty()) return;
    if (Rows->IsAtEnd(k_anywhere))
        Rows->SetNormalizedPosition({0, 0});
    else
        Rows->GoToElement(Rows->Data().back());
}

// --- The line, and whether the player may write ---

void DensViewChat::ShowState() {
    m_nextState = engine::Time::RealNow() + 0.5;
    m_isMuted = KestrinReportManager::IsMuted();
    const bool isConnected = VGDensChat::IsConnectedToChatServer();
    // Once the page shows the connection as gone, a new attempt doesn't bring Connecting back
    // while SeemsGone holds.
    const bool isTrying = !m_seemsGone && VGDensChat::IsConnectingToChatServer();
    const bool seemsGone = !isConnected && !isTrying && VGDensChat::SeemsGone();
    UIUtils::SafeSetActive(Connecting, !isConnected && !seemsGone);
    UIUtils::SafeSetActive(Failed, seemsGone);
    if (!std::exchange(m_seemsGone, seemsGone) && seemsGone)
        DensUI::ShowErrorPopup("Script/NoNetwork_Header", "Dialogs/Friends_Connection_Error");
    UIUtils::SafeSetActive(Nobody, isConnected && Rows->Data().empty() && m_waiting.empty());
    UIUtils::SafeSetActive(Muted, m_isMuted);
    if (!m_isMuted) return;
    const StateData state = KestrinReportManager::GetUserState();
    const char* howLong = state.IsForGood() ? "Script/Permanently_Muted" : "Script/Warned_Muted_Description";
    UIUtils::SafeSetText(MuteReason, Localization::Translate(howLong) + "\n" +
                                         KestrinReportManager::GetReportReason(state));
    UIUtils::SafeSetActive(MuteTime.Get(), state.expireTimestamp.has_value());
    if (!state.expireTimestamp) return;
    const engine::DateTime now = VGDate::ServerUtcNow();
    const engine::TimeSpan left = engine::DateTime::FromUnixSeconds(*state.expireTimestamp) - now;
    UIUtils::SafeSetText(MuteTime, Timer::GetDisplayString(left, 2));
}

// --- Writing ---

void DensViewChat::SetSending(bool isSending) {
    m_isSending = isSending;
    UIUtils::SafeSetActive(Send.Get(), !isSending);
    UIUtils::SafeSetActive(Sending, isSending);
}

void DensViewChat::OnSend() {
    const std::string text(engine::Trim(Message->Text()));
    // Send is hidden while a message is on its way, but the return key still leads here, hence the
    // check of m_isSending.
    if (m_isSending || m_isMuted || text.empty()) return;
    if (int(engine::ToCodePoints(Message->Text()).size()) >= Message->characterLimit)
        ++VGDenAnalyticsHelper::LengthLimitHits;
    if (!VGDensChat::IsConnectedToChatServer()) {
        VGDensChat::TryAgain();
        return DensUI::ShowErrorPopup("Script/CloudSave_Upload_UploadFail_Header",
                                      "Script/Den_Error_Chat_NotConnected");
    }
    Submit(EmojiConverter::ReplaceEmojis(text)).Forget();
}

// What couldn't be sent stays in the field.
Task<> DensViewChat::Submit(std::string text) {
    const engine::Ref<DensViewChat> self = this;
    // The field as it stands, not the trimmed and converted text, because it is compared with the
    // field at the end.
    const std::string sent = Message->Text(), den = Dens::MyGroup() ? Dens::MyGroup()->Id : "";
    SetSending(true);
    const auto filtered = co_await ProfanityFilter::Filter(text);
    // If the den changed while the filter ran, me is null and nothing is sent; code stays
    // UnknownError, so the text is kept.
    const Dens::Member* me = Dens::IsMyGroup(den) ? Dens::MyMember() : nullptr; // no other den reads it
    RpcResponseCode code = RpcResponseCode::UnknownError;
    if (!filtered.Success)
        ++VGDenAnalyticsHelper::RejectedMessages;
    else if (!me)
        VGDenUtils::LogError("DensViewChatNoUser",
                             "Tried to send a message, but we aren't a registered user.");
    else {
        ++VGDenAnalyticsHelper::ApprovedMessages;
        VGDenAnalyticsHelper::ApprovedLength += int(engine::Utf16Length(filtered.FilteredText));
        VGDenAnalyticsHelper::TryDumpDenChatStats();
        ChatMessage message;
        message.text = filtered.FilteredText;
        message.username = me->User.display_name;
        message.profileImage = me->User.avatar_url;
        message.role = me->Role;
        code = co_await VGDensChat::SendMessageAsync(message);
    }
    if (!self) co_return;
    // If "hello" was sent and the field now reads "hello you", " you" stays. If the beginning was
    // altered, nothing is removed.
    if (const std::string now = Message->Text(); code == RpcResponseCode::Success && now.starts_with(sent))
        Message->SetText(now.substr(sent.size())); // he may write on meanwhile
    SetSending(false);
}

} // namespace game
