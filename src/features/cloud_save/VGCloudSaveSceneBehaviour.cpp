#include "features/cloud_save/VGCloudSaveSceneBehaviour.h"

#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "features/cloud_save/CloudSaveMismatchPopup.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "features/cloud_save/VGCloudSaveVersionChecker.h"
#include "features/social/backend/IdLinkEvent.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/signin/IAppleSignInService.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/SceneAttachment.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/GivenOnce.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

static constexpr const char* k_screen = "cloud_settings";

static void Say(const std::string& header, const std::string& body,
                PopupAdditionMode mode = PopupAdditionMode::STACK) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body), mode);
}

void VGCloudSaveSceneBehaviour::Event_GenericConnection_Fail() {
    Say("Script/Cloud_Modal_CannotConnectGeneric_Header", "Script/Cloud_Modal_CannotConnectGeneric_Body");
}

void VGCloudSaveSceneBehaviour::ShowCloudConnectedPopupAndAwardBonus() {
    const IFacebookService* facebook = VGServices::GetFacebookAdapter();
    Say("Script/Cloud_Modal_ConnectFB_Success_Header", facebook && facebook->IsBound()
                                                           ? "Script/Cloud_Modal_ConnectFB_Success_Body"
                                                           : "Dialogs/Cloud_Modal_ConnectApple_Success_Body");
    if (VGCloudSaveBonus::CollectedFirstTimeGemBonus()) return;
    const bool isNew = GivenOnce::Claim("cloud_gift"); // not when a kill came before the device's own mark
    if (isNew) {
        Currencies::Credit(CurrencyID::Premium, VGCloudSaveBonus::FirstTimeConnectGemBonus);
        VGCloudSaveLogging::AddBreadcrumb("ShowCloudConnectedPopupAndAwardBonus");
        VGSaveLoad::SaveEssentials(true);
    }
    VGCloudSaveBonus::SetCollectedFirstTimeGemBonus();
    if (!isNew) return;
    SendCloudSaveEvent("claim_gift", k_screen);
    const auto withAmount = [](const char* term) {
        return engine::ReplaceAll(Localization::Translate(term), "{GEMAMOUNT}",
                                  "+" + std::to_string(VGCloudSaveBonus::FirstTimeConnectGemBonus));
    };
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
        withAmount("Script/CloudSave_FirstTimeGems_Received_Header"),
        withAmount("Script/CloudSave_FirstTimeGems_Received_Body"), {}, true,
        [] { AudioManager::Play(SoundClipId::SFX_PremiumPurchased); }));
}

// --- What comes of a link ---

static ModalDialogDefinitionPtr s_openQuestion;

static void AskWhichGame(const CloudMismatchPtr& mismatch) {
    const auto answer =
        VGCloudSaveVersionChecker::CanSync(ApplicationInfo::Version(), mismatch->remoteMetadata.appVersion);
    if (answer == VGCloudSaveVersionChecker::Result::Error) {
        VGCloudSaveManager::Instance().ResolveMismatch(mismatch,
                                                       VGCloudSaveMismatch::Action::KeepLocalAndDisconnect);
        SendCloudSaveEvent("cloud_fail", k_screen, "version_req_fail");
        return VGCloudSaveSceneBehaviour::Event_GenericConnection_Fail();
    }
    SendCloudSaveEvent("cloud_success", k_screen);
    s_openQuestion = std::make_shared<CloudSaveMismatchPopupDefinition>(
        CloudSaveMismatchPopupDefinition::Type::SAVE_FOUND, mismatch,
        answer == VGCloudSaveVersionChecker::Result::Allowed);
    PopupManager::Show(s_openQuestion);
}

// Whoever goes elsewhere meanwhile is asked there.
static bool AskAgain() {
    if (!s_openQuestion || !VGCloudSaveManager::Instance().IsActivating()) return false;
    PopupManager::Show(s_openQuestion);
    return true;
}
static const ArrivalPopup s_questionPopup(
    {.turn = ArrivalTurn::ForYou,
     .order = 0,
     .places = {UIPanelManager::State::InWorldMap, UIPanelManager::State::InHomeCampLevel,
                UIPanelManager::State::InNormalLevel, UIPanelManager::State::InChallengeLevel},
     .tryShow = AskAgain});

static void OnActivated(const CloudActivation& activation, void (*linked)()) {
    if (activation.detail == "already_active") return;
    if (activation.result == ActivationResult::Mismatch) return AskWhichGame(activation.mismatch);
    if (activation.result == ActivationResult::Success) {
        SendCloudSaveEvent("cloud_success", k_screen);
        return linked();
    }
    SendCloudSaveEvent("cloud_fail", k_screen, activation.detail);
    if (activation.result == ActivationResult::ErrorAlreadyLinked)
        Say("Script/CloudSave_Upload_UploadFail_Header", "Dialogs/Cloud_Modal_AccountLinked");
    else
        VGCloudSaveSceneBehaviour::Event_GenericConnection_Fail();
}

