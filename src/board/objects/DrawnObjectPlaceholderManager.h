#pragma once

#include "engine/object/Ref.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
class MatchObjectDefinition;

// Some objects' art is still to be downloaded. Until it is there, others of the same size stand in for them.
class DrawnObjectPlaceholderManager {
public:
    static DrawnObjectPlaceholderManager& Instance();

    // For the kind that it represents, or for any of that size. Null when the table has none that fits.
    static MatchObjectDefinition* GetPlaceholderObjectDef(int width, int height,
                                                          const MatchObjectDefinition* represented);
    // Gives way to the real object once its art is there.
    DrawnObject* CreatePlaceholderObject(const std::string& prefabName, int width, int height,
                                         MatchObjectDefinition* represented);
    void Tick(); // once a frame

    static void ShowTemporaryObjectPopupFor(const DrawnObject& object); // tells why it looks so

private:
    void DownloadAssetBundleForPlaceholderObject(DrawnObject& placeholder);
    void RetryAssetBundleDownload(DrawnObject& placeholder);

    std::vector<engine::Ref<DrawnObject>> m_pendingRetryObjects;
    std::optional<double> m_nextRetryTime; // in real seconds since the start
};

} // namespace game
