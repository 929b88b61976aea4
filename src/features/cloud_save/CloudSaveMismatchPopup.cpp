#include "features/cloud_save/CloudSaveMismatchPopup.h"

#include "config/AXOManager.h"
#include "engine/base/Text.h"
#include "engine/object/Register.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "features/cloud_save/VGCloudSaveSceneBehaviour.h"
#include "features/cloud_save/VGCloudSaveVersionChecker.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/infra/VGUtils.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "texts/Localization.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Modal_CloudSaveFound)
REGISTER_COMPONENT(Modal_CloudSaveUploadChoice)

static constexpr const char *k_foundScreen = "cloud_save_found", *k_choiceScreen = "cloud_upload_choice";

CloudSaveMismatchPopupDefinition::CloudSaveMismatchPopupDefinition(Type type, CloudMismatchPtr mismatch,
                                                                   bool isCompatible)
    : ModalDialogDefinition(type == Type::SAVE_FOUND ? "ModalCloudSaveFound" : "ModalCloudLocalChoice"),
      Mismatch(std::move(mismatch)),
      IsCompatible(isCompatible) {
    CloseWithExternalTap = false;
}

static void KeepBoth() {
    VGCloudSaveManager::Instance().ResolveMismatch(nullptr,
                                                   VGCloudSaveMismatch::Action::KeepLocalAndDisconnect);
}
// A no, or closing the question, keeps both.
static void AskBeforeLoss(const std::string& header, const std::string& body, const std::string& yes,
                          std::function<void()> confirmed, const char* cancelEvent, const char* screen) {
    const auto cancel = [=] {
        if (Game::IsChangingScenes) return; // he is asked again there
        SendCloudSaveEvent(cancelEvent, screen);
        KeepBoth();
    };
    PopupManager::Show(
        ModalGeneric2ButtonDefinition::Presets::Simple2Button(
            header, body, yes, "Script/Button_Cancel", std::move(confirmed), cancel, cancel, true, true)
            ->SetLook(AnswerLook::Lose),
        PopupAdditionMode::REPLACE);
}
static void SayFailure(const char* header, const char* body) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body),
                       PopupAdditionMode::REPLACE);
}

// --- The copy takes this game's place ---

static void SayRetrieveFailed() {
    UIPanelManager::HideLoadTransition();
    SayFailure("Script/Cloud_Modal_RetrieveSaveFailed_Header", "Script/Cloud_Modal_RetrieveSaveFailed_Body");
}

static void LoadCopy(const CloudMismatchPtr& mismatch) {
    VGCloudSaveManager& cloud = VGCloudSaveManager::Instance();
    const std::string problem = cloud.ResolveMismatch(mismatch, VGCloudSaveMismatch::Action::LoadFromRemote);
    if (!problem.empty()) {
        SendCloudSaveEvent("retrieve_fail", k_foundScreen, problem);
        return SayRetrieveFailed();
    }
    VGCloudSaveBonus::SetCollectedFirstTimeGemBonus(); // it was for that game
    SendCloudSaveEvent("retrieve_success", k_foundScreen);
    AXOManager::ReloadFromCloudSave().Forget();
}

static void TakeCopy(const CloudMismatchPtr& mismatch) {
    SendCloudSaveEvent("retrieve_save_confirm2", k_foundScreen);
    // First, for joining can't be taken back.
    if (!VGCloudSaveManager::CanLoad(*mismatch)) return LoadCopy(mismatch); // which says why
    const auto fail = [] {
        KeepBoth();
        VGCloudSaveManager::Instance().Deactivate("failed_secondary_api");
        SayRetrieveFailed();
    };
    ISocialModuleFriendService* friends = VGServices::GetFriendService();
    if (!friends) return fail();
    UIPanelManager::ShowLoadTransition("");
    friends->SetAsSecondaryDevice(mismatch->remoteMetadata.friendTag, mismatch->remoteMetadata.nakamaId)
        .Then([=](bool isDone) { isDone ? LoadCopy(mismatch) : fail(); })
        .Forget();
}

void Modal_CloudSaveFound::Event_ButtonPress_RetrieveCloudSave() {
    m_isAnswered = true;
    Hide();
    SendCloudSaveEvent("retrieve_save", k_foundScreen);
    const auto askAgain = [mismatch = m_mismatch] {
        SendCloudSaveEvent("retrieve_save_confirm", k_foundScreen);
        AskBeforeLoss(
            "Script/RetrieveCloudSave_Confirmed_Header", "Script/RetrieveCloudSave_Confirmed_Body",
            "Script/Button_Continue", [=] { TakeCopy(mismatch); }, "retrieve_save_cancel2", k_foundScreen);
    };
    AskBeforeLoss("Script/RetrieveCloudSave_Header", "Script/RetrieveCloudSave_Body",
                  "Script/RetrieveCloudSave_ConfirmButton", askAgain, "retrieve_save_cancel", k_foundScreen);
}

// --- Which game ---

