/*
 * Runs the dialog in which the player picks one of an egg's offered kinds. Fill hands each slot
 * its kind and index; a click on a slot comes back through Select, which stores the index in the
 * definition and redraws the marks. Confirming passes the chosen kind to the definition's
 * callback, so the dialog itself changes neither board nor bank.
 */
#include "features/egg_bank/Modal_DecisionEgg.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "features/egg_bank/EggBankEvents.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Modal_DecisionEgg)
REGISTER_COMPONENT(Component_DecisionEggSelection)

void Modal_DecisionEgg::Fill(const ModalDecisionEggDefinition& definition) {
    const auto isThere = [](const std::string& kind) { return MatchObjectDefinition::Find(kind) != nullptr; };
    // One kind that exists is enough to open; the slots of the others hide themselves in SetData.
    // With none there would be nothing to confirm.
    if (std::ranges::none_of(definition.Choices, isThere)) return Refuse();
    if (HeaderIcon) HeaderIcon->CreateLayeredObject(definition.HeaderIcon);
    // Stops at the shorter list, as the number of slots comes from the layout and the number of
    // choices from the definition.
    for (std::size_t i = 0; i < Choices.size() && i < definition.Choices.size(); ++i)
        Choices[i]->SetData(*this, int(i), definition.Choices[i]);
    ShowSelection();
    AudioManager::Play(SoundClipId::SFX_MediumCelebration_4);
}

// With nothing selected the index is -1, which matches no slot, so all marks and the okay button
// are off.
void Modal_DecisionEgg::ShowSelection() {
    const int selected = Own().Selected;
    for (std::size_t i = 0; i < Choices.size(); ++i)
        UIUtils::SafeSetActive(Choices[i]->SelectionBackground.Get(), int(i) == selected);
    UIUtils::SafeSetActive(OkayButton.Get(), selected >= 0);
}

void Modal_DecisionEgg::Select(int choice) {
    const EventItem chosen{.definition = MatchObjectDefinition::Find(Own().Choices[std::size_t(choice)]),
                           .itemIID = 0};
    // The header's kind tells the bank's decision egg from the season's egg. The event goes out at
    // each selection, so a player who changes his mind before confirming sends several.
    if (Own().HeaderIcon == VGEggBankManager::k_decisionEgg)
        SendEggBankEvent("select", chosen);
    else
        SendSeasonDecisionEggEvent(chosen);
    AudioManager::Play(SoundClipId::SelectedEgg);
    Own().Selected = choice;
    ShowSelection();
}

void Modal_DecisionEgg::OnConfirmClick() {
    if (Own().Selected < 0) return;
    AudioManager::Play(SoundClipId::ConfirmEggDecision);
    // Callback and kind are copied out before Hide, so that the call needs nothing from the closed
    // dialog.
    const auto decide = Own().Decide;
    const std::string chosen = Own().Choices[std::size_t(Own().Selected)];
    Hide();
    decide(chosen);
}

void Component_DecisionEggSelection::SetData(Modal_DecisionEgg& dialog, int choice, const std::string& name) {
    m_dialog = &dialog;
    m_choice = choice;
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name);
    Owner()->SetActive(kind != nullptr);
    if (!kind) return;
    UIUtils::SafeSetText(Title, kind->Name());
    UIUtils::SafeSetText(Rarity, kind->ItemRarity ? kind->ItemRarity->Name() : "");
    if (ItemIcon) ItemIcon->CreateLayeredObject(name);
}

void Component_DecisionEggSelection::OnClick() {
    if (!m_dialog) return;
    // Ends a punch that is still running, so that quick clicks don't add up their scaling.
    engine::Tween::StopNamed(Owner(), "PunchDecisionSlot");
    engine::Tween::PunchScale(Owner(), engine::Vec2{0.1f, 0.1f}, 0.2f).Named("PunchDecisionSlot");
    m_dialog->Select(m_choice);
}

} // namespace game
