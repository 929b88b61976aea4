/*
 * Lets a den member edit the message of the day in a popup and stores it with the den's profile.
 * ShowMotdEditor opens it only when there is a den; Fill puts in the current message, and OnSave
 * swaps the button for the waiting sign and starts Submit. Submit checks the words, writes the
 * profile, hides the popup and then shows an error if one is due.
 */
#include "features/social/dens/views/DensViewMotd.h"

#include "engine/base/Text.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/moderation/ProfanityFilter.h"
#include "ui/UIUtils.h"

namespace game {

using Dens = VGNakamaGroupService;

REGISTER_COMPONENT(DensViewMotd)

void DensUI::ShowMotdEditor() {
    if (Dens::MyGroup()) ShowPopup(std::make_shared<DensMotdDefinition>());
}

void DensViewMotd::SetUpOnCreate() {
    UGUI_UpgradedModalDialog::SetUpOnCreate();
    Message->validator = &VGDenUtils::ValidateMotdInput;
    Message->characterLimit = VGDenUtils::DescriptionLimit;
    Message->changed += [this](const std::string&) { ShowLength(); };
}

void DensViewMotd::Fill(const DensMotdDefinition&) {
    const Dens::Group* den = Dens::MyGroup();
    Message->SetText(den ? den->GetMetadata().MotD : "");
    ShowLength();
    UIUtils::SafeSetActive(Save.Get(), true);
    UIUtils::SafeSetActive(Waiting, false);
}
void DensViewMotd::ShowLength() {
    UIUtils::SafeSetText(Length, Message->LengthText());
}

void DensViewMotd::OnCancel() {
    VGDenAnalyticsHelper::TrackDenUIClick("MotD:Cancel");
    Hide();
}

void DensViewMotd::OnSave() {
    VGDenAnalyticsHelper::TrackDenUIClick("MotD:Submit");
    UIUtils::SafeSetActive(Save.Get(), false);
    UIUtils::SafeSetActive(Waiting, true);
    Submit(std::string(engine::Trim(Message->Text()))).Forget();
}

// The text comes by value, because the coroutine still needs it after OnSave has returned.
engine::Task<> DensViewMotd::Submit(std::string message) {
    const engine::Ref<DensViewMotd> self = this;
    const auto words = co_await ProfanityFilter::IsProfaneID(message);
    // The den is looked up after the word check, since the player may have left it during the
    // wait.
    const Dens::Group* den = Dens::MyGroup();
    const auto facts = den ? den->ReadMetadata() : std::nullopt;
    if (words.Success && !words.IsProfane && facts) {
        // The request carries the whole profile, so name, description, language and the other
        // metadata are copied from the den and only MotD differs.
        VGNakamaGroupApi::UpdateGroupProfileRequest request;
        request.Name = den->Name;
        request.Desc = den->Description;
        request.Language = den->LangTag;
        request.Metadata = *facts;
        request.Metadata.MotD = message;
        co_await Dens::UpdateGroupProfileAsync(request); // the drawer tells when that failed
    }
    if (self && self->IsShowing()) self->Hide();
    if (words.IsProfane)
        DensUI::ShowErrorPopup("Script/Den_MotD_NotAllowed_Header", "Script/Den_MotD_NotAllowed_Body");
    else if (!words.Success || !facts) // without them, the den's emblem and rules would go
        DensUI::ShowGenericError();
}

} // namespace game