void Modal_CloudSaveFound::Fill(const CloudSaveMismatchPopupDefinition& definition) {
    m_mismatch = definition.Mismatch;
    m_isAnswered = false;
    SendCloudSaveEvent("save_found", k_foundScreen);
    const VGSaveMetaData &cloud = m_mismatch->remoteMetadata, &here = m_mismatch->localMetadata;

    const auto with = [](const char* term, const char* mark, const std::string& value) {
        return engine::ReplaceAll(Localization::Translate(term), mark, value);
    };
    const engine::DateTime date = cloud.date.ToLocal();
    UIUtils::SafeSetText(m_label_dateTime, engine::ReplaceAll(with("Script/CloudSave_SaveFound_When",
                                                                   "{DATE}", Localization::Date(date)),
                                                              "{TIME}", date.Format("H:mm")));
    const auto tell = [&](engine::Label* stars, engine::Label* power, const VGSaveMetaData& game) {
        UIUtils::SafeSetText(
            stars, with("Script/CloudSave_StarProgress", "{STARCOUNT}", Localization::Number(game.stars)));
        UIUtils::SafeSetText(power, with("Script/CloudSave_DragonPowerProgress", "{DPCOUNT}",
                                         Localization::Number(game.dragonPower)));
    };
    tell(m_label_starProgress_cloud, m_label_dragonPowerProgress_cloud, cloud);
    tell(m_label_starProgress_local, m_label_dragonPowerProgress_local, here);
    const auto name = [](const char* term, const VGSaveMetaData& one, const VGSaveMetaData& other) {
        const bool isAhead = one.stars > other.stars && one.dragonPower > other.dragonPower;
        return Localization::Translate(term) +
               (isAhead ? " " + Localization::Translate("Script/CloudSave_SaveFound_MostProgress") : "");
    };
    UIUtils::SafeSetText(m_label_save_localHeader, name("Script/CurrentGame", here, cloud));
    UIUtils::SafeSetText(m_label_save_cloudHeader, name("Script/CloudSave", cloud, here));

    UIUtils::SafeSetText(m_subheader, definition.IsCompatible
                                          ? Localization::Translate("Accounts/Found_Body")
                                          : with("Accounts/Found_Incompatible", "{VER}", cloud.appVersion));
    UIUtils::SafeSetAlpha(m_cloudSaveArea, definition.IsCompatible ? 1 : 0.5f);
    UIUtils::SafeSetActive(m_retrieve, definition.IsCompatible);
    UIUtils::SafeSetActive(m_update, !definition.IsCompatible);
}

void Modal_CloudSaveFound::OnClosed() {
    if (m_isAnswered || Game::IsChangingScenes) return; // he is asked again there
    SendCloudSaveEvent("close_ui", k_foundScreen);
    KeepBoth();
}
void Modal_CloudSaveFound::Event_ButtonPress_KeepLocalSave() {
    m_isAnswered = true;
    Hide();
    SendCloudSaveEvent("keep_current", k_foundScreen);
    PopupManager::Show(std::make_shared<CloudSaveMismatchPopupDefinition>(
                           CloudSaveMismatchPopupDefinition::Type::LOCAL_CHOICE, m_mismatch, true),
                       PopupAdditionMode::REPLACE);
}
void Modal_CloudSaveFound::Event_ButtonPress_CheckForUpdates() {
    VGUtils::OpenHalcyraStorePage();
}

// --- This game takes the copy's place ---

static void ReplaceCopy(const CloudMismatchPtr& mismatch) {
    SendCloudSaveEvent("upload_save_confirm", k_choiceScreen);
    const auto onMine = [mismatch](bool isDone) {
        if (!isDone) {
            SendCloudSaveEvent("upload_fail", k_choiceScreen, "failed_fb_hijack");
            KeepBoth();
            return SayFailure("Script/CloudSave_Upload_UploadFail_Header", "Accounts/ReplaceFailed_Body");
        }
        SendCloudSaveEvent("upload_success", k_choiceScreen);
        VGCloudSaveManager::Instance().ResolveMismatch(mismatch,
                                                       VGCloudSaveMismatch::Action::OverrideRemoteWithLocal);
        VGCloudSaveSceneBehaviour::ShowCloudConnectedPopupAndAwardBonus();
    };
    const IFacebookService* facebook = VGServices::GetFacebookAdapter();
    if (!facebook || !facebook->IsBound()) return onMine(true);
    if (ISocialModuleFriendService* friends = VGServices::GetFriendService())
        friends->HijackFacebookLink().Then(onMine).Forget();
    else
        onMine(false);
}

void Modal_CloudSaveUploadChoice::Fill(const CloudSaveMismatchPopupDefinition& definition) {
    m_mismatch = definition.Mismatch;
    m_isAnswered = m_keepsLocal = false;
}
void Modal_CloudSaveUploadChoice::OnClosed() {
    if (m_isAnswered || Game::IsChangingScenes) return; // he is asked again there
    SendCloudSaveEvent(m_keepsLocal ? "dont_upload" : "close_ui", k_choiceScreen);
    KeepBoth();
}
void Modal_CloudSaveUploadChoice::Event_ButtonPress_Upload() {
    m_isAnswered = true;
    Hide();
    SendCloudSaveEvent("upload_save", k_choiceScreen);
    AskBeforeLoss(
        "Accounts/Replace_Title", "Accounts/Replace_Body", "Accounts/Choice_Replace",
        [mismatch = m_mismatch] { ReplaceCopy(mismatch); }, "upload_save_cancel", k_choiceScreen);
}

} // namespace game
