#pragma once

#include <string>

// Marks in the log for those who measure the game from outside.
namespace game::VGPerformance {

void MarkStart(const std::string& marker); // ends the one before
std::string MarkStop();                    // gives its name; "", and a warning, without one

} // namespace game::VGPerformance
