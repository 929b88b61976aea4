#pragma once

// Starts what signs the player in: Facebook, Apple, the social backend. The game's own backend starts with
// the first who needs it.
namespace game::SocialServices {

void Start();

} // namespace game::SocialServices
