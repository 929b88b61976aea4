#pragma once

#include <string>

// Marks in the log for those who measure the game from outside.
namespace game::VGPerformance {

void StartSession(); // of measuring; a marker that runs goes on
void EndSession();
void MarkStart(const std::string& marker); // ends the one before
std::string MarkStop();                    // gives its name; "", and a warning, without one
void MarkLaunchComplete();                 // once: the first place can be played

void Log(const std::string& message); // with the seconds since the start
void LogWarning(const std::string& message);
void LogError(const std::string& message);

} // namespace game::VGPerformance
