#include "assets/VGSpriteAtlasAllocator.h"

#include "assets/IAssetBundleService.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteLibrary.h"
#include "framework/services/VGServices.h"

namespace game {

void VGSpriteAtlasAllocator::Initialise() {
    engine::SpriteLibrary::SetLateSource(&OnAtlasRequested);
}

bool VGSpriteAtlasAllocator::OnAtlasRequested(const std::string& drawing) {
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    const auto bundle = bundles ? bundles->GetBundleForAsset(drawing) : std::nullopt;
    if (!bundle) return false;
    bundles->LoadAssetBundleAsync(*bundle, [drawing](const std::optional<std::string>& error) {
        if (error) return engine::Log::Error("Could not load atlas from asset bundle service " + drawing);
        engine::Log::Info("Loaded from assetbundles " + drawing);
        engine::SpriteLibrary::Find(drawing); // reads what came
    });
    return true;
}

} // namespace game
