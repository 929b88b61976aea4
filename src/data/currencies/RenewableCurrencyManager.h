#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/base/OrderedMap.h"
#include "save/records/shop/SaveData_RenewableCurrencies.h"

#include <functional>
#include <memory>
#include <string>

namespace game {

class ExcelRowData;
struct SystemEvent;

// Currencies that refill by themselves up to a soft cap; rewards may push them on to a hard cap. The amounts
// lie in the wallet, whose cap is the soft one.
class RenewableCurrencyManager {
public:
    static RenewableCurrencyManager& Instance();

    // Reads the rules, if there are any. Throws FormatError for one that names no such currency.
    void Init();
    void Update(); // every frame, once a game is loaded

    // A new player starts with empty records.
    void OnLoad(SaveData_RenewableCurrencies saved);
    SaveData_RenewableCurrencies GetSaveDataObject() const;

    bool IsRenewableCurrency(CurrencyID currency) const { return FindRecord(currency) != nullptr; }
    int GetCurrencySoftMax(CurrencyID currency) const;
    int GetCurrencyHardMax(CurrencyID currency) const;
    std::int64_t GetSecondsUntilNextRenew(CurrencyID currency) const; // 0 or less when that is due
    std::int64_t GetSecondsUntilFull(CurrencyID currency) const;

    // Refilling at once, for a rewarded video or for gems.
    int GetRefillGemCost(CurrencyID currency) const;
    int GetW2ERefillAmount(CurrencyID currency) const;
    int GetPurchaseRefillAmount(CurrencyID currency) const;
    // False, and the shop for gems, without enough of them.
    bool TryPurchaseCurrencyRefill(CurrencyID currency);
    // The videos define the next two.
    void TryW2ERefillCurrency(CurrencyID currency);
    // Offers both, unless the currency is full. The first action runs when a video was asked for, the second
    // with the price when gems were spent.
    void ShowRefillCurrencyPopup(CurrencyID currency, std::function<void()> onCurrencyRefillW2e = {},
                                 std::function<void(int)> onCurrencyRefillPurchase = {});

private:
    ENUM_IN_CLASS(RefillType, int, Unset = 0, Full, Fixed)

    // One row of the table. Experiments may replace some of its values.
    struct RenewableCurrency {
        explicit RenewableCurrency(const ExcelRowData& row);
        int SoftCap() const;
        int RefreshRateS() const;
        int W2ERefillAmount() const;
        int PurchaseCostPerUnitTime() const;
        int PurchaseCostUnitTimeS() const;

        game::CurrencyID CurrencyID;
        int HardCap, InitialAmount, RefreshAmount, PurchaseRefillAmount;
        RefillType W2ERefillType, PurchaseRefillType;

    private:
        struct Overridable {
            int raw;
            std::string experimentId, variableId;
            int Value() const;
        };
        Overridable m_softCap, m_refreshRateS, m_w2eRefillAmount, m_costPerUnitTime, m_costUnitTimeS;
    };

    const RenewableCurrency* FindConfig(CurrencyID currency) const;
    SaveData_RenewableCurrency* FindRecord(CurrencyID currency);
    const SaveData_RenewableCurrency* FindRecord(CurrencyID currency) const;
    void InitializeRenewableCurrency(SaveData_RenewableCurrency& record);
    void OnCurrencyUpdated(const SystemEvent& event);
    int MissingAmount(CurrencyID currency) const;

    engine::OrderedMap<CurrencyID, std::shared_ptr<const RenewableCurrency>> m_configs;
    SaveData_RenewableCurrencies m_saved;
};

} // namespace game
