/*
 * Refills currencies with time, following rules from a table. Init turns the table's rows into
 * configs; OnLoad then puts the saved amounts into the wallet and adds records for configs that
 * have none, so Init has to come first. From then on Update credits the steps that have passed,
 * while OnCurrencyUpdated starts the wait when an amount drops below the soft cap. A record's
 * LastUpdateTimeS is the start of the running wait, with -1 for none. Waiting times and gem costs
 * are derived from the same record, config and wallet.
 */
#include "data/currencies/RenewableCurrencyManager.h"

#include "config/AXOManager.h"
#include "data/ExcelTextDataObject.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/ToPrice.h"
#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/VGServices.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

ENUM(Data_RenewableCurrencies, int, Currency_ID, Soft_Cap, Hard_Cap, New_Game_Initial_Amount, Refresh_Rate_S,
     Refresh_Amount, W2E_Refill_Type, W2E_Refill_Amount, Purchase_Refill_Type, Purchase_Refill_Amount,
     Purchase_Refill_Cost_Per_Unit_Time, Purchase_Refill_Cost_Unit_Time_S, Experiment_Id,
     Override_Refresh_Rate_Variable_Id, Override_Soft_Cap_Variable_Id, Override_W2E_Refill_Amount_Variable_Id,
     Override_Purchase_Cost_Variable_Id, Override_Purchase_Cost_Unit_Time_S_Variable_Id)

template <class E> E ParseOrThrow(const ExcelCellData& cell) {
    if (const auto member = engine::EnumParse<E>(cell.String())) return *member;
    throw engine::FormatError(cell.Place() + ": \"" + cell.String() + "\" is no " +
                              EnumTableOf(E{}).TypeName());
}

// In UTC: summer time and journeys change neither waits nor prices.
std::int64_t Now() {
    const ITimerService* timers = VGServices::GetTimerService();
    return (timers ? timers->UtcNow() : engine::Clock::UtcNow()).UnixSeconds();
}

} // namespace

RenewableCurrencyManager::RenewableCurrency::RenewableCurrency(const ExcelRowData& row) {
    using Column = Data_RenewableCurrencies;
    CurrencyID = ParseOrThrow<game::CurrencyID>(row[Column::Currency_ID]);
    HardCap = row[Column::Hard_Cap].Int32();
    InitialAmount = row[Column::New_Game_Initial_Amount].Int32();
    // At least 1: GetSecondsUntilFull divides by it, and with 0 Update would count its steps
    // without adding anything.
    RefreshAmount = std::max(row[Column::Refresh_Amount].Int32(), 1);
    W2ERefillType = ParseOrThrow<RefillType>(row[Column::W2E_Refill_Type]);
    PurchaseRefillType = ParseOrThrow<RefillType>(row[Column::Purchase_Refill_Type]);
    PurchaseRefillAmount = row[Column::Purchase_Refill_Amount].Int32();

    // All five share the row's experiment and differ in the variable. The number from the table is
    // kept beside them as the default.
    const auto overridable = [&row](Column value, Column variable) -> Overridable {
        return {row[value].Int32(), row[Column::Experiment_Id].String(), row[variable].String()};
    };
    m_softCap = overridable(Column::Soft_Cap, Column::Override_Soft_Cap_Variable_Id);
    m_refreshRateS = overridable(Column::Refresh_Rate_S, Column::Override_Refresh_Rate_Variable_Id);
    m_w2eRefillAmount =
        overridable(Column::W2E_Refill_Amount, Column::Override_W2E_Refill_Amount_Variable_Id);
    m_costPerUnitTime =
        overridable(Column::Purchase_Refill_Cost_Per_Unit_Time, Column::Override_Purchase_Cost_Variable_Id);
    m_costUnitTimeS = overridable(Column::Purchase_Refill_Cost_Unit_Time_S,
                                  Column::Override_Purchase_Cost_Unit_Time_S_Variable_Id);
}

