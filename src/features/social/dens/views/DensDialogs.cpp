// The questions and notices over the drawer, and what follows from their answers.
#include "engine/base/TextFormat.h"
#include "engine/draw/text/RichText.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/views/DensQuestion.h"
#include "texts/Localization.h"
#include "ui/popups/IModalDialog.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

using engine::Task;
using Dens = VGNakamaGroupService;
using enum RpcResponseCode;

// --- One at a time ---

static std::weak_ptr<ModalDialogDefinition> s_densPopup;

// Closes the last popup shown through ShowPopup, and no other. If it is on screen it is hidden; if
// it still waits, it is taken from the queue by its prefab's name. That is done for "Dens-"
// prefabs alone, since a general prefab's name may also stand for popups of other features. The
// weak pointer keeps no popup alive: for one that is gone, nothing happens.
void DensUI::CloseActivePopup() {
    const ModalDialogDefinitionPtr popup = s_densPopup.lock();
    s_densPopup.reset();
    if (popup && PopupManager::CurrentDefinition() == popup && PopupManager::CurrentDialog())
        PopupManager::CurrentDialog()->Hide();
    else if (popup && popup->PrefabName.starts_with("Dens-"))
        PopupManager::RemoveFromQueue(popup->PrefabName);
}

// The earlier den popup must go before s_densPopup is overwritten, or nothing here could close it
// any more.
void DensUI::ShowPopup(ModalDialogDefinitionPtr popup) {
    CloseActivePopup();
    popup->IsFullScreen = false; // the drawer stays
    s_densPopup = popup;
    PopupManager::Show(popup, PopupAdditionMode::STACK);
}

// --- Texts with names in them, which are nobody's marks ---

static std::string DenText(const char* term, const std::string& name, const std::string& more = {}) {
    // The name is escaped, but "more" goes in as it is, so pass only the game's own text there,
    // such as a translated role.
    return Localization::Translate(term, engine::RichText::Escape(name), more);
}
// Escaping comes first here, too: the color tags must work while those in a name must not.
static std::string GoldName(const std::string& name) {
    return "<color=#d98200>" + engine::RichText::Escape(name) + "</color>";
}

// --- Notices ---

void DensUI::ShowErrorPopup(const std::string& title, const std::string& message) {
    // Callers pass terms as well as finished texts. Good news comes this way, too, such as that a
    // member was kicked or promoted.
    ShowPopup(ModalGeneric1ButtonDefinition::Presets::Simple1Button(title, message));
}
void DensUI::ShowGenericError() {
    ShowErrorPopup("Script/CloudSave_Upload_UploadFail_Header", "Script/Friend_Generic_Error");
}
void DensUI::ShowGenericConfirmPopup(const std::string& title, const std::string& message, Action okay) {
    const auto question = std::make_shared<DensQuestionDefinition>("EditDenConfirm");
    question->Title = Localization::Translate(title);
    question->Text = Localization::Translate(message);
    question->Yes = "Script/Button_Okay";
    // There is no choice to tick, so the flag is ignored. The promise is already resolved, which
    // lets the question close as soon as okay has run.
    question->Answer = [okay](bool) {
        okay();
        return engine::Promise<void>::Resolved();
    };
    ShowPopup(question);
}

void DensUI::ShowWelcome(bool isFounder) {
    const Dens::Group* den = Dens::MyGroup();
    if (!den) return;
    const auto welcome =
        std::make_shared<DensQuestionDefinition>(isFounder ? "OnCreate" : "OnJoin", "Dens-Popup-Welcome");
    const VGNakamaGroupApi::Metadata facts = den->GetMetadata();
    welcome->Emblem = facts.Emblem;
    welcome->Title = Localization::Translate("Script/Dens");
    const std::string greeting = Localization::Translate(
        isFounder ? "Script/Den_Created_Header" : "Script/Den_Joined_Header", GoldName(den->Name));
    constexpr const char* k_kinds[]{"Casual", "Int", "Hardcore"};
    // The kind is part of the term: play type 1 gives "Int" and so Script/Den_Joined_Body_Int1 and
    // Int2, joined by a space. Clamping makes -1, which stands for any, read as "Casual".
    const std::string kind = k_kinds[std::clamp(facts.PlayType, 0, 2)];
    const std::string words = isFounder
                                  ? Localization::Translate("Dens/Created")
                                  : Localization::Translate("Script/Den_Joined_Body_" + kind + "1") + " " +
                                        Localization::Translate("Script/Den_Joined_Body_" + kind + "2");
    welcome->Text = "<size=36><b>" + greeting + "</b></size>\n" + words;
    // The one button set here is No, which merely hides the popup, so the welcome needs no Answer.
    welcome->No = "Script/Button_Awesome";
    ShowPopup(welcome);
}

// --- Members ---

static Task<> Kick(Dens::Member member, bool andReport) {
    // The member is taken by value because the coroutine runs on after its caller has returned; a
    // reference could dangle after the first wait. The group's id is copied below for the same
    // reason.
    const Dens::Group* den = Dens::MyGroup();
    if (!den) co_return;
    const std::string groupId = den->Id;
    if (co_await Dens::KickUserAsync(groupId, member.User.id) != Success) co_return; // the drawer says so
    // The report takes the place of the notice. Whichever popup comes up through ShowPopup closes
    // the question that led here, which DensQuestion::Answer allows for.
    if (andReport)
        DensUI::ReportMember(member);
    else
        DensUI::ShowErrorPopup(DenText("Script/Den_KickedBanned_Confirm", member.User.display_name),
                               DenText("Script/Den_KickedBanned_ConfirmBody", member.User.display_name));
}

