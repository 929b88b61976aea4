#pragma once

namespace game {

class DrawnObject;

// The player's dragons at home: one walks about in each open room.
namespace HouseDragons {

void Update();                           // each frame in the house
void ShowNews(const DrawnObject& thing); // who lives there comes to sniff at it

} // namespace HouseDragons
} // namespace game
