#include "save/records/SaveData_PlayerData.h"

#include "ads/W2EManager.h"
#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/VGAlarmClockManager.h"
#include "data/Currencies.h"
#include "data/Globals.h"
#include "data/PermaCostIncManager.h"
#include "data/RenewableCurrencyManager.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "game/Game.h"
#include "game/HCConsts.h"
#include "game/VGServices.h"
#include "levels/Level.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "shop/FlyByShopsManager.h"
#include "shop/ShopSaveManager.h"

namespace game {
namespace {

// What lies in the save of parts of the game that haven't started yet, or aren't there any more, must come
// through: each new record begins with the last one.
SaveData_PlayerData s_applied;

constexpr struct {
    CurrencyID currency;
    int SaveData_PlayerData::*amount, SaveData_PlayerData::*cap;
} k_wallet[] = {
    {CurrencyID::Emblems, &SaveData_PlayerData::m_emblems, &SaveData_PlayerData::m_cap_emblems},
    {CurrencyID::Stone, &SaveData_PlayerData::m_stone, &SaveData_PlayerData::m_cap_stone},
    {CurrencyID::Premium, &SaveData_PlayerData::m_premium, &SaveData_PlayerData::m_cap_premium},
    {CurrencyID::Energy, &SaveData_PlayerData::m_energy, &SaveData_PlayerData::m_cap_energy},
    {CurrencyID::Dust, &SaveData_PlayerData::m_dust, &SaveData_PlayerData::m_cap_dust},
};

void SaveWallet(SaveData_PlayerData& saved) {
    for (const auto& [currency, amount, cap] : k_wallet) {
        saved.*amount = Currencies::GetCurrencyAmount(currency);
        saved.*cap = Currencies::GetCurrencyCapWithoutBoost(currency);
    }
    if (Currencies::s_nextEnergyTime)
        saved.m_saveDataNextEnergyTimestamp = Currencies::s_nextEnergyTime->GetSaveDataObject();
    saved.m_permaCostIncs = PermaCostIncManager::GetSaveDataObject();
    saved.RenewableCurrenciesSaveData = RenewableCurrencyManager::Instance().GetSaveDataObject();
}

void ApplyWallet(const SaveData_PlayerData& saved) {
    for (const auto& [currency, amount, cap] : k_wallet)
        Currencies::ForceSetCurrencyCap(currency, saved.*cap);
    if (saved.m_cap_energy < 1) { // an old fault
        Currencies::ForceSetCurrencyCap(CurrencyID::Energy,
                                        Globals::CurrencyBaseStorageAmounts[CurrencyID::Energy]);
        VGAnalyticsHelper::SendReadjustChaliceCapEvent();
    }
    for (const auto& [currency, amount, cap] : k_wallet)
        Currencies::SetCurrencyAmount(currency, saved.*amount, true);
    if (saved.m_saveDataNextEnergyTimestamp)
        Currencies::s_nextEnergyTime = TimeStamp(*saved.m_saveDataNextEnergyTimestamp);
    RenewableCurrencyManager::Instance().OnLoad(saved.RenewableCurrenciesSaveData);
    if (saved.m_permaCostIncs) PermaCostIncManager::InitFromSaveData(*saved.m_permaCostIncs);
}

// The den's chest lives in the key-value store.
namespace Chest = HCConsts::DenChestEventKeys;

void SaveDenChest(SaveData_PlayerData& saved) {
    IPersistencyService* store = VGServices::GetDB();
    if (!store) return;
    saved.m_claimableDenChestData = store->GetInt(Chest::CLAIMABLE_DEN_CHEST);
    saved.m_denChestBecomeEligible = store->GetBool(Chest::DEN_CHEST_PASSED_ELIGIBILITY);
    saved.m_claimableDenChestLeaderboardID = store->GetString(Chest::CLAIMABLE_DENCHEST_LEADERBOARD_ID);
    saved.m_firstProgressDenID = store->GetString(Chest::FIRST_PROGRESS_DEN_ID);
    saved.m_hasMadeChestProgress = store->GetBool(Chest::HAS_MADE_PROGRESS);
    saved.m_expectedDenChestEndNotificationID = store->GetString(Chest::EXPECTED_END_NOTIFICATION_ID);
}

void ApplyDenChest(const SaveData_PlayerData& saved) {
    IPersistencyService* store = VGServices::GetDB();
    if (!store) return;
    store->SetInt(Chest::CLAIMABLE_DEN_CHEST, saved.m_claimableDenChestData);
    store->SetBool(Chest::DEN_CHEST_PASSED_ELIGIBILITY, saved.m_denChestBecomeEligible);
    store->SetString(Chest::CLAIMABLE_DENCHEST_LEADERBOARD_ID, saved.m_claimableDenChestLeaderboardID);
    store->SetString(Chest::FIRST_PROGRESS_DEN_ID, saved.m_firstProgressDenID);
    store->SetBool(Chest::HAS_MADE_PROGRESS, saved.m_hasMadeChestProgress);
    store->SetString(Chest::EXPECTED_END_NOTIFICATION_ID, saved.m_expectedDenChestEndNotificationID);
    store->PersistData();
}

std::string LevelToReturnTo() {
    if (Game::GameState() == GameStateID::GameLoad) return Game::GamePreviouslyExitedOnLevelID;
    const bool isPlaying =
        Game::InLevelOrHome() && !Game::IsChangingScenes && !Game::CurrentLevel()->VictoryIsLockedIn();
    return isPlaying ? Game::CurrentLevel()->ID : "";
}

} // namespace

// A feature that keeps something in this record adds its line to both of these.
SaveData_PlayerData SaveData_PlayerData::GetSaveDataObject() {
    SaveData_PlayerData saved = s_applied;
    SaveWallet(saved);
    saved.m_shopData = ShopSaveManager::GetSaveDataObject();
    saved.m_scrollLock = Game::ScrollLock_SavedState;
    saved.m_unlockedAnyCamps = Level::UnlockedAnyCamps;
    saved.SavedInLevelId = LevelToReturnTo();
    saved.WasSavedInLevel = !saved.SavedInLevelId.empty();
    saved.DragonHouseData = DragonHouseManager::SaveData;
    saved.totalSleepReduction = VGAlarmClockManager::TotalSleepReduction;
    saved.FlyByShopsSaveData = FlyByShopsManager::SaveData;
    saved.W2ESaveData = W2EManager::Instance().GetSaveDataObject();
    SaveDenChest(saved);
    return saved;
}

void SaveData_PlayerData::InitGameWithLoadedPlayerData() const {
    s_applied = *this;
    ApplyWallet(*this);
    if (m_shopData) ShopSaveManager::InitFromSaveData(*m_shopData);
    Game::ScrollLock_SavedState = m_scrollLock;
    Level::UnlockedAnyCamps = m_unlockedAnyCamps;
    Game::GamePreviouslyExitedOnLevelID = WasSavedInLevel ? SavedInLevelId : "";
    DragonHouseManager::SaveData = DragonHouseData;
    VGAlarmClockManager::TotalSleepReduction = totalSleepReduction;
    FlyByShopsManager::SaveData = FlyByShopsSaveData;
    W2EManager::Instance().OnLoad(W2ESaveData.value_or(SaveData_W2E()));
    ApplyDenChest(*this);
}

} // namespace game
