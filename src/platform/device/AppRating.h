#pragma once

#include <string>

// Remembers whether the player may be asked for a rating in the store.
namespace platform::AppRating {

bool IsPromptDue(); // not answered for good, and not put off for now
bool IsPutOff();    // he will be asked again
void Rate(const std::string& storePage);
void RemindLater(); // in a few days
void Decline();

} // namespace platform::AppRating
