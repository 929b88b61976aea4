#pragma once

#include "engine/object/Ref.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
class MatchObjectDefinition;
struct LevelData;
struct SaveData_DrawnObject;

// A thing that the player may take from a won level to the camp.
struct BringHomeOffer {
    const MatchObjectDefinition* kind = nullptr;
    bool isFree = false;
    int count = 1;
    engine::Ref<DrawnObject> object;  // from the board; else new ones are made
    std::vector<std::uint64_t> taken; // what waits in the camp since it was ticked
    bool isGift = false;              // of a VictoryGift
    bool isKept = false;              // it is the player's already
    bool hasFlown = false;            // and has gone to its place
    bool isWanted = false;            // by the ship that asks for something every day
    bool isForGoal = false;           // of the camp

    bool IsSelected() const { return isKept || !taken.empty(); }
    int Price() const; // gems
};

// Asks what the player takes home. Each tick is paid for and saved at once, so that it outlives the program.
class BringHomeMenuDefinition : public ModalDialogDefinition {
public:
    explicit BringHomeMenuDefinition(const LevelData& level); // draws the offers; there may be none

    std::vector<BringHomeOffer> Offers;
    std::function<void()> LockIn; // ends the level for good, in the step in which the first thing is taken

    int NumSelected() const;
    bool TryTake(BringHomeOffer& offer) const; // false: the player can't pay
    void GiveBack(BringHomeOffer& offer) const;

private:
    std::vector<SaveData_DrawnObject> Things(const BringHomeOffer& offer) const;

    std::string m_levelID;
};

} // namespace game