int RenewableCurrencyManager::RenewableCurrency::Overridable::Value() const {
    // Asked anew on each call, so two calls needn't agree if the experiment's value changes in
    // between.
    return AXOManager::GetIntOrDefault(experimentId, variableId, raw);
}
int RenewableCurrencyManager::RenewableCurrency::SoftCap() const {
    return m_softCap.Value();
}
int RenewableCurrencyManager::RenewableCurrency::RefreshRateS() const {
    // Kept above 0 because Update divides by it.
    return std::max(m_refreshRateS.Value(), 1);
}
int RenewableCurrencyManager::RenewableCurrency::W2ERefillAmount() const {
    return m_w2eRefillAmount.Value();
}
int RenewableCurrencyManager::RenewableCurrency::PurchaseCostPerUnitTime() const {
    return m_costPerUnitTime.Value();
}
int RenewableCurrencyManager::RenewableCurrency::PurchaseCostUnitTimeS() const {
    // A divisor too, in GetRefillGemCost.
    return std::max(m_costUnitTimeS.Value(), 1);
}

RenewableCurrencyManager& RenewableCurrencyManager::Instance() {
    static RenewableCurrencyManager instance;
    return instance;
}

void RenewableCurrencyManager::Init() {
    m_configs.Clear();
    if (const auto* table = ExcelTextDataObject::Find<Data_RenewableCurrencies>())
        for (const ExcelRowData& row : table->Rows) {
            if (!row.HasValue(Data_RenewableCurrencies::Currency_ID)) continue;
            const auto config = std::make_shared<const RenewableCurrency>(row);
            if (!m_configs.Add(config->CurrencyID, config))
                row[Data_RenewableCurrencies::Currency_ID].Report(
                    "is there already, so this row is left out");
        }
    SystemEventManager& events = SystemEventManager::Instance();
    // Unsubscribing first keeps a second Init from leaving two subscriptions, which would report
    // each change twice.
    events.Unsubscribe(SystemEventType::CurrencyChanged,
                       {this, &RenewableCurrencyManager::OnCurrencyUpdated});
    events.Subscribe(SystemEventType::CurrencyChanged, {this, &RenewableCurrencyManager::OnCurrencyUpdated});
}

void RenewableCurrencyManager::OnLoad(SaveData_RenewableCurrencies saved) {
    m_saved = std::move(saved);
    // The wallet must have the saved amounts before InitializeRenewableCurrency reads them back
    // from it. Records without a config are restored too.
    for (const SaveData_RenewableCurrency& record : m_saved.RenewableCurrencies)
        Currencies::SetCurrencyAmount(record.CurrencyID, record.Amount, true);
    // A new player, or a currency added to the table since the last save, has no record yet.
    for (const auto& [currency, config] : m_configs)
        if (!FindRecord(currency)) m_saved.RenewableCurrencies.push_back({currency});
    for (SaveData_RenewableCurrency& record : m_saved.RenewableCurrencies)
        InitializeRenewableCurrency(record);
}

// The amounts are those of the wallet in the same save; the news of a change comes a frame later.
SaveData_RenewableCurrencies RenewableCurrencyManager::GetSaveDataObject() const {
    SaveData_RenewableCurrencies saved = m_saved;
    for (SaveData_RenewableCurrency& record : saved.RenewableCurrencies)
        record.Amount = Currencies::GetCurrencyAmount(record.CurrencyID);
    return saved;
}

