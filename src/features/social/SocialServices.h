#pragma once

// Starts what signs the player in: Facebook, Apple, the social backend. The game's own backend starts with
// the first who needs it.
namespace game::SocialServices {

void Start();
void ForgetPlayer(); // nobody is signed in on this device any more

} // namespace game::SocialServices
