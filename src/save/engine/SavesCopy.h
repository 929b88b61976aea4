#pragma once

#include "engine/base/DateTime.h"
#include "save/engine/VGSyncObject.h"

#include <optional>
#include <string>

// A copy of all saves as they were at the first good start of a day, for when they can't be opened any more.
namespace game::SavesCopy {

void MakeDaily(); // once all saves were read; a new player's are worth nothing yet

std::optional<engine::DateTime> Date();     // local; none when there is no copy that opens
VGSyncObject Read(const std::string& file); // as it was then; empty when it wasn't there, or can't be read
// Puts it in the place of the saves, which stay beside it. What is in memory is of no use then: start again.
void TakeBack();

// Then it isn't the saves' fault that they don't open.
bool AreSomebodyElses(); // the saves: this user of the machine may not write them
bool IsDiskFull();

} // namespace game::SavesCopy
