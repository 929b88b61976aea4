#pragma once

#include <string>

namespace game {

class DrawnObject;
class LootBundle;

// A box with things in it falls onto the board. On a full one it lies in a bubble, which is then the result.
DrawnObject* DropFilledGift(const std::string& box, LootBundle things);

} // namespace game
