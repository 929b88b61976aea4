#pragma once

#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/TabView.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

struct FriendHubDefinition : ModalDialogDefinition {
    FriendHubDefinition() : ModalDialogDefinition("FriendHub") { CloseWithExternalTap = false; }
    mutable int Tab = 0; // while another popup covers it
    mutable bool IsEditing = false, IsUpToDate = false;
};

class Component_NGUI_FriendsTab;

// All that friends do for each other: the friends, the inbox, and whom one might meet.
class Component_NGUI_FriendHub : public ModalView<FriendHubDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_FriendHub, NGUI_ModalDialog)
public:
    enum Tab { Friends, Inbox, Find };

    static void Open(); // who has no profile yet can look around, and visit the guide

    engine::Ref<engine::Object> OnlineMode, OfflineMode;
    engine::Ref<engine::TabView> Tabs;
    engine::Ref<engine::Badge> RequestCount;
    FIELDS(Component_NGUI_FriendHub, OnlineMode, OfflineMode, Tabs, RequestCount)

    void ShowTab(Tab tab) { Tabs->ShowPage(tab); }

    void OnCloseClicked();
    METHODS(Component_NGUI_FriendHub, OnCloseClicked)

    void Tick() override;

protected:
    void Fill(const FriendHubDefinition& definition) override;

private:
    void ShowOnline(bool isOnline);

    engine::Ref<Component_NGUI_FriendsTab> m_friendsTab;
};

} // namespace game
