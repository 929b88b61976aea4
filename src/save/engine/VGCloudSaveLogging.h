#pragma once

#include <string>

namespace game {

struct SaveData_Cloud;

// Collects what happens to the saves while they are kept in the cloud too, and sends it as one analytics
// event.
class VGCloudSaveLogging {
public:
    static inline const SaveData_Cloud* CloudState = nullptr; // null until the cloud save has started

    static void AddBreadcrumb(const std::string& operation); // only while the player uses the cloud
    static void SetFileData(const std::string& file, int length, const std::string& timestamp);
    // Forced, it is sent even while the player doesn't use the cloud.
    static void SendEvent(const std::string& type, bool forced);
    static void Clear();
};

} // namespace game
