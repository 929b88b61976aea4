#include "shop/Billing.h"

#include "data/InnerMetrics.h"
#include "data/Currencies.h"
#include "data/TimeStamp.h"
#include "engine/base/Pending.h"
#include "engine/base/TextFormat.h"
#include "platform/store/LocalStore.h"
#include "presentation/Localization.h"
#include "save/engine/VGSaveLoad.h"
#include "shop/PremiumCurrencyPackDefinition.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"

namespace game {
namespace {

platform::LocalStore s_store;
bool s_isReady = false, s_isTransactionInProgress = false;

void TakePrices(const std::vector<platform::Store::Product>& products) {
    for (PremiumCurrencyPackDefinition& pack : PremiumCurrencyPackDefinition::Definitions)
        for (const platform::Store::Product& product : products)
            if (product.id == pack.PackID) pack.LocalizedCost = product.price;
    s_isReady = true;
}

void GiveGems(int amount) {
    Currencies::Credit(CurrencyID::Premium, amount, EnumEconEarnType::IAP);
    SaveData_InnerMetrics& metrics = InnerMetrics::Data();
    metrics.GemsPurchased += amount;
    ++metrics.NumPurchasesMade;
    metrics.TimeStamp_MostRecentSpend = TimeStamp().GetSaveDataObject();
    VGSaveLoad::SaveEssentials(true);
    PopupManager::Show(
        ModalGeneric1ButtonDefinition::Presets::Simple1Button(
            "Script/Dialog_BoughtGems_Title",
            engine::FormatText(Localization::Translate("Script/Dialog_BoughtGems_Body"), amount)),
        PopupAdditionMode::STACK);
}

} // namespace

void Billing::Initialize() {
    PremiumCurrencyPackDefinition::LoadDefinitions();
    std::vector<std::string> ids;
    for (const PremiumCurrencyPackDefinition& pack : PremiumCurrencyPackDefinition::Definitions)
        ids.push_back(pack.PackID);
    s_store.Connect(std::move(ids), TakePrices);
}

bool Billing::Ready() {
    return s_isReady;
}

void Billing::TryMakePurchase(const PremiumCurrencyPackDefinition& pack) {
    if (std::exchange(s_isTransactionInProgress, true)) return;
    PENDING("only gems are sold for money: no land, bundles or passes");
    s_store.Purchase(pack.PackID, [gems = pack.NumberOfGems](bool isBought) {
        s_isTransactionInProgress = false;
        if (isBought)
            GiveGems(gems);
        else
            HandleFailBillingNotReady(PopupAdditionMode::STACK);
    });
}

void Billing::HandleFailBillingNotReady(PopupAdditionMode mode) {
    PopupFactory::ShowGenericPurchaseFailed(true, mode);
}

} // namespace game
