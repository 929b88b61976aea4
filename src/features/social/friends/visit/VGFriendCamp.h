#pragma once

#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/board/SaveData_Level.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// A camp as its owner left it.
struct VGFriendCamp {
    SaveData_Level level;
    SaveData_OwnedMonsters monsters;

    // From what the server keeps. Nothing, and a report, when it can't be read: it comes from another player.
    static std::optional<VGFriendCamp> Unpack(const std::string& camp, const std::string& dragons);
    // The guide's, which comes with the game.
    static std::optional<VGFriendCamp> OfGuide();

    // Those who fly about while the player looks on: 20 at most. Of many a mixture, with the rarest first.
    std::vector<SaveData_DrawnObject> DragonsToShow() const;
};

} // namespace game
