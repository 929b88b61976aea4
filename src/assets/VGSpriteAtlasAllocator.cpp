#include "assets/VGSpriteAtlasAllocator.h"

#include "assets/IAssetBundleService.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Routine.h"
#include "framework/services/VGServices.h"

#include <algorithm>
#include <set>

namespace game {

void VGSpriteAtlasAllocator::Initialise() {
    engine::SpriteLibrary::SetLateSource(&OnAtlasRequested);
}

static std::set<std::string> s_coming; // bundles
static void Fetch(const std::string& bundle, const std::string& drawing, float secondsToNextTry = 30);

// Who has no network now may have it soon, and would see nothing there until the next start. What never comes
// is asked for ever more rarely.
static engine::Routine FetchLater(std::string bundle, std::string drawing, float seconds) {
    co_await engine::RealSeconds{seconds};
    Fetch(bundle, drawing, std::min(2 * seconds, 1800.f));
}

// All drawings of a bundle show as soon as it is there.
static void Fetch(const std::string& bundle, const std::string& drawing, float secondsToNextTry) {
    VGServices::GetAssetBundleService()->LoadAssetBundleAsync(
        bundle, [bundle, drawing, secondsToNextTry](const std::optional<std::string>& error) {
            if (error) {
                engine::Log::Error("Could not load atlas from asset bundle service " + drawing);
                engine::Routines::StartPersistent(FetchLater(bundle, drawing, secondsToNextTry));
                return;
            }
            s_coming.erase(bundle);
            engine::Log::Info("Loaded from assetbundles " + drawing);
            engine::SpriteLibrary::Find(drawing); // reads what came
        });
}

bool VGSpriteAtlasAllocator::OnAtlasRequested(const std::string& drawing) {
    const IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    const auto bundle = bundles ? bundles->GetBundleForAsset(drawing) : std::nullopt;
    if (!bundle) return false;
    if (s_coming.insert(*bundle).second) Fetch(*bundle, drawing);
    return true;
}

} // namespace game