static void KeepCopy(const char* operation) {
    VGCloudSaveSceneBehaviour::ShowCloudConnectedPopupAndAwardBonus();
    VGCloudSaveLogging::AddBreadcrumb(operation);
    VGCloudSaveManager::Instance().CloudSaveAll();
}

// So that friends find the player under that account, too.
static void LinkToFriends() {
    const auto onLinked = [](bool isDone) {
        if (isDone) {
            SendCloudSaveEvent("fb_link", k_screen);
            return KeepCopy("FacebookLoginFlow");
        }
        VGCloudSaveManager::Instance().Deactivate("link_fb_fail");
        VGCloudSaveSceneBehaviour::Event_GenericConnection_Fail();
    };
    if (ISocialModuleFriendService* friends = VGServices::GetFriendService())
        friends->LinkFacebook().Then(onLinked).Forget();
    else
        onLinked(false);
}

// --- Signing in ---

static engine::Routine EnsureGameSparksConnectionAndContinueWith(void (*next)()) {
    const float timeout = VGServices::InitBackendService() ? HalcyraAppConfig::Settings.GSInitTimeout : 3;
    const double start = engine::Time::RealNow();
    VGCloudSaveManager& cloud = VGCloudSaveManager::Instance();
    cloud.Connect().Forget();
    while (!cloud.IsReady()) {
        if (engine::Time::RealNow() - start >= timeout) {
            SendCloudSaveEvent("cloud_fail", k_screen, "socket_connect_fail");
            VGCloudSaveSceneBehaviour::Event_GenericConnection_Fail();
            co_return;
        }
        const engine::NextFrame frame;
        co_await frame;
    }
    next();
}

static void FacebookLoginFlow() {
    const IFacebookService* facebook = VGServices::GetFacebookAdapter();
    IdLinkEvent::LinkFacebook(facebook->GetUserId());
    VGCloudSaveManager::Instance()
        .ActivateWithFacebook(facebook->GetCurrentAccessToken())
        .Then([](const CloudActivation& activation) { OnActivated(activation, &LinkToFriends); })
        .Forget();
}

static void AppleSigninFlow() {
    const AppleUser* user = VGServices::GetAppleAdapter()->GetMe();
    if (!user) return; // signed out meanwhile
    IdLinkEvent::LinkApple(user->UserId);
    VGCloudSaveManager::Instance()
        .ActivateWithApple(user->UserId)
        .Then([](const CloudActivation& activation) {
            OnActivated(activation, [] { KeepCopy("AppleSigninFlow"); });
        })
        .Forget();
}

static void OnLoggedIn(const char* event, void (*flow)()) {
    if (Game::GameState() == GameStateID::GameLoad) return; // as at each start: he didn't ask for anything
    SendCloudSaveEvent(event, k_screen);
    SceneAttachment::AttachCoroutine(EnsureGameSparksConnectionAndContinueWith(flow));
}
static void OnLoggedOut(const char* body) {
    SendCloudSaveEvent("cloud_logout", k_screen);
    VGCloudSaveManager::Instance().Deactivate("user");
    Say("Script/Cloud_Modal_DisconnectFB_Success_Header", body);
}
static void OnAppleError(const AppleSignInErrorEventArgs& error) {
    const std::string name = engine::EnumName(error.Error);
    SendCloudSaveEvent("apple_error", k_screen, name);
    ErrorReporting::RecordKey("apple_error", name);
    engine::Log::Error("Apple sign in error: " + name);
}

void VGCloudSaveSceneBehaviour::OnFacebookLogin(const FacebookLoginEventArgs&) {
    OnLoggedIn("fb_success", &FacebookLoginFlow);
}
void VGCloudSaveSceneBehaviour::OnAppleLogin(const platform::AppleCredential&) {
    OnLoggedIn("apple_success", &AppleSigninFlow);
}

void VGCloudSaveSceneBehaviour::Listen() {
    if (IFacebookService* facebook = VGServices::GetFacebookAdapter()) {
        facebook->OnLoggedIn += &OnFacebookLogin;
        facebook->OnLoggedOut += [] { OnLoggedOut("Script/Cloud_Modal_DisconnectFB_Success_Body"); };
    }
    if (IAppleSignInService* apple = VGServices::GetAppleAdapter()) {
        apple->OnLoggedIn += &OnAppleLogin;
        apple->OnLoggedOut += [] { OnLoggedOut("Dialogs/Cloud_Modal_DisconnectApple_Success_Body"); };
        apple->OnError += &OnAppleError;
    }
}

} // namespace game
