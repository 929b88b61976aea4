#pragma once

namespace game {

// Leads the player from the house to his camp, and from the camp back to the house.
namespace HouseIntros {

void OnEnteredCamp();
void OnEnteredHouse();
void OnMoodChanged(); // in the house: the first gift is there

} // namespace HouseIntros
} // namespace game
