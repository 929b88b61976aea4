// A video or gems fill a renewable currency at once.
#include "data/currencies/RenewableCurrencyManager.h"

#include "data/currencies/Currencies.h"
#include "engine/base/Text.h"
#include "features/ads/Component_UGUI_ModalDialogW2EOrPurchase.h"
#include "features/ads/W2EManager.h"
#include "game/Game.h"
#include "texts/Localization.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

// The amount is read when the reward is given and not at the tap, so it fits what is missing by
// then. The action returns whether it gave anything. The failure message is only for a video that
// didn't start.
void RenewableCurrencyManager::TryW2ERefillCurrency(CurrencyID currency) {
    const bool isStarted = W2EManager::Instance().TryPlayW2EVideo(
        W2EManager::Feature::RefillRenewableCurrency, GetRefillGemCost(currency), [this, currency] {
            const int amount = GetW2ERefillAmount(currency); // none is missing if it filled up meanwhile
            if (amount > 0) Currencies::UpdateCurrencyAmount(currency, amount);
            return amount > 0;
        });
    if (!isStarted) PopupFactory::ShowMessage("Ads/Failed_Title", "Ads/Failed_Body");
}

void RenewableCurrencyManager::ShowRefillCurrencyPopup(CurrencyID currency,
                                                       std::function<void()> onCurrencyRefillW2e,
                                                       std::function<void(int)> onCurrencyRefillPurchase) {
    // For a currency that doesn't renew, or one that is already full, no popup opens and neither
    // callback runs.
    if (!IsRenewableCurrency(currency) || MissingAmount(currency) < 1) return;
    const int cost = GetRefillGemCost(currency);
    // Puts the currency's name and the amount at this moment into a translated text. It may
    // capture by reference because it is used only within this call; the callbacks below copy what
    // they need, as the popup outlives the call.
    const auto text = [&](const char* term) {
        std::string filled = Localization::Translate(term);
        filled = engine::ReplaceAll(std::move(filled), "{Currency}",
                                    Currencies::GetCurrencyLocKey(currency, false));
        return engine::ReplaceAll(std::move(filled), "{Amount}",
                                  std::to_string(GetW2ERefillAmount(currency)));
    };
    auto popup = std::make_shared<ModalW2EOrPurchaseDefinition>();
    // Decided once, when the popup opens. If the video is gone by the tap, TryW2ERefillCurrency
    // shows its failure message instead.
    popup->W2EEnabled =
        W2EManager::Instance().IsW2EAvailable(W2EManager::Feature::RefillRenewableCurrency, cost);
    popup->PurchaseEnabled = Game::CanMakePurchase();
    popup->HeaderText = text("Dialogs/Title/Modal_W2EOrPurchase");
    popup->W2EHeaderText = text("Dialogs/Desc/Modal_W2EOrPurchase");
    popup->PurchaseHeaderText = text("Dialogs/Desc/Modal_W2EOrPurchase_Refill");
    popup->W2EIcon = popup->PurchaseIcon = Currencies::CurrencyIconPrefabs[currency];
    popup->PurchaseCost = cost;
    // The caller's function is optional. It runs once the attempt to start the video returns, and
    // isn't told how that went.
    popup->W2ECallback = [=, this] {
        TryW2ERefillCurrency(currency);
        if (onCurrencyRefillW2e) onCurrencyRefillW2e();
    };
    popup->PurchaseCallback = [=, this] {
        // Read before the purchase, since afterwards the price would be that of what is missing
        // then. If the popup showed 10 and the price is 8 at the tap, the callback gets 8. A
        // failed purchase doesn't call it.
        const int price = GetRefillGemCost(currency); // it falls while the player thinks
        if (TryPurchaseCurrencyRefill(currency) && onCurrencyRefillPurchase) onCurrencyRefillPurchase(price);
    };
    PopupManager::Show(popup, PopupAdditionMode::STACK);
}

} // namespace game
