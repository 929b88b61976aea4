/*
 * Declares what one chat entry holds and the two rows that can draw it, one for written words and
 * one for notices. The rows read their entry anew at each Render, so whatever must outlast a row,
 * such as whether the entrance has been played, belongs in the data.
 */
#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/dens/ChatMessage.h"
#include "ui/lists/VGScrollViewElement.h"

namespace game {

class Portrait;

struct DensChatData : VGScrollViewElementData {
    explicit DensChatData(ChatMessage message, bool isNew) : message(std::move(message)), isNew(isNew) {}
    ChatMessage message;
    // Mutable because the rows see their data as const and still have to mark the entrance as
    // played.
    mutable bool isNew; // it comes in, once
    bool IsWords() const { return message.type == ChatMessage::Message; }
    bool IsMine() const;
    bool Equals(const VGScrollViewElementData& other) const override;
};

// What somebody wrote. A long press offers to report it.
class DensChatMessageItem : public VGScrollViewElement {
    COMPONENT(DensChatMessageItem, VGScrollViewElement)
public:
    engine::Ref<engine::Object> FrameMember, FrameLeader;
    engine::Ref<Portrait> Face;
    engine::Ref<engine::Label> PlayerName, Time, Words;
    engine::Ref<engine::Button> Report;
    FIELDS(DensChatMessageItem, FrameMember, FrameLeader, Face, PlayerName, Time, Words, Report)

    void OnReport();
    void OnFace();
    METHODS(DensChatMessageItem, OnReport, OnFace)

    void SetUpOnCreate() override;
    void Render() override;
    void Tick() override;

private:
    void OfferReportOf(const std::string& messageId); // "": of none
    void ShowTime();

    // Empty while the report button is hidden. Render compares it with the current message, so an
    // offer can't pass to another one.
    std::string m_offersReportOf;
    // In seconds of the real clock; once it is past, Tick writes the elapsed time anew.
    double m_nextTime = 0;
};

// Somebody came, left or scored.
class DensViewChatNotificationItem : public VGScrollViewElement {
    COMPONENT(DensViewChatNotificationItem, VGScrollViewElement)
public:
    engine::Ref<engine::Object> GreenBar, RedBar;
    engine::Ref<engine::Label> Words;
    FIELDS(DensViewChatNotificationItem, GreenBar, RedBar, Words)

    void Render() override;
};

} // namespace game
