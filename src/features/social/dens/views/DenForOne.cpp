/*
 * Shows an emblem and leads from the cards to the den's pages or, without a den, to founding one.
 */
#include "features/social/dens/views/DenForOne.h"

#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"

namespace game {

REGISTER_COMPONENT(DenForOne)

void DenForOne::OnEnabled() {
    // Without a den an emblem is drawn at random each time the view is enabled.
    const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup();
    Emblem->SetEmblem(den ? DensEmblemDefinition::Read(den->GetMetadata().Emblem)
                          : DensEmblemDefinition::Randomize());
}

// Chest and events need a den, so whoever has none gets the Create panel instead.
static void LeadTo(DensPanelType page) {
    DensUI::ShowMainPanel(DensPage::IsInDen() ? page : DensPanelType::Create);
}
void DenForOne::OnChest() {
    LeadTo(DensPanelType::Chest);
}
void DenForOne::OnWishes() {
    LeadTo(DensPanelType::Events);
}
void DenForOne::OnEmblem() {
    if (const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup())
        DensUI::ShowDenInfoPopup({*den}, 0);
    else
        DensUI::ShowMainPanel(DensPanelType::Create);
}

} // namespace game
