#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

// May this version of the game go on with a copy that a newer one has made? An experiment names the versions
// that understand each other.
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
