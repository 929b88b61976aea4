#pragma once

#include <functional>

namespace game {

class MatchObjectDefinition;
struct LevelData;

// What a feature gives for each victory, and keeps for the player: a chest that takes hours to open. It
// registers it at the top of a source:
//
//   static const VictoryGift s_chest({.draw = DrawChest, .announce = UsualChest, .hasRoom = HasRoom,
//                                     .keep = Keep, .tellOfPurchase = TellOfPurchase});
struct VictoryGiftInfo {
    std::function<const MatchObjectDefinition*(const LevelData&)> draw;     // for this victory; null: none
    std::function<const MatchObjectDefinition*(const LevelData&)> announce; // on the world map, before
    std::function<bool()> hasRoom;                                          // else it is offered for gems
    std::function<void(const MatchObjectDefinition&)> keep; // in the step in which the victory is stored
    std::function<void(const MatchObjectDefinition&)> tellOfPurchase; // the makers, when gems took it home
    std::function<bool()> callsForPlayer = {};                        // one of them can be begun or taken now
};

class VictoryGift {
public:
    explicit VictoryGift(VictoryGiftInfo info);
    static const VictoryGiftInfo* Get(); // null: nobody gives any
};

} // namespace game
