#pragma once

#include "engine/base/Enum.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

ENUM(SettingsPage, int, General, Playing, More)

struct SettingInfo {
    std::string name, text, icon; // of its row, a term, a sprite
    SettingsPage page = SettingsPage::More;
    int order = 1;
    std::string event = {};             // the button of its UI event; none: nothing is sent
    std::string details = {};           // a small second line
    std::function<bool()> isShown = {}; // none: always

    // A switch,
    std::function<bool()> isOn = {};
    std::function<void(bool)> set = {};
    // or something to press: it leads on, or does it at once and then shows a tick.
    std::function<void()> pressed = {};
    bool actsAtOnce = false;
};

// A row of the settings. A feature registers its own at the top of a source:
//
//   static const Setting s_childLockSetting({.name = "ChildMode", .text = "Settings/ChildMode", .icon =
//   "icon_lock",
//                                            .order = 50, .pressed = OpenChildLock});
class Setting {
public:
    explicit Setting(SettingInfo info);

    static std::vector<const SettingInfo*> AllOn(SettingsPage page); // in order
};

} // namespace game
