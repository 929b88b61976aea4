/*
 * Declares a page of the friend hub that adds a button and a label of its own to the list, note
 * and waiting rows it inherits from FriendTab, and turns request models and gifts into rows.
 */
#pragma once

#include "features/social/friends/hub/FriendTab.h"

namespace engine {
class Button;
}

namespace game {

// Gifts and requests for friendship.
class Component_NGUI_InboxTab : public FriendTab {
    COMPONENT(Component_NGUI_InboxTab, FriendTab)
public:
    engine::Ref<engine::Button> CollectAllButton;
    engine::Ref<engine::Label> GiftLeft;
    FIELDS_WITH_BASE(Component_NGUI_InboxTab, FriendTab, CollectAllButton, GiftLeft)

    void OnCollectAllClicked();
    METHODS(Component_NGUI_InboxTab, OnCollectAllClicked)

    void OnEnabled() override;
    void Tick() override;

private:
    void Refresh();
    void ShowMail(const std::vector<std::shared_ptr<VGBaseRequestModel>>& mail);
    void ShowHowMany();
    std::vector<Row> Gifts() const;
    // Hides FriendTab::Act, which has the same parameters but isn't virtual, so a call through a
    // FriendTab still reaches the base's version.
    void Act(FriendDeed deed, Component_NGUI_FriendScrollItem& row);
    void Take(std::vector<Row> gifts);
    void DeclineGift(const Row& data);
    void ReportGift(const Row& data);
    void Respond(Component_NGUI_FriendScrollItem& row, FriendDeed deed);
    void Settled(const VGScrollViewElementDataPtr& data);

    double m_nextUpdate = 0;
};

} // namespace game
