/*
 * Shows a price with its currency, or the word for free when the price is zero or less.
 */
#include "ui/widgets/PriceTag.h"

#include "data/currencies/Currencies.h"
#include "engine/anim/StateSwitch.h"
#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(PriceTag)

void PriceTag::Show(CurrencyID currency, int price) {
    // The order spares the lookup: a price of 0 or the premium currency counts as affordable
    // without asking Currencies.
    const bool canAfford =
        price <= 0 || currency == CurrencyID::Premium || Currencies::CanAfford(currency, price);
    UIUtils::SafeSetActive(Currency.Get(), price > 0);
    // The switch needs states named like the enumerators, so renaming one means renaming its
    // state.
    UIUtils::SafeSetState(Currency, engine::EnumName(currency));
    UIUtils::SafeSetState(Look, canAfford ? "CanAfford" : "CannotAfford");
    UIUtils::SafeSetText(Price, price > 0 ? Localization::Number(price)
                                          : Localization::Translate("Script/FreeExclamation"));
    constexpr auto dark = engine::Color::Rgb(0x1d1328), red = engine::Color::Rgb(0xe0203c);
    UIUtils::SafeSetColor(Price, canAfford ? dark : red);
}

} // namespace game
