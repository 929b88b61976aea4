#pragma once

#include <string>

namespace game {

// Which versions of the game understand each other's saves.
struct VGCloudSaveVersionRule {
    std::string AllowedVersions; // "10.24.0, 10.25.0"; a damaged list allows nothing
    bool CanSync(const std::string& a, const std::string& b) const; // two different ones
};

// May this version of the game go on with a copy that a newer one has made? An experiment gives the rule.
class VGCloudSaveVersionChecker {
public:
    enum class Result { Error, Allowed, NotAllowed };
    static Result CanSync(const std::string& localVersion, const std::string& remoteVersion);
};

// The gems for having signed in, once on each device.
class VGCloudSaveBonus {
public:
    static constexpr int FirstTimeConnectGemBonus = 25;
    static bool CollectedFirstTimeGemBonus();
    static void SetCollectedFirstTimeGemBonus();
};

} // namespace game
