/*
 * Fills the popup that tells how many gems were bought, adds the pack's icon and particles, and
 * reports when the player closes it.
 */
#include "features/shop/gems/BoughtGemsPopup.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalBoughtGems)

void Component_NGUI_ModalBoughtGems::Fill(const BoughtGemsPopupDefinition& definition) {
    const PremiumCurrencyPackDefinition& pack = definition.Pack;
    UIUtils::SafeSetText(Header, Localization::Translate("Script/Dialog_BoughtGems_Title"));
    UIUtils::SafeSetText(BodyText, Localization::Translate("Script/Dialog_BoughtGems_Body",
                                                           Localization::Number(pack.NumberOfGems)));
    UIUtils::SafeSetSprite(IconContainer, pack.IconPrefab);
    // The particles hang on the icon's container. Without a container, or when the pack names no
    // existing template, they are left out and the texts still show.
    if (IconContainer && engine::Template::Exists(pack.ParticlesOnGotGemsDialog))
        engine::Template::Create(pack.ParticlesOnGotGemsDialog, IconContainer->Owner());
}

void Component_NGUI_ModalBoughtGems::Event_Hide() {
    VGAnalyticsHelper::SendUIEvent("BoughtGems", "Hide");
    Hide();
}

} // namespace game
