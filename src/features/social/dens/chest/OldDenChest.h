#pragma once

namespace game {

struct SaveData_DenChest;

// What earlier versions kept of the den's chest in the device's key-value store. Who updates while an event
// runs goes on with it.
namespace OldDenChest {

void TakeOver(SaveData_DenChest& chest);
void Forget(); // once it is saved

} // namespace OldDenChest
} // namespace game
