#pragma once

#include "engine/object/Ref.h"
#include "features/social/api/VGUserModel.h"
#include "ui/lists/VGScrollViewElement.h"

#include <functional>

namespace engine {
class Label;
class StateSwitch;
} // namespace engine

namespace game {

class Component_NGUI_FriendScrollItem;
class PlayerRow;

// Who stands in a row, and hence what can be done for him.
ENUM(FriendRowLook, int, Me, Friend, Found, Guide, Stranger, Gift, Request, Blocked, Unblocked)
// The row's buttons, by their names.
ENUM(FriendDeed, int, EditProfile, Visit, SendGift, Add, TakeGift, DeclineGift, Accept, Decline, Block,
     Unblock, Report)

struct FriendRowData : VGScrollViewElementData {
    using Act = std::function<void(FriendDeed deed, Component_NGUI_FriendScrollItem& row)>;

    FriendRowData(FriendRowLook look, VGUserModel::Ref user, Act act,
                  std::shared_ptr<VGBaseRequestModel> request = {})
        : look(look), user(std::move(user)), request(std::move(request)), act(std::move(act)) {}
    bool Equals(const VGScrollViewElementData& other) const override;

    FriendRowLook look;
    VGUserModel::Ref user;
    std::shared_ptr<VGBaseRequestModel> request; // of an inbox
    bool isAsked = false;                        // for friendship
    float comesAfter = -1;                       // seconds, when the list opens; then it stands there
    Act act;
};

// A player in one of the friend hub's lists.
class Component_NGUI_FriendScrollItem : public VGScrollViewElement {
    COMPONENT(Component_NGUI_FriendScrollItem, VGScrollViewElement)
public:
    engine::Ref<PlayerRow> Row;
    engine::Ref<engine::StateSwitch> Deeds;             // by FriendRowLook
    engine::Ref<engine::StateSwitch> GiftLook, AddLook; // "Available", "Sent", "Disabled"
    engine::Ref<engine::Object> Dots;                   // reports and blocks
    engine::Ref<engine::Object> PlayerStats, You;
    engine::Ref<engine::Label> Message; // in place of the numbers
    FIELDS(Component_NGUI_FriendScrollItem, Row, Deeds, GiftLook, AddLook, Dots, PlayerStats, You, Message)

    void SetUpOnCreate() override;
    void Render() override;

    void ShowGiftSentFX();
    void SlideAway(std::function<void()> then);

private:
    void Do(FriendDeed deed);
};

} // namespace game
