#pragma once

namespace platform {
struct AppleCredential;
}

namespace game {

struct FacebookLoginEventArgs;

// Follows the player's signing in and out: who signs in gets a copy of his game in the cloud, or is asked
// which of two games goes on.
class VGCloudSaveSceneBehaviour {
public:
    static void Listen(); // to the sign-in services, once they are there
    static void OnFacebookLogin(const FacebookLoginEventArgs&);
    static void OnAppleLogin(const platform::AppleCredential&);

    static void Event_GenericConnection_Fail(); // says that nobody could be reached
    // Says that the game has a safe place now, and gives the gems for the first time.
    static void ShowCloudConnectedPopupAndAwardBonus();
};

} // namespace game
