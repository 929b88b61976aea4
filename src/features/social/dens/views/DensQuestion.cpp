/*
 * Shows a question over the drawer as its definition describes it, and carries out the answer.
 * Fill sets up the texts, buttons and pictures; No just hides the popup, while Yes runs the
 * definition's Answer and hides it once that is done. Ticks are remembered in memory by the
 * definition's Clicks, which also begins each tracked click, so questions that share it share
 * their tick.
 */
#include "features/social/dens/views/DensQuestion.h"

#include "engine/object/Register.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/GenericDialogs.h"
#include "ui/widgets/Portrait.h"

namespace game {

REGISTER_COMPONENT(DensQuestion)

static std::map<std::string, bool> s_densChoices; // by question

void DensQuestion::SetUpOnCreate() {
    UGUI_UpgradedModalDialog::SetUpOnCreate();
    if (Choice)
        Choice->changed += [this](bool isChosen) {
            VGDenAnalyticsHelper::TrackDenUIClick(Own().Clicks + ":Report");
            s_densChoices[Own().Clicks] = isChosen;
        };
}

void DensQuestion::Fill(const DensQuestionDefinition& definition) {
    const auto showButton = [](engine::Button* button, const std::string& term) {
        UIUtils::SafeSetActive(button, !term.empty());
        if (button) button->SetText(Localization::Translate(term));
    };
    UIUtils::SafeSetText(HeaderText, definition.Title);
    UIUtils::SafeSetText(Body, definition.Text);
    showButton(Yes, definition.Yes);
    showButton(No, definition.No);
    // A refused Yes stays visible but can't be pressed.
    UIUtils::SafeSetInteractable(Yes, !definition.IsRefused);
    if (!definition.IsRefused) ShowAnswerLook(Yes->label, definition.Look);
    UIUtils::SafeSetActive(Emblem.Get(), !definition.Emblem.empty());
    if (!definition.Emblem.empty()) Emblem->SetEmblem(definition.Emblem);
    UIUtils::SafeSetActive(Face.Get(), definition.Picture.has_value());
    if (definition.Picture) Face->Show(*definition.Picture);
    UIUtils::SafeSetActive(ChoiceRow, !definition.Choice.empty());
    if (!definition.Choice.empty()) {
        UIUtils::SafeSetText(ChoiceText, Localization::Translate(definition.Choice));
        // A question whose tick was never touched starts unticked, as the map adds false for a
        // missing key.
        Choice->ShowOn(s_densChoices[definition.Clicks]);
    }
    UIUtils::SafeSetActive(Waiting, false);
}

void DensQuestion::OnNo() {
    // Without a Yes there was nothing to cancel, so the click counts as closing.
    VGDenAnalyticsHelper::TrackDenUIClick(Own().Clicks + (Own().Yes.empty() ? ":Close" : ":Cancel"));
    Hide();
}

void DensQuestion::OnYes() {
    VGDenAnalyticsHelper::TrackDenUIClick(Own().Clicks + ":" + Own().YesClick);
    // The tick counts only if this question offers one; the hidden widget may still hold an
    // earlier state.
    const bool isChosen = !Own().Choice.empty() && Choice->IsOn();
    // The button goes before the answer starts, so a second tap can't run it twice.
    UIUtils::SafeSetActive(Yes.Get(), false);
    UIUtils::SafeSetActive(Waiting, true);
    Answer(isChosen).Forget();
}

engine::Task<> DensQuestion::Answer(bool isChosen) {
    const engine::Ref<DensQuestion> self = this;
    const ModalDialogDefinitionPtr asked = m_definition;
    if (Own().Answer) {
        const engine::Promise<void> done = Own().Answer(isChosen);
        co_await done;
    }
    // While the answer ran, the popup may have gone, been closed or been given another question,
    // such as the notice after a kick; that one must stay open.
    if (self && self->m_definition == asked && self->IsShowing()) self->Hide();
}

} // namespace game
