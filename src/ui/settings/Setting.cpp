/*
 * Collects the settings that features register as static objects, and hands out those of one page
 * in order.
 */
#include "ui/settings/Setting.h"

#include <algorithm>
#include <deque>
#include <tuple>

namespace game {

// Built on first use, since static Settings in other sources may register before this source's own
// statics exist. A deque, so that pointers from AllOn outlive later push_backs.
static std::deque<SettingInfo>& AllSettings() {
    static std::deque<SettingInfo> all;
    return all;
}

Setting::Setting(SettingInfo info) {
    AllSettings().push_back(std::move(info));
}

std::vector<const SettingInfo*> Setting::AllOn(SettingsPage page) {
    std::vector<const SettingInfo*> found;
    for (const SettingInfo& info : AllSettings())
        if (info.page == page) found.push_back(&info);
    std::ranges::sort(found, {}, [](const SettingInfo* info) { return std::tie(info->order, info->name); });
    return found;
}

} // namespace game
