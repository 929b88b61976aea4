#include "save/records/SaveData_PlayerData.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "data/currencies/ChaliceTestManager.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/PermaCostIncManager.h"
#include "data/currencies/RenewableCurrencyManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "save/engine/VGSyncObject.h"
#include "save/records/PlayerSection.h"

#include <algorithm>
#include <cmath>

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

// Nobody has less room than a new player, though there was less when he began.
int LeastCap(CurrencyID currency) {
    return currency == CurrencyID::Energy ? ChaliceTestManager::GetChaliceCap()
                                          : Globals::CurrencyBaseStorageAmounts[currency];
}

void ApplyWallet(const SaveData_PlayerData& saved) {
    for (const auto& [currency, amount, cap] : k_wallet)
        Currencies::ForceSetCurrencyCap(currency, std::max(saved.*cap, LeastCap(currency)));
    if (saved.m_cap_energy < 1) VGAnalyticsHelper::SendReadjustChaliceCapEvent(); // an old fault
    for (const auto& [currency, amount, cap] : k_wallet)
        Currencies::SetCurrencyAmount(currency, saved.*amount, true);
    if (saved.m_saveDataNextEnergyTimestamp)
        Currencies::s_nextEnergyTime = TimeStamp(*saved.m_saveDataNextEnergyTimestamp);
    Currencies::SetCurrencyAmount(CurrencyID::DragonMission_Energy, 0, true); // of a former game
    RenewableCurrencyManager::Instance().OnLoad(saved.RenewableCurrenciesSaveData);
    PermaCostIncManager::InitFromSaveData(saved.m_permaCostIncs.value_or(SaveData_PermaCostIncs()));
}

int DaysSince(std::int64_t savedTime) {
    const auto seconds = double(TimeStamp::GetUnixEpochSeconds() - savedTime);
    return savedTime > 0 ? std::max(0, int(std::nearbyint(seconds / TimeStamp::k_SECONDS_IN_DAY))) : 0;
}

std::string LevelToReturnTo() {
    if (Game::GameState() == GameStateID::GameLoad) return Game::GamePreviouslyExitedOnLevelID;
    const bool isPlaying =
        Game::InLevelOrHome() && !Game::IsChangingScenes && Game::CurrentLevel()->CanBeSaved();
    return isPlaying ? Game::CurrentLevel()->ID : "";
}

} // namespace

SaveData_PlayerData SaveData_PlayerData::GetSaveDataObject() {
    SaveData_PlayerData saved = s_applied;
    SaveWallet(saved);
    saved.m_scrollLock = Game::ScrollLock_SavedState;
    saved.m_unlockedAnyCamps = Level::UnlockedAnyCamps;
    saved.SavedInLevelId = LevelToReturnTo();
    saved.WasSavedInLevel = !saved.SavedInLevelId.empty();
    for (const auto& [name, section] : PlayerSection::All()) section.Save(saved);
    return saved;
}

void SaveData_PlayerData::AfterImport(const VGSyncObject& document) {
    m_lastSavedTime = document.GetValue(VGSyncObject::TimestampKey).ToLong();
}

void SaveData_PlayerData::InitGameWithLoadedPlayerData() const {
    s_applied = *this;
    Game::DaysSinceLastSession = DaysSince(m_lastSavedTime);
    ApplyWallet(*this);
    Game::ScrollLock_SavedState = m_scrollLock;
    Level::UnlockedAnyCamps = m_unlockedAnyCamps;
    Game::GamePreviouslyExitedOnLevelID = WasSavedInLevel ? SavedInLevelId : "";
    for (const auto& [name, section] : PlayerSection::All()) section.Restore(*this);
}

} // namespace game
