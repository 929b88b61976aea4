#pragma once

#include <memory>

namespace game {

class IAppleSignInService;
class IAssetBundleService;
class IFacebookService;
class IGameBackendService;
class IGameStatsService;
class IPersistencyService;
class ISocialModuleFriendService;
class ITimerService;
class VGNakamaSessionApi;

// The game's services by short names. Each is null until it has started.
class VGServices {
public:
    static IAssetBundleService* GetAssetBundleService();
    static IPersistencyService* GetDB();
    static IGameStatsService* GetGameStatsService();
    static ITimerService* GetTimerService();

    // Defined in features/social/SocialServices.cpp, for this folder doesn't know them.
    static IAppleSignInService* GetAppleAdapter();
    static IFacebookService* GetFacebookAdapter();
    static ISocialModuleFriendService* GetFriendService();
    static inline std::shared_ptr<VGNakamaSessionApi> nakamaSession; // with the social backend
    // Starts with the first who needs it. False when it had started already.
    static bool InitBackendService();
    static IGameBackendService* GetGameBackendService();
};

} // namespace game
