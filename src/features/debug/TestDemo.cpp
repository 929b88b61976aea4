/*
 * Restarts the ad engine that it is handed: the running session is ended and the kept settings are
 * put back before the SDK is initialised, so that the new session begins with them.
 */
#include "features/debug/TestDemo.h"

#include "engine/base/Log.h"
#include "features/ads/service/ARVOManager.h"
#include "features/ads/service/AdsContext.h"
#include "features/debug/AdSettings.h"
#include "framework/services/Context.h"
#include "platform/ads/AdSdk.h"

namespace game {

static int ClientOfDemo() {
    constexpr int k_phone = 3, k_tablet = 13;
    return IsTabletScreen(7) ? k_tablet : k_phone;
}

void TestDemo::Start(ARVOManager& engine) {
    // Whatever std::exception a step throws ends in the log, so the panel whose constructor calls
    // this still opens.
    try {
        engine.EndSession();
        AdSettings::Restore(engine);
        engine.GameVersion = ARVOManager::ClientVersion;
        engine.InitializeSDK(
            ClientOfDemo(),
            Context::GetInstance().GetData(AdsContext::Name, AdsContext::KeyARVOAppId).As<std::string>(),
            platform::AdSdk::Instance().Call("UserContext"));
    } catch (const std::exception& error) { // the panel shows what else there is
        engine::Log::Error(std::string("The ads' demo didn't start: ") + error.what());
    }
}

} // namespace game
