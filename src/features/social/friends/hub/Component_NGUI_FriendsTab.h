#pragma once

#include "features/social/friends/hub/FriendTab.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

// The player, the guide and his friends, to whom he may send gifts. In edit mode those whom he has blocked.
class Component_NGUI_FriendsTab : public FriendTab {
    COMPONENT(Component_NGUI_FriendsTab, FriendTab)
public:
    engine::Ref<engine::Label> FriendCountLabel, GiftsLeftLabel;
    engine::Ref<TimeLeft> GiftsCooldown;
    engine::Ref<engine::Object> LowerPanel, EditPanel; // outside edit mode, and in it
    FIELDS_WITH_BASE(Component_NGUI_FriendsTab, FriendTab, FriendCountLabel, GiftsLeftLabel, GiftsCooldown,
                     LowerPanel, EditPanel)

    void Refresh();
    void Renew(); // from the server
    bool IsInEditMode() const { return m_inEditMode; }
    void SetEditMode(bool isOn);
    void OnEditClicked();
    void OnSaveClicked();
    METHODS(Component_NGUI_FriendsTab, OnEditClicked, OnSaveClicked)

    void OnEnabled() override;
    void Tick() override;

private:
    void ShowFriends();
    void Act(FriendDeed deed, Component_NGUI_FriendScrollItem& row);
    void SendGift(Component_NGUI_FriendScrollItem& row);
    void SetBlocked(const VGUserModel::Ref& user, bool isBlocked);
    void ShowGifts();

    std::vector<std::shared_ptr<VGUserModel>> m_friends; // as they are listed
    bool m_inEditMode = false, m_isSendingGift = false;
    double m_nextUpdate = 0, m_nextRenewal = 0;
};

} // namespace game
