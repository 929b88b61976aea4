/*
 * Turns the server's answer to a code into money gained or money taken back, once for each code.
 * Complete finds the currency by the product's name and passes on to Credit or TakeBack. Both set
 * the code's mark inside Goods::Give, so that the mark and the money belong to the same step, and
 * send their event only when that step succeeded.
 */
#include "features/crm/CRMRedeemCode.h"

#include "data/currencies/Currencies.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "features/crm/CRMEvents.h"
#include "levels/GivenOnce.h"
#include "levels/Goods.h"
#include "texts/Localization.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

struct CodeProduct {
    const char* name;
    CurrencyID currency;
    const char* nameInEvents;
};
// The first name is matched against the server's product, the last one goes into events. They can
// differ: "halcyra_dust" is reported as "dragon_dust".
constexpr CodeProduct k_codeProducts[]{{"halcyra_gem", CurrencyID::Premium, "gem"},
                                       {"halcyra_coin", CurrencyID::Emblems, "coin"},
                                       {"halcyra_stone", CurrencyID::Stone, "stone"},
                                       {"halcyra_dust", CurrencyID::Dust, "dragon_dust"}};

// Upper case makes "abc1" and "ABC1" the same code. Asking and claiming both go through here; a
// mark built elsewhere in another way would let a code count twice.
static std::string MarkOfCode(const std::string& code) {
    return "code:" + engine::ToUpper(code);
}
bool CRMRedeemCode::WasRedeemed(const std::string& code) {
    return GivenOnce::Has(MarkOfCode(code));
}

static void ShowWhatCame(const CodeProduct& product, int amount) {
    const auto text = [&](const char* term) {
        return Localization::Translate(term, Localization::Number(amount),
                                       Currencies::GetCurrencyLocKey(product.currency, true));
    };
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(text("Script/GemCredit_Header"),
                                                                             text("Script/GemCredit_Body")));
}

static bool Credit(const CodeProduct& product, const RedeemedCodeData& data) {
    const Goods goods{.currencies = {{product.currency, data.amount}},
                      .source = ItemSource::FromRedeem(),
                      .earned = EnumEconEarnType::CRM_CODE_REDEEM,
                      .bubbleSource = LootOrbSource::CRM};
    // The claim fails for a code that already has its mark. Then neither the event nor the popup
    // follows.
    if (!goods.Give([&] { return GivenOnce::Claim(MarkOfCode(data.code)); })) return false;
    CRMEvents::SendCRMCodeEvent("econ_earn", product.nameInEvents, data.amount, data.code);
    ShowWhatCame(product, data.amount);
    return true;
}

static bool TakeBack(const CodeProduct& product, const RedeemedCodeData& data) {
    // The goods are empty because nothing is given; Give is used here so that the charge and the
    // mark are made within it.
    const bool isTaken = Goods{}.Give([&] {
        // The balance is checked first. A player with too little keeps the code unmarked, so it
        // can still be completed later.
        if (!Currencies::CanAfford(product.currency, data.amount) || !GivenOnce::Claim(MarkOfCode(data.code)))
            return false;
        Currencies::Charge(product.currency, data.amount); // an event of its own tells of it
        return true;
    });
    if (isTaken) CRMEvents::SendCRMCodeEvent("econ_spend", product.nameInEvents, data.amount, data.code);
    return isTaken;
}

bool CRMRedeemCode::Complete(const RedeemedCodeData& data) {
    constexpr std::string_view k_return = "_return";
    const bool isReturn = data.product.ends_with(k_return);
    // "halcyra_gem_return" loses its last 7 letters and finds "halcyra_gem". The amount is above 0
    // for returns as well; the ending alone tells that it is taken.
    const std::string name = data.product.substr(0, data.product.size() - (isReturn ? k_return.size() : 0));
    const auto product = std::ranges::find(k_codeProducts, name, &CodeProduct::name);
    if (product == std::end(k_codeProducts) || !data.IsValid()) return false;
    return isReturn ? TakeBack(*product, data) : Credit(*product, data);
}

} // namespace game
