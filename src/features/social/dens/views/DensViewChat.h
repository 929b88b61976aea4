#pragma once

#include "engine/object/Task.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/dens/DensViewPanel.h"
#include "features/social/dens/VGDensChat.h"
#include "ui/lists/VGScrollView.h"

#include <deque>
#include <unordered_set>

namespace game {

// The chat of the player's den, the newest message last. However many come at once, each frame shows one
// more.
class DensViewChat : public DensViewPanel, public IVGScrollViewDelegate {
    COMPONENT(DensViewChat, DensViewPanel)
public:
    static constexpr int MAX_MISSED_MESSAGES = 50;   // unseen; beyond them the page begins anew
    static constexpr int MAX_HISTORY_MESSAGES = 200; // at once

    engine::Ref<VGScrollView> Rows;
    engine::Ref<engine::InputField> Message;
    engine::Ref<engine::Label> EmojiMirror; // over the field: fonts don't draw them all
    engine::Ref<engine::Button> Send;
    engine::Ref<engine::Object> Sending, Connecting, Failed, Muted, Nobody;
    engine::Ref<engine::Label> MuteReason, MuteTime;
    FIELDS(DensViewChat, Rows, Message, EmojiMirror, Send, Sending, Connecting, Failed, Muted, Nobody,
           MuteReason, MuteTime)

    void OnSend();
    METHODS(DensViewChat, OnSend)

    void SetUpOnCreate() override;
    void OnDestroyed() override;
    void Open() override;
    void Tick() override;
    void RefreshMembers() override { Rows->Refresh(); }
    void LeaveGroup() override { ClearAllMessages(); }

    std::string GetScrollViewElement(const VGScrollViewElementData& data) override;

private:
    struct Waiting {
        ChatMessage message;
        bool isNew = false; // else it was written before
    };
    void HearMessage(const ChatMessage& message);
    void HearHistory(const std::string& cursor, const ChatMessageHistory& page);
    void PutNewest(const std::vector<ChatMessage>& page);
    void BeginAnewWith(const ChatMessageHistory& page);
    void PutOlder(const std::vector<ChatMessage>& page);
    engine::Task<> LoadMoreHistory();
    void ShowNext();
    bool SeesNewest() const;
    void FollowNewest();
    void ClearAllMessages();
    bool IsMuted();
    void ShowState();
    void StandAtBottom();
    engine::Task<> Submit(std::string text);
    void SetSending(bool isSending);

    std::deque<Waiting> m_waiting;
    std::unordered_set<std::string> m_known; // ids of all messages here
    std::string m_olderCursor;               // "": there is nothing older
    std::int64_t m_oldestOfLine = 0;         // number; what was written before comes with an older page
    double m_nextOlder = 0;                  // none is asked for before
    bool m_isLoadingOlder = false, m_isSending = false, m_isMuted = false, m_seemsGone = false;
    bool m_follows = false; // the newest message is to be seen
    double m_nextState = 0;
};

} // namespace game
