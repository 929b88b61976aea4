#pragma once

#include "engine/draw/Sprite.h"
#include "ui/UIPanelManager.h"

#include <deque>
#include <functional>
#include <string>
#include <vector>

namespace game {

// The fixed places around the board. Place leads out, Now has an end, Main is what the place is for.
ENUM(HudGroup, int, Place, Wallet, Now, Goals, People, Main, Info)

// On a button's corner, one of these.
struct HudBadge {
    int count = 0;        // what a tap can settle
    bool isRough = false; // from ten on the count reads "9+"
    bool isNew = false;   // "!": one thing without a number
    bool isReady = false; // a tick: finished, to be taken
    bool operator==(const HudBadge&) const = default;
};

// Across a button's lower edge: the time left, or a count. Green says that it runs and the player can take
// part.
struct HudCaption {
    std::string text;
    bool isLive = false;
    bool operator==(const HudCaption&) const = default;

    static engine::SpritePtr Plate(bool isLive);
};

struct HudButtonInfo {
    using enum UIPanelManager::State;

    std::string look; // its template
    HudGroup group = HudGroup::Main;
    // Within the group; those of the same order share a spot, where the first that applies shows.
    int order = 1;
    int rank = 0; // among those
    std::vector<UIPanelManager::State> places = {};

    // Asked when the place is entered, once a second, and by HudFrame::Refresh.
    std::function<bool()> applies = {}; // without it the button shows and hides itself
    std::function<HudBadge()> badge = {};
    std::function<HudCaption()> caption = {};
    std::function<double()> secondsLeft = {}; // of an offer: the one that ends first shows, then the next

    std::function<void()> clicked = {}; // for looks whose template names no method
    bool staysWhileDragging = false;
};

// A feature registers what it shows around the board at the top of a source of its own:
//
//   static const HudButton s_bookButton({.look = "hud/DragonBook", .group = HudGroup::Main, .order = 2,
//                                        .places = {HudButtonInfo::InHomeCampLevel},
//                                        .applies = [] { return Globals::DragonPower() >= 5; }});
class HudButton {
public:
    explicit HudButton(HudButtonInfo info);

    static std::vector<UIPanelManager::State> AnyLevel(); // the camp too

    // By group, order and rank.
    static std::vector<const HudButtonInfo*> AllIn(UIPanelManager::State place);

private:
    static std::deque<HudButtonInfo>& All();
};

} // namespace game
