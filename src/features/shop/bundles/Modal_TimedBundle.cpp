/*
 * Fills the dialog that sells one bundle, and puts the button that opens it on the screen of the
 * camp. The dialog works on its own copy of the bundle but asks BundleService for time and
 * purchase state, so it closes itself when either changes. Buying goes straight through
 * BundleService for gems, or through Billing for money. The button asks for the bundle on sale
 * anew each time and so needs no state of its own.
 */
#include "features/shop/bundles/Modal_TimedBundle.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "data/currencies/Currencies.h"
#include "data/time/Timer.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/items/Component_NGUI_CRMOfferMenu_Item.h"
#include "game/Game.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Modal_TimedBundle)

void Modal_TimedBundle::Fill(const ModalTimedBundleDefinition& definition) {
    const BundleData& bundle = definition.bundleData;
    // Equal items share one card with their number: a chest with A, B and A shows A twice and B
    // once.
    engine::OrderedMap<std::string, int> counts;
    for (const std::string& item : bundle.Items) ++counts[item];
    if (bundle.Gems > 0) counts["Premium_2_Root"] = bundle.Gems;
    for (const auto& [item, count] : counts)
        if (const engine::Object* card = engine::Template::Create("NGUI_CRM_Offer_Menu_Item", Things))
            card->Get<Component_NGUI_CRMOfferMenu_Item>()->SetInfo({.ItemId = item, .Amount = count}, false);
    if (Chest) Chest->CreateLayeredObject(bundle.Chest);
    const PremiumCurrencyPackDefinition* pack = bundle.GetPack();
    UIUtils::SafeSetActive(gemIcon.Get(), bundle.IsForGems());
    // The price in gems comes first, then the store's own text for the pack. With neither, the
    // button stays without a price.
    UIUtils::SafeSetText(buttonLabel, bundle.IsForGems() ? Localization::Number(bundle.GetPremiumCost())
                                      : pack             ? pack->LocalizedCost
                                                         : "");
    UIUtils::SafeSetText(Discount, Localization::Translate("Script/Discount_Off", "85%"));
    // The function holds a copy of the bundle, so it doesn't depend on the definition passed to
    // Fill.
    if (timer) timer->Show([bundle] { return BundleService::SecondsLeft(bundle); }, true);
}

void Modal_TimedBundle::Tick() {
    // Also closes when the bundle was bought in the meantime, since an owned one isn't
    // purchasable.
    if (IsShowing() && !BundleService::IsBundlePurchasable(Bundle())) Hide(); // its time is over
}

void Modal_TimedBundle::OnPurchase() {
    // A copy, because the bundle is still needed after Hide, when the dialog may let go of its
    // definition.
    const BundleData bundle = Bundle();
    if (!Game::CanMakePurchase())
        return PopupFactory::ShowGenericPurchaseDisabled(true, PopupAdditionMode::STACK);
    // The dialog goes before the store is asked. What was bought comes later through the pack's
    // contents, not from here.
    if (!bundle.IsForGems()) {
        Hide();
        if (const PremiumCurrencyPackDefinition* pack = bundle.GetPack()) Billing::TryMakePurchase(*pack);
        return;
    }
    // Asked first so that a lack of gems leads to the offer below; BuyForGems makes the payment
    // itself and checks again that the bundle isn't owned.
    if (Currencies::CanAfford(CurrencyID::Premium, bundle.GetPremiumCost())) {
        BundleService::BuyForGems(bundle);
        return Hide();
    }
    BundleService::SendTimedBundleEvent(bundle, "purchase_fail");
    Currencies::ShowNotEnoughPremiumCurrency();
}

// --- Its button on the screen ---

static double BundleSecondsLeft() {
    // No bundle for sale counts as 0 seconds, which is what hides the button.
    const BundleData* bundle = BundleService::BundleForSale();
    return bundle ? BundleService::SecondsLeft(*bundle) : 0;
}
static void ShowBundleForSale() {
    // The bundle may have gone between the last look at the button and the click; then nothing
    // opens.
    if (const BundleData* bundle = BundleService::BundleForSale())
        PopupManager::Show(std::make_shared<ModalTimedBundleDefinition>(*bundle), PopupAdditionMode::STACK);
}
static HudCaption BundleTime() {
    return {.text = Timer::GetDisplayString(engine::TimeSpan::FromSeconds(BundleSecondsLeft()), 2)};
}
static const HudButton s_bundleButton({.look = "hud/OfferBundle",
                                       .group = HudGroup::Now,
                                       .order = 3,
                                       .places = {HudButtonInfo::InHomeCampLevel},
                                       .applies = [] { return BundleSecondsLeft() > 0; },
                                       .caption = BundleTime,
                                       .secondsLeft = BundleSecondsLeft,
                                       .clicked = ShowBundleForSale});

} // namespace game
