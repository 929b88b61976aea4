#include "ui/hud/HudButton.h"

#include "engine/draw/SpriteLibrary.h"

#include <algorithm>
#include <tuple>

namespace game {

engine::SpritePtr HudCaption::Plate(bool isLive) {
    return engine::SpriteLibrary::Get(isLive ? "timer_BG_green" : "LiveEventToolTip");
}

HudButton::HudButton(HudButtonInfo info) {
    All().push_back(std::move(info));
}

std::deque<HudButtonInfo>& HudButton::All() {
    static std::deque<HudButtonInfo> all;
    return all;
}

std::vector<UIPanelManager::State> HudButton::AnyLevel() {
    using enum UIPanelManager::State;
    return {InHomeCampLevel, InNormalLevel, InChallengeLevel, InEventLevel, InDragonHouseLevel};
}

std::vector<const HudButtonInfo*> HudButton::AllIn(UIPanelManager::State place) {
    std::vector<const HudButtonInfo*> found;
    for (const HudButtonInfo& info : All())
        if (std::ranges::find(info.places, place) != info.places.end()) found.push_back(&info);
    // The look last: the order in which sources register isn't fixed.
    std::ranges::sort(found, {}, [](const HudButtonInfo* info) {
        return std::tie(info->group, info->order, info->rank, info->look);
    });
    return found;
}

} // namespace game