void RenewableCurrencyManager::InitializeRenewableCurrency(SaveData_RenewableCurrency& record) {
    const RenewableCurrency* config = FindConfig(record.CurrencyID);
    if (!config) return; // it keeps its amount, but doesn't grow
    Currencies::ForceSetCurrencyCap(record.CurrencyID, config->SoftCap());
    Currencies::CurrencyNewGameAmounts.Set(record.CurrencyID, config->InitialAmount);
    // The starting amount is given once: DidInitialize is stored with the record, so a player who
    // spent everything doesn't get it again on the next load.
    if (!record.DidInitialize) Currencies::SetNewGameData_IndividualCurrency(record.CurrencyID);
    record.DidInitialize = true;
    record.Amount = Currencies::GetCurrencyAmount(record.CurrencyID);
    // Covers new records as well as a soft cap that has risen above the amount since the last
    // save. A wait already running keeps its start, so time away counts.
    if (record.LastUpdateTimeS == -1 && record.Amount < config->SoftCap()) record.LastUpdateTimeS = Now();
}

void RenewableCurrencyManager::Update() {
    const std::int64_t now = Now();
    for (SaveData_RenewableCurrency& record : m_saved.RenewableCurrencies) {
        const RenewableCurrency* config = FindConfig(record.CurrencyID);
        if (!config || record.LastUpdateTimeS == -1) continue;
        const std::int64_t missing = config->SoftCap() - Currencies::GetCurrencyAmount(record.CurrencyID);
        // Full, or above the soft cap through a reward: the wait ends, and OnCurrencyUpdated
        // begins a new one once the amount has dropped below the cap.
        if (missing <= 0) {
            record.LastUpdateTimeS = -1;
            continue;
        }
        // The clock was ahead then; or the save is damaged.
        record.LastUpdateTimeS = std::clamp<std::int64_t>(record.LastUpdateTimeS, 0, now);
        // Whole steps only. At a rate of 600 seconds, 1200 seconds give 2 steps; 599 give none and
        // leave the start untouched, so the wait goes on.
        const std::int64_t steps = (now - record.LastUpdateTimeS) / config->RefreshRateS();
        if (steps < 1) continue;
        // Limited to what is missing, so that a long absence doesn't go past the soft cap. The
        // product is 64 bits wide and is cut to int only after the limit.
        Currencies::UpdateCurrencyAmount(record.CurrencyID,
                                         int(std::min(missing, steps * config->RefreshAmount)));
        record.LastUpdateTimeS = now;
        VGSaveLoad::SavePlayerData();
    }
}

void RenewableCurrencyManager::OnCurrencyUpdated(const SystemEvent& event) {
    const CurrencyID* currency = event.DataAs<CurrencyID>();
    SaveData_RenewableCurrency* record = currency ? FindRecord(*currency) : nullptr;
    const RenewableCurrency* config = currency ? FindConfig(*currency) : nullptr;
    if (!record || !config) return;
    record->Amount = Currencies::GetCurrencyAmount(*currency);
    // A wait that is running isn't restarted, so spending again doesn't put off the next refill.
    // Ending it is left to Update.
    if (record->LastUpdateTimeS == -1 && record->Amount < config->SoftCap()) record->LastUpdateTimeS = Now();
}

const RenewableCurrencyManager::RenewableCurrency*
RenewableCurrencyManager::FindConfig(CurrencyID currency) const {
    const auto* config = m_configs.Find(currency);
    return config ? config->get() : nullptr;
}

const SaveData_RenewableCurrency* RenewableCurrencyManager::FindRecord(CurrencyID currency) const {
    for (const SaveData_RenewableCurrency& record : m_saved.RenewableCurrencies)
        if (record.CurrencyID == currency) return &record;
    return nullptr;
}
SaveData_RenewableCurrency* RenewableCurrencyManager::FindRecord(CurrencyID currency) {
    return const_cast<SaveData_RenewableCurrency*>(std::as_const(*this).FindRecord(currency));
}

int RenewableCurrencyManager::GetCurrencySoftMax(CurrencyID currency) const {
    const RenewableCurrency* config = FindConfig(currency);
    return config ? config->SoftCap() : 0;
}
int RenewableCurrencyManager::GetCurrencyHardMax(CurrencyID currency) const {
    const RenewableCurrency* config = FindConfig(currency);
    return config ? config->HardCap : 0;
}

