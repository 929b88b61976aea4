#pragma once

#include "features/social/friends/hub/FriendTab.h"

namespace engine {
class InputField;
}

namespace game {

// Players whom one might like to meet, and the way to one whose tag is known.
class Component_NGUI_FindFriendsTab : public FriendTab {
    COMPONENT(Component_NGUI_FindFriendsTab, FriendTab)
public:
    engine::Ref<engine::InputField> FriendTagInput;
    engine::Ref<engine::Label> MyTagLabel, RefreshLabel; // when other faces come
    engine::Ref<engine::Object> SearchPanel;             // only where somebody can be found
    engine::Ref<engine::Object> ClearButton;
    FIELDS_WITH_BASE(Component_NGUI_FindFriendsTab, FriendTab, FriendTagInput, MyTagLabel, RefreshLabel,
                     SearchPanel, ClearButton)

    void OnSearchClicked();
    void OnClearClicked();
    METHODS(Component_NGUI_FindFriendsTab, OnSearchClicked, OnClearClicked)

    void SetUpOnCreate() override;
    void OnEnabled() override;
    void Tick() override;

private:
    void Refresh();
    void ShowSuggestions();
    void ShowRefreshTime();
    void ShowNobody();
    Row RowFor(const VGUserModel::Ref& user);
    void Act(FriendDeed deed, Component_NGUI_FriendScrollItem& row);
    void Add(Component_NGUI_FriendScrollItem& row);
    void RemoveAsked(const Row& data);

    std::vector<VGUserModel::Ref> m_potentialFriends;
    bool m_isSearching = false; // the list shows what was found
    double m_nextUpdate = 0;
};

} // namespace game
