#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Component.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

ENUM(DensPanelType, int, Undefined = 0, Search, Create, Members, Chat, EmblemEditor, Events, Chest)

// A page of the drawer. The drawer makes it from its template when it is first opened, and keeps it.
class DensViewPanel : public engine::Component {
    COMPONENT(DensViewPanel, engine::Component)
public:
    virtual void Open() {}           // the drawer turns to it, opens on it, or its tab was pressed again
    virtual void RefreshGroup() {}   // the den's profile has changed
    virtual void RefreshMembers() {} // its members came anew
    virtual void LeaveGroup() {}     // the player is in another den than before, or in none
};

struct DensPageInfo {
    DensPanelType type = DensPanelType::Undefined;
    std::string look;           // its template, on a DensViewPanel; it fills the page
    std::string text, icon;     // of the tab
    std::string textInDen = {}; // where it reads otherwise for members
    int order = 1;              // of the tab, from the top
    // Without it the tab is only there while the page is open.
    std::function<bool()> hasTab = {};
    std::function<std::string()> count = {}; // below the tab's text: "12/30"
};

// Whoever has a page for the drawer registers it at the top of its source:
//
//   static const DensPage s_chestPage({.type = DensPanelType::Chest, .look = "Dens-Panel-DenChest",
//                                      .text = "Dens/Tab_Chest", .icon = "icon_chest", .order = 1,
//                                      .hasTab = DensPage::IsInDen});
class DensPage {
public:
    explicit DensPage(DensPageInfo info);
    static const std::vector<DensPageInfo>& All(); // by order
    static const DensPageInfo* Find(DensPanelType type);

    static bool IsInDen(); // for tabs that only members see
    static bool IsInNone();
};

} // namespace game
