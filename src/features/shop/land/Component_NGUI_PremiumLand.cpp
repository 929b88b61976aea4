/*
 * Fills the dialog that sells one piece of camp land and starts its purchase. Fill keeps the
 * land's id, looks up the pack with PackOf and sets price, discount and description from it. A
 * press on the button looks the pack up again by the kept id, closes the dialog and hands the pack
 * to Billing, so Fill has to come before a press.
 */
#include "features/shop/land/Component_NGUI_PremiumLand.h"

#include "engine/base/Log.h"
#include "engine/object/Register.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "game/Game.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"

#include <cmath>

namespace game {

REGISTER_COMPONENT(Component_NGUI_PremiumLand)

const PremiumCurrencyPackDefinition* PremiumLandPopupDefinition::PackOf(const std::string& id) {
    // The second land has a getter of its own, so its pack needn't be the one with that plain id;
    // the other lands are found by id.
    return id == "premium_land_2" ? PremiumCurrencyPackDefinition::GetPremiumLand2Definition()
                                  : PremiumCurrencyPackDefinition::GetDefinitionById(id);
}

// The second land costs less for a while.
static int DiscountOn(const PremiumCurrencyPackDefinition* pack) {
    // Only the second land has a usual price to compare with. A cost of 7.5 against a usual 10.0
    // gives 100 * (1 - 0.75) = 25; a missing pack, or one that isn't cheaper, gives 0, and Fill
    // then hides the discount.
    const auto* usual = pack && pack->IsPremiumLand2()
                            ? PremiumCurrencyPackDefinition::GetDefinitionById("premium_land_2a")
                            : nullptr;
    return usual && pack->Cost < usual->Cost ? int(std::lround(100 * (1 - pack->Cost / usual->Cost))) : 0;
}

void Component_NGUI_PremiumLand::Fill(const PremiumLandPopupDefinition& definition) {
    m_land = definition.Id;
    const PremiumCurrencyPackDefinition* pack = PremiumLandPopupDefinition::PackOf(m_land);
    if (!pack) engine::Log::Error("Premium land Id unknown: " + m_land);
    // An unknown id still opens the dialog, with an empty price and a button that can't be
    // pressed.
    const bool canBuy = pack && definition.IsComplete;
    UIUtils::SafeSetText(PriceText, pack ? pack->LocalizedCost : "");
    const int discount = DiscountOn(pack);
    UIUtils::SafeSetActive(Discount.Get(), discount > 0);
    UIUtils::SafeSetText(DiscountPercentageLabel, "-" + Localization::Translate("Format/Percent", discount));
    UIUtils::SafeSetInteractable(PurchaseButton, canBuy);
    UIUtils::SafeSetText(
        PremiumLandDescription,
        definition.IsComplete
            ? Localization::Translate("Script/PremiumLand_Description")
            : Localization::Translate("Script/PremiumLand_Description_Locked", definition.DragonPower));
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
}

void Component_NGUI_PremiumLand::Event_PurchaseButtonPressed() {
    const PremiumCurrencyPackDefinition* pack = PremiumLandPopupDefinition::PackOf(m_land);
    // The pack is looked up before this, so nothing after Hide reads the dialog's own fields.
    Hide();
    if (!Game::CanMakePurchase())
        return PopupFactory::ShowGenericPurchaseDisabled(true, PopupAdditionMode::STACK);
    if (pack) Billing::TryMakePurchase(*pack);
}

} // namespace game
