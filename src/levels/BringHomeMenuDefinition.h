#pragma once

#include "engine/object/Ref.h"
#include "ui/popups/ModalDialogDefinition.h"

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
    engine::Ref<DrawnObject> object; // from the board; else new ones are made
    bool isSelected = false;

    int Price() const; // gems
};

// Asks what the player takes home. It is paid for and saved together with the victory, not before.
class BringHomeMenuDefinition : public ModalDialogDefinition {
public:
    explicit BringHomeMenuDefinition(const LevelData& level); // draws the offers; there may be none

    std::vector<BringHomeOffer> Offers;

    int NumSelected() const;
    int PriceOfSelected() const;
    // Charges the player.
    std::vector<SaveData_DrawnObject> TakeSelected(const std::string& levelID);
};

} // namespace game
