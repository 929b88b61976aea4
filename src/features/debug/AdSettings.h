#pragma once

namespace game {

class ARVOManager;

// What a developer chose for the ad engine. It counts from the next start on.
namespace AdSettings {

// For the panel, at once.
inline bool NamesSurface = true;
inline bool ShowsDialogs = true;     // for what became of rewards; else a line in the panel tells it
inline bool KeepsBannersSafe = true; // from notches

void Use(); // before the services start
void Restore(ARVOManager& engine);
void Keep(const ARVOManager& engine);

} // namespace AdSettings
} // namespace game
