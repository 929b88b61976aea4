#pragma once

#include <string>

namespace game {

// Facts about the running game, and what any feature may open.
class VGUtils {
public:
    // Negative, 0 or positive as the first is older, equal or newer. An empty text stands for the running
    // game. A missing part is less than 0: 1.2 is older than 1.2.0. Throws FormatError for anything but 2 to
    // 4 numbers.
    static int CompareAppVersions(const std::string& versionNumberA, const std::string& versionNumberB);
    static std::string GetPlatform() { return "android"; }
    static std::string GetOSVersion(); // the first dotted number of the system's description, if any
    static bool HasInternetConnection();
    static void OpenHalcyraStorePage();
};

} // namespace game
