#include "features/events/competition/BoosterShop.h"

#include "data/currencies/Currencies.h"
#include "engine/object/Register.h"
#include "levels/Goods.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_Modal_BoosterShop)
REGISTER_COMPONENT(Currency_Lives)

struct BoosterPrice {
    CurrencyID booster;
    int ofOne, ofBundle; // gems
};
static BoosterPrice PriceOfBooster(VGBoosterType type) {
    switch (type) {
    case VGBoosterType::BombSelected:
        return {CurrencyID::Booster_Bomb, Currencies::k_PremiumCostBomb, Currencies::k_PremiumCostBundleBomb};
    case VGBoosterType::SwapperSelected:
        return {CurrencyID::Booster_Swapper, Currencies::k_PremiumCostSwapper,
                Currencies::k_PremiumCostBundleSwapper};
    case VGBoosterType::ShovelSelected:
        return {CurrencyID::Booster_Shovel, Currencies::k_PremiumCostShovel,
                Currencies::k_PremiumCostBundleShovel};
    default: // none was chosen
        return {CurrencyID::Booster_Shovel, 5, 5};
    }
}

void Component_NGUI_Modal_BoosterShop::Show(VGBoosterType type) {
    m_type = type;
    UIUtils::SafeSetState(Booster, engine::EnumName(type));
    UIUtils::SafeSetText(labelCostOfOne, std::to_string(PriceOfBooster(type).ofOne));
    UIUtils::SafeSetText(labelCostOfBundle, std::to_string(PriceOfBooster(type).ofBundle));
    if (m_transitioner) m_transitioner->Show();
}
void Component_NGUI_Modal_BoosterShop::ClosePopup() {
    if (m_transitioner) m_transitioner->Hide();
}

void Component_NGUI_Modal_BoosterShop::OnPurchaseSingleClicked() {
    PurchaseAndCreditBooster(1, PriceOfBooster(m_type).ofOne);
}
void Component_NGUI_Modal_BoosterShop::OnPurchaseBundleClicked() {
    PurchaseAndCreditBooster(5, PriceOfBooster(m_type).ofBundle);
}

void Component_NGUI_Modal_BoosterShop::PurchaseAndCreditBooster(int quantity, int cost) {
    const Price price{CurrencyID::Premium, cost, EnumEconSpendType::BOOSTER_PURCHASE};
    const bool isBought = Goods{}.Give([&] {
        if (!price.TryPay()) return false;
        Currencies::Credit(PriceOfBooster(m_type).booster, quantity);
        return true;
    });
    if (isBought)
        AudioManager::Play(SoundClipId::SFX_BuyBoost);
    else
        Currencies::ShowNotEnoughPremiumCurrency();
    ClosePopup();
}

void Currency_Lives::Tick() {
    UIUtils::SafeSetText(label, std::to_string(Currencies::GetCurrencyAmount(CurrencyID::Life)));
}

} // namespace game
