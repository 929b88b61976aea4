#pragma once

#include <functional>

namespace game {

class IAssetBundleService;
class IPersistencyService;
class ITimerService;

// The game's services by short names. Each is null until it has started.
class VGServices {
public:
    // Starts the framework's services, then the game's own. Calls when all run, which can take until the
    // player has answered the legal dialogs.
    static void Init(std::function<void()> whenReady);

    static IAssetBundleService* GetAssetBundleService();
    static IPersistencyService* GetDB();
    static ITimerService* GetTimerService();
};

} // namespace game
