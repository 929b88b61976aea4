/*
 * Draws the rows of the den's chat: what members wrote, and notices of who came, left or scored.
 * Render reads the row's DensChatData, looks people up among the den's members, sets the labels
 * and at last lets a new row grow in. A row of words also renews its elapsed time in Tick and
 * remembers for which message it offers a report; that offer ends with the report, or when the row
 * gets another message.
 */
#include "features/social/dens/views/DensChatItems.h"

#include "config/HalcyraAppConfig.h"
#include "data/time/TimeFormatUtils.h"
#include "data/time/VGDate.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/draw/text/RichText.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/EmojiConverter.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/LongPressButton.h"
#include "ui/widgets/Portrait.h"

namespace game {

using Dens = VGNakamaGroupService;
using ChatRole = Dens::Member::Rights;
using enum VGNakamaCompetitionApi::NotificationCode;

REGISTER_COMPONENT(DensChatMessageItem)
REGISTER_COMPONENT(DensViewChatNotificationItem)

bool DensChatData::IsMine() const {
    // An empty sender is ruled out first, or it would match an own id that is empty, too.
    return !message.senderId.empty() && message.senderId == VGDenUtils::GetMyUserId();
}
// The message id alone decides: neither a changed text nor isNew makes two rows differ. Data of
// another type gives a null cast and so isn't equal.
bool DensChatData::Equals(const VGScrollViewElementData& other) const {
    const auto* row = dynamic_cast<const DensChatData*>(&other);
    return row && row->message.id == message.id;
}

static void ComeIn(VGScrollViewElement& row, const DensChatData& data) {
    // The flag is cleared on the data, not on the row, so rendering the same message again, in
    // this row or another, doesn't repeat the entrance.
    if (!std::exchange(data.isNew, false)) return;
    row.Owner()->SetLocalScale(0.6f);
    engine::Tween::ScaleTo(row.Owner(), engine::Vec2{1, 1}, 0.2f).With(engine::Ease::OutBack);
}

// --- Words ---

void DensChatMessageItem::SetUpOnCreate() {
    VGScrollViewElement::SetUpOnCreate();
    // The first handler offers the report, the second takes the offer back. For the player's own
    // message, or with reporting switched off, the first passes an empty id, which hides the
    // button as well.
    if (auto* held = Owner()->GetInChildren<LongPressButton>(true))
        held->SetButtonHandlers(
            [this] {
                const auto* data = DataAs<DensChatData>();
                const bool canReport = HalcyraAppConfig::Settings.ReportingEnabled && data && !data->IsMine();
                OfferReportOf(canReport ? data->message.id : "");
            },
            [this] { OfferReportOf(""); });
}

void DensChatMessageItem::OfferReportOf(const std::string& messageId) {
    m_offersReportOf = messageId;
    UIUtils::SafeSetActive(Report.Get(), !messageId.empty());
}

// The message's own name and picture only count for those who have left, and its role never: whoever writes
// could claim any.
void DensChatMessageItem::Render() {
    const auto* data = DataAs<DensChatData>();
    if (!data) return;
    const ChatMessage& message = data->message;
    const Dens::Member* member = Dens::FindGroupMember(message.senderId);
    // Who isn't found among the members counts as a plain member, so an old message of somebody
    // who left carries no crown.
    const ChatRole role = member ? member->Role : ChatRole::Member;
    UIUtils::SafeSetText(PlayerName, member ? member->User.display_name : message.username);
    Face->Show(member ? member->User.avatar_url : message.profileImage);
    UIUtils::SafeSetActive(Face->Crown, role == ChatRole::SuperAdmin);
    UIUtils::SafeSetActive(FrameMember, role != ChatRole::SuperAdmin);
    UIUtils::SafeSetActive(FrameLeader, role == ChatRole::SuperAdmin);
    UIUtils::SafeSetText(Words, EmojiConverter::ForDisplay(message.text));
    if (m_offersReportOf != message.id) OfferReportOf(""); // not when only the members are known anew
    ShowTime();
    ComeIn(*this, *data);
}

void DensChatMessageItem::ShowTime() {
    constexpr double k_secondsBetween = 21;
    // The next renewal is set here, so one caused by Render also puts off the one in Tick.
    m_nextTime = engine::Time::RealNow() + k_secondsBetween;
    const auto& written = DataAs<DensChatData>()->message.createTime;
    UIUtils::SafeSetText(Time, written ? TimeFormatUtils::AsElapsed(VGDate::ServerUtcNow() - *written) : "");
}
void DensChatMessageItem::Tick() {
    // ShowTime reads the data unchecked, so a row without any must be stopped here.
    if (DataAs<DensChatData>() && engine::Time::RealNow() > m_nextTime) ShowTime();
}

void DensChatMessageItem::OnFace() {
    // Who has left the den has no member entry, and the tap does nothing.
    if (const Dens::Member* member = Dens::FindGroupMember(DataAs<DensChatData>()->message.senderId))
        DensUI::ShowMemberInfoPopup({*member}, 0);
}

void DensChatMessageItem::OnReport() {
    const ChatMessage message = DataAs<DensChatData>()->message;
    // The button goes before the outcome is known; to try again the player has to press long once
    // more.
    OfferReportOf("");
    // The report carries the name from the label, which is the one the player saw.
    if (KestrinReportManager::CanReport(ReportType::Message, message.id))
        KestrinReportManager::Report(ReportType::Message, message.id, PlayerName->Text());
    else
        DensUI::ShowErrorPopup("Script/Report_Already_Submitted", "Script/Message_Already_Reported_Desc");
}

// --- Events ---

static std::string NameOfScorer(const ChatMessage& message) {
    // A notice may come without a score, and its owner may be gone from the den; both give an
    // empty name.
    const Dens::Member* member = message.score ? Dens::FindGroupMember(message.score->OwnerId) : nullptr;
    return member ? member->User.display_name : "";
}

static std::string NoticeOf(const ChatMessage& message) {
    // The name is escaped before the tags go round it, so that a "<" in it shows as a character
    // and can't open a tag.
    const auto bold = [](const std::string& name) {
        return "<b>" + engine::RichText::Escape(name) + "</b> ";
    };
    const auto about = [](const char* term, const std::string& what) {
        return Localization::Translate(term, "", engine::RichText::Escape(what));
    };
    const std::string den = Dens::MyGroup() ? Dens::MyGroup()->Name : "";
    // The type is a plain number that holds the chat's own kinds as well as the server's
    // notification codes, hence the cast in the case below.
    switch (message.type) {
    case ChatMessage::NotificationJoin:
        return bold(message.username) + about("Script/Chat_Note_Join", den);
    case ChatMessage::NotificationLeave:
        return bold(message.username) + about("Script/Chat_Note_Left", den);
    case int(CompetitionJoin):
        return bold(NameOfScorer(message)) + about("Script/Chat_Note_Join", VGDensChat::NameOfEvent());
    // Any other type is told as a score, with 0 points if the message has none.
    default:
        return bold(NameOfScorer(message)) +
               Localization::Translate("Dens/Chat_Scored", message.score ? message.score->Score : 0);
    }
}

void DensViewChatNotificationItem::Render() {
    const auto* data = DataAs<DensChatData>();
    if (!data) return;
    // Leaving alone gets the red bar; joining and scoring share the green one.
    const bool isFarewell = data->message.type == ChatMessage::NotificationLeave;
    UIUtils::SafeSetActive(GreenBar, !isFarewell);
    UIUtils::SafeSetActive(RedBar, isFarewell);
    UIUtils::SafeSetText(Words, NoticeOf(data->message));
    ComeIn(*this, *data);
}

} // namespace game
