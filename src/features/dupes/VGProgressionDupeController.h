#pragma once

namespace game {

class DrawnObject;

// Some merges bring a second object of the same kind, for sale in a glass case.
class VGProgressionDupeController {
public:
    static bool AreDupesAllowed(); // where the player is
    // After the object has come from a merge.
    static void TryCreateCase(const DrawnObject& created);
};

} // namespace game
