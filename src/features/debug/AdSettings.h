#pragma once

namespace game {

class ARVOManager;

// What a developer chose for the ad engine. It counts from the next start on.
namespace AdSettings {

void Use(); // before the services start
void Keep(const ARVOManager& engine);

} // namespace AdSettings
} // namespace game
