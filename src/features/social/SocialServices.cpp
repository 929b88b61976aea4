/*
 * Registers the sign-in and social services with the service locator and hands them out from
 * there. Start creates the session first, since the friend service shares it, and attaches the
 * handler that runs on authentication; that handler asks for the child lock and links the account.
 * The game backend is not loaded by Start but by InitBackendService.
 */
#include "features/social/SocialServices.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/store/Preferences.h"
#include "features/social/backend/GameBackendService.h"
#include "features/social/backend/IdLinkEvent.h"
#include "features/social/friends/VGNakamaCloudSave.h"
#include "features/social/friends/VGNakamaFriendService.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "features/social/signin/AppleSignInService.h"
#include "features/social/signin/FacebookService.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "platform/device/Device.h"

namespace game {

IAppleSignInService* VGServices::GetAppleAdapter() {
    return ServiceLocator::Instance().FindService<IAppleSignInService>();
}
IFacebookService* VGServices::GetFacebookAdapter() {
    return ServiceLocator::Instance().FindService<IFacebookService>();
}
ISocialModuleFriendService* VGServices::GetFriendService() {
    return ServiceLocator::Instance().FindService<ISocialModuleFriendService>();
}
IGameBackendService* VGServices::GetGameBackendService() {
    return ServiceLocator::Instance().FindService<IGameBackendService>();
}

bool VGServices::InitBackendService() {
    // False means that the service was there already, so true tells the caller that this very call
    // loaded it.
    if (GetGameBackendService()) return false;
    ServiceLocator::Instance().LoadServices(
        ServiceMap().Add<IGameBackendService>(std::make_shared<GameBackendService>()));
    return true;
}

// Parents lock the game of a child at its account: 1 yes, -3 no.
static void RequestChildLock(const VGNakamaSessionApi& session) {
    constexpr int k_isChild = 1, k_isNone = -3;
    const std::string player = ServiceLocator::Instance().GetService<IUserService>().GetUserId();
    SocialClient::Rpc(*session.session, "is_child", engine::JsonText({{"ombrevia_id", player}}))
        .Then([](const std::string& reply) {
            const int status = RpcResponse<>::Read(reply).status_code;
            // Only these two answers change the setting: 1 stores true, -3 stores false. With any
            // other status the last known value stays, so a failed request doesn't lift a lock.
            if (status == k_isChild || status == k_isNone)
                engine::Preferences::SetInt("child_mode_on", status == k_isChild);
        })
        .Forget();
}

static void OnNakamaAuthenticate(VGNakamaSessionApi& session) {
    RequestChildLock(session);
    // The account may be null even here; an empty id is passed on then.
    IdLinkEvent::LinkNakama(session.account ? session.account->user.id : "");
}

void SocialServices::Start() {
    IdLinkEvent::LinkDeviceId(platform::Device::UniqueId());
    engine::Log::Info("[Nakama] Connect to server: " + SocialClient::Host());
    VGServices::nakamaSession = std::make_shared<VGNakamaSessionApi>();
    // Attached before the session is handed to any service, so no authentication they cause goes
    // unnoticed.
    VGServices::nakamaSession->OnAuthenticate += &OnNakamaAuthenticate;
    const std::vector<std::string> permissions{"public_profile", "user_friends"};
    ServiceLocator::Instance().LoadServices(
        ServiceMap()
            .Add<IFacebookService>(std::make_shared<FacebookService>(permissions))
            .Add<IAppleSignInService>(std::make_shared<AppleSignInService>())
            .Add<ISocialModuleFriendService>(
                std::make_shared<VGNakamaFriendService>(VGServices::nakamaSession)));
    VGNakamaCloudSave::Start();
    // The getters look in the locator and their results are used without a test, so these calls
    // must stay below LoadServices.
    VGServices::GetFacebookAdapter()->Initialize();
    VGServices::GetAppleAdapter()->Initialize();
}

void SocialServices::ForgetPlayer() {
    platform::FacebookSdk::Instance().LogOut();
    // Before Start there is no session yet, and then only the Facebook login is ended.
    if (VGServices::nakamaSession) VGServices::nakamaSession->Invalidate();
}

} // namespace game
