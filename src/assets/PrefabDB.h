#pragma once

#include "engine/draw/Sprite.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

// Finds object templates, and pictures of them, by name.
class PrefabDB {
public:
    // A picture of the template for the interface; null when there is no such template. While its drawings
    // are on their way it is empty, and shows them as soon as they are there.
    static engine::SpritePtr GetSpriteFromPrefab(const std::string& prefabName);
    // The callback gets the picture, on a later frame if it has to be loaded. Of a dragon it gets the
    // silhouette until then, so it is called twice.
    static void GetSpriteFromPrefabAsync(const std::string& prefabName,
                                         const std::function<void(const engine::SpritePtr&)>& callback);

    // Bundles that are loaded before the first table is read, and ship with the game.
    static const std::vector<std::string> CoreAssetBundleNames;
};

} // namespace game