int RenewableCurrencyManager::MissingAmount(CurrencyID currency) const {
    // Rewards can lift the amount above the soft cap, which would make the difference negative.
    return std::max(GetCurrencySoftMax(currency) - Currencies::GetCurrencyAmount(currency), 0);
}

std::int64_t RenewableCurrencyManager::GetSecondsUntilNextRenew(CurrencyID currency) const {
    const SaveData_RenewableCurrency* record = FindRecord(currency);
    const RenewableCurrency* config = FindConfig(currency);
    if (!record || !config || record->LastUpdateTimeS == -1) return 0;
    // A wait begun at 1000 with a rate of 600 has 150 seconds left at 1450. Once the refill is due
    // and Update hasn't run yet, the result is 0 or less.
    return record->LastUpdateTimeS + config->RefreshRateS() - Now();
}

std::int64_t RenewableCurrencyManager::GetSecondsUntilFull(CurrencyID currency) const {
    const SaveData_RenewableCurrency* record = FindRecord(currency);
    const RenewableCurrency* config = FindConfig(currency);
    const int missing = MissingAmount(currency);
    // GetRefillGemCost takes this 0 as nothing to pay for.
    if (!record || !config || record->LastUpdateTimeS == -1 || missing < 1) return 0;
    const int stepsAfterNext = (missing - config->RefreshAmount) / config->RefreshAmount;
    // The running step counts with its remaining time, the later ones with the full rate.
    return GetSecondsUntilNextRenew(currency) + std::int64_t(config->RefreshRateS()) * stepsAfterNext;
}

int RenewableCurrencyManager::GetRefillGemCost(CurrencyID currency) const {
    const RenewableCurrency* config = FindConfig(currency);
    const std::int64_t seconds = GetSecondsUntilFull(currency);
    if (!config || seconds <= 0) return 0;
    const std::int64_t unit = config->PurchaseCostUnitTimeS();
    // Units begun count in full: 601 seconds at a unit of 60 are 11 units, times the cost of one.
    // ToPrice holds a product beyond int at the largest int instead of letting it wrap.
    return ToPrice((seconds + unit - 1) / unit * config->PurchaseCostPerUnitTime());
}

int RenewableCurrencyManager::GetW2ERefillAmount(CurrencyID currency) const {
    const RenewableCurrency* config = FindConfig(currency);
    if (!config || config->W2ERefillType == RefillType::Unset) return 0;
    // Fixed gives the configured amount whatever is missing; Full gives just what is missing up to
    // the soft cap.
    return config->W2ERefillType == RefillType::Fixed ? config->W2ERefillAmount() : MissingAmount(currency);
}

int RenewableCurrencyManager::GetPurchaseRefillAmount(CurrencyID currency) const {
    const RenewableCurrency* config = FindConfig(currency);
    if (!config || config->PurchaseRefillType == RefillType::Unset) return 0;
    // PurchaseRefillAmount comes straight from the table; unlike the amount for a video, no
    // experiment replaces it.
    return config->PurchaseRefillType == RefillType::Fixed ? config->PurchaseRefillAmount
                                                           : MissingAmount(currency);
}

bool RenewableCurrencyManager::TryPurchaseCurrencyRefill(CurrencyID currency) {
    // The cost comes from the time still to wait, so it has to be read before the refill shortens
    // that.
    const int cost = GetRefillGemCost(currency);
    // On this way out nothing has been charged or refilled yet.
    if (!Currencies::EnsureGems(cost)) return false;
    const int amount = GetPurchaseRefillAmount(currency);
    Currencies::Charge(CurrencyID::Premium, cost);
    Currencies::UpdateCurrencyAmount(currency, amount);
    // Comes after both changes, so that this save has the charge as well as the refill.
    VGSaveLoad::SavePlayerData();
    return true;
}

} // namespace game
