#pragma once

#include "framework/services/IService.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

// Downloads the art that doesn't ship with the game, in bundles.
class IAssetBundleService : public IService {
public:
    // The bundle in which the asset is delivered; none when it ships with the game.
    virtual std::optional<std::string> GetBundleForAsset(const std::string& assetName) const = 0;
    virtual bool IsAssetBundleLoaded(const std::string& bundleName) const = 0;
    // Calls once, possibly at once, with what went wrong or with nothing.
    using LoadedCallback = std::function<void(const std::optional<std::string>& error)>;
    virtual void LoadAssetBundleAsync(const std::string& bundleName, LoadedCallback loaded) = 0;
    // For each time that it was loaded. With the last one its assets go.
    virtual void ReleaseAssetBundle(const std::string& /*bundleName*/) {}
};

} // namespace game