void DensUI::ShowConfirmKickPopup(const Dens::Member& member) {
    if (!Dens::CheckMyPermission(Dens::PermissionType::KickUser)) return;
    const auto question = std::make_shared<DensQuestionDefinition>("DenKick");
    question->Title = Localization::Translate("Script/Den_Kick");
    question->Text = DenText("Script/Den_Kick_Name", member.User.display_name);
    question->Picture = member.User.avatar_url;
    question->Yes = "Dens/Kick";
    question->Look = AnswerLook::Lose;
    // Setting a term here makes the row with the tick appear; its state reaches Kick as andReport.
    question->Choice = "Script/Den_ReportGeneric";
    // The member is captured as a copy, since the answer comes long after this function has
    // returned.
    question->Answer = [member](bool andReport) { return Kick(member, andReport).Result(); };
    ShowPopup(question);
}

// The den has one leader afterwards: who was it hands it on.
static Task<> HandOverDen(Dens::Member member) {
    const Dens::Group* den = Dens::MyGroup();
    if (!den) co_return;
    // Copied before the first wait, as the den's record may change or go while the calls run.
    const std::string groupId = den->Id, me = VGDenUtils::GetMyUserId();
    // Promotion comes first: were the player demoted before it and the promotion then failed, the
    // den would have no leader.
    const RpcResponseCode promoted = co_await Dens::PromoteUserAsync(groupId, member.User.id);
    // For the same reason a failed promotion leaves the player's own role alone.
    if (promoted == Success && Dens::CheckMyPermission(Dens::PermissionType::DemoteUser))
        co_await Dens::DemoteUserAsync(groupId, me);
    // Members are fetched again whatever the outcome, so that the list shows the roles that really
    // hold.
    co_await Dens::RetrieveMembersAsync(groupId, true);
    const std::string leader = Localization::Translate("Script/Den_Leader");
    if (promoted == Success)
        DensUI::ShowErrorPopup("Script/Den_Promoted_Confirm",
                               DenText("Script/Den_Promoted_ConfirmBody", member.User.display_name, leader));
}

void DensUI::ShowConfirmPromotePopup(const Dens::Member& member) {
    if (!Dens::CheckMyPermission(Dens::PermissionType::PromoteUser)) return;
    const auto question = std::make_shared<DensQuestionDefinition>("Promote");
    question->Title = Localization::Translate("Script/Button_Promote");
    // The role's name is already translated and goes in unescaped as the second value.
    question->Text = DenText("Script/Den_Promote_ConfirmBody", member.User.display_name,
                             Localization::Translate("Script/Den_Leader"));
    question->Picture = member.User.avatar_url;
    question->Yes = "Script/Button_Promote";
    question->YesClick = "Confirm";
    question->Answer = [member](bool) { return HandOverDen(member).Result(); };
    ShowPopup(question);
}

// --- Leaving ---

static Task<> LeaveDen() {
    const Dens::Group* den = Dens::MyGroup();
    if (!den) co_return;
    // The name is kept for the notice at the end, when the player no longer has this den.
    const std::string id = den->Id, name = den->Name;
    // The right to delete the group stands for being its last member: such a player removes the
    // den instead of leaving it.
    const bool isLast = Dens::CheckMyPermission(Dens::PermissionType::DeleteGroup);
    RpcResponseCode code = UnknownError;
    if (isLast)
        code = co_await Dens::DeleteGroupAsync(id);
    else
        code = co_await Dens::LeaveGroupAsync(id);
    if (code == Success)
        DensUI::ShowErrorPopup("Script/Den_LeftConfirm", DenText("Script/Den_LeftConfirmBody", name));
    else
        DensUI::ShowGenericError();
}

void DensUI::ShowLeaveGroupPopup() {
    const Dens::Group* den = Dens::MyGroup();
    if (!den) return;
    // Who can't leave still gets the popup: it then says why, and IsRefused below keeps its Yes
    // button from being pressed.
    const bool canLeave = VGDenUtils::CanLeaveMyGroup();
    const auto question = std::make_shared<DensQuestionDefinition>("DenLeave");
    question->Title = Localization::Translate(canLeave ? "Script/Den_LeaveConfirm" : "Script/Den_CantLeave");
    question->Text = canLeave ? DenText("Script/Den_LeaveConfirm_Body", den->Name)
                              : Localization::Translate("Script/Den_CantLeaveBody");
    // The first pair of brackets fetches the stored function, the second calls it. It is tested
    // before the call because calling an empty std::function throws. An empty answer means that
    // nothing is lost, and the usual question stays.
    const std::string lost = canLeave && LostByLeaving() ? LostByLeaving()() : "";
    if (!lost.empty()) {
        // The warning replaces both title and text, so the function has to return a full,
        // translated text.
        question->Title = Localization::Translate("Dialogs/Warned_Title");
        question->Text = lost;
    }
    question->Emblem = den->GetMetadata().Emblem;
    question->Yes = "Dens/Leave";
    question->YesClick = "Confirm";
    question->Look = AnswerLook::Lose;
    question->IsRefused = !canLeave;
    question->Answer = [](bool) { return LeaveDen().Result(); };
    ShowPopup(question);
}

// A place for another feature to put a function that tells what leaving would cost. It is returned
// by reference so that it can be assigned. As a local static it is created at first use and can be
// set however early; until then it is empty.
std::function<std::string()>& DensUI::LostByLeaving() {
    static std::function<std::string()> tell;
    return tell;
}

} // namespace game
