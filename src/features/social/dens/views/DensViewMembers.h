/*
 * Declares the panel that lists the den's members, the data of one row and the widget that draws
 * it. The panel makes one DensMemberData for each member and gives it to Rows; the widget reads it
 * back when it renders or is tapped. The panel keeps no members itself, so each refresh asks the
 * service anew.
 */
#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/dens/DensViewPanel.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/views/DensViewHeader.h"
#include "ui/lists/VGScrollView.h"

namespace game {

// Both are used through Ref alone here, so declaring them is enough.
class EmptyNote;
class Portrait;

// Who is in the player's den, and what can be done with it.
class DensViewMembers : public DensViewPanel {
    COMPONENT(DensViewMembers, DensViewPanel)
public:
    engine::Ref<DensViewHeader> Header;
    engine::Ref<VGScrollView> Rows;
    engine::Ref<engine::Label> Order;
    engine::Ref<engine::Object> Menu;
    engine::Ref<engine::Button> Message, Leave;
    engine::Ref<EmptyNote> Alone;
    engine::Ref<engine::Object> ForOne; // what there is to do without others
    FIELDS(DensViewMembers, Header, Rows, Order, Menu, Message, Leave, Alone, ForOne)

    void OnOrder();
    void OnMenu();
    void OnSettings();
    void OnMessage();
    void OnSearch();
    void OnLeave();
    METHODS(DensViewMembers, OnOrder, OnMenu, OnSettings, OnMessage, OnSearch, OnLeave)

    void SetUpOnCreate() override;
    void Open() override;
    // New facts about the den touch the header alone. New members redraw the header as well, since
    // its totals are summed from them.
    void RefreshGroup() override { Header->ShowMyDen(); }
    void RefreshMembers() override { ShowMembers(); }
    // Cleared directly, because ShowMembers returns early when there are no members to show and
    // would leave the old rows standing.
    void LeaveGroup() override { Rows->Clear(); }

private:
    void ShowMembers();
    void ShowOrder();
    void ShowMenu(bool show);
};

struct DensMemberData : VGScrollViewElementData {
    // A copy, so a row stays whole when the service replaces its list.
    VGNakamaGroupApi::Member member;
    int rank = 0; // from 1
    // Goes by the player's id and leaves rank and figures out.
    bool Equals(const VGScrollViewElementData& other) const override;
};

class DensMemberItem : public VGScrollViewElement {
    COMPONENT(DensMemberItem, VGScrollViewElement)
public:
    engine::Ref<engine::Label> Rank, PlayerName, Power, Seen;
    engine::Ref<Portrait> Face;
    engine::Ref<engine::Object> Muted, You;
    FIELDS(DensMemberItem, Rank, PlayerName, Power, Seen, Face, Muted, You)

    void OnTap();
    METHODS(DensMemberItem, OnTap)

    void Render() override;
};

} // namespace game
