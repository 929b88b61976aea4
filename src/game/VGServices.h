#pragma once

namespace game {

class IAssetBundleService;
class IPersistencyService;
class ITimerService;

// The game's services by short names. Each is null until it has started.
class VGServices {
public:
    static IAssetBundleService* GetAssetBundleService();
    static IPersistencyService* GetDB();
    static ITimerService* GetTimerService();
};

} // namespace game
