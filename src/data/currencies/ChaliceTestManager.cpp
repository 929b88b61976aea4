/*
 * Lets an experiment override the energy numbers. SetChaliceData checks the JSON and writes it to
 * the key-value store; GetChaliceData parses the stored text and caches the result, and the
 * getters take their value from there or fall back to the number of the caller or the table. They
 * share one cache, which SetChaliceData empties after writing.
 */
#include "data/currencies/ChaliceTestManager.h"

#include "config/HCConsts.h"
#include "data/Globals.h"
#include "engine/base/Log.h"
#include "engine/json/JsonMapping.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr const char* k_storeKey = HCConsts::SETTINGS__KEY__CHALICE_DATA;

// Empty until stored data has been parsed; a missing or broken text isn't remembered, so the next
// call reads the store again.
std::optional<ChaliceTestData>& Cache() {
    static std::optional<ChaliceTestData> cache;
    return cache;
}

int ValueOr(std::optional<int> ChaliceTestData::* member, int fallback) {
    const ChaliceTestData* data = ChaliceTestManager::GetChaliceData();
    return data ? (data->*member).value_or(fallback) : fallback;
}

} // namespace

const ChaliceTestData* ChaliceTestManager::GetChaliceData() {
    // The pointer leads into the cache, so it doesn't outlive the next successful SetChaliceData.
    if (Cache()) return &*Cache();
    IPersistencyService* store = VGServices::GetDB();
    const std::string text = store ? store->GetString(k_storeKey) : "";
    if (text.empty()) return nullptr;
    try {
        return &Cache().emplace(FromJson<ChaliceTestData>(ParseJson(text)));
    } catch (const Error& error) {
        Log::Error(std::string("[CHALICE] Exception while deserialing chalice data: ") + error.what());
        return nullptr;
    }
}

void ChaliceTestManager::SetChaliceData(const Json& abDatumValue) {
    try {
        if (!abDatumValue.is_object()) throw JsonError("expected an object");
        // Whatever FromJson refuses throws here, before the stored value is overwritten.
        const Json checked = ToJson(FromJson<ChaliceTestData>(abDatumValue));
        if (IPersistencyService* store = VGServices::GetDB())
            store->SetString(k_storeKey, JsonText(checked), true);
        Cache().reset();
    } catch (const Error& error) {
        Log::Error(std::string("[CHALICE] Invalid chalice data received from ab test: ") + error.what());
    }
}

int ChaliceTestManager::GetChaliceCap() {
    return ValueOr(&ChaliceTestData::chaliceCap, Globals::CurrencyBaseStorageAmounts[CurrencyID::Energy]);
}
int ChaliceTestManager::GetChaliceStartingCount() {
    // With a base amount of 5 the default start is 13, above the default cap of 5.
    return ValueOr(&ChaliceTestData::startingChaliceCount,
                   Globals::CurrencyBaseStorageAmounts[CurrencyID::Energy] + 8);
}
int ChaliceTestManager::GetChaliceRefreshDurationInSeconds(int defaultDuration) {
    return ValueOr(&ChaliceTestData::chaliceRefreshDurationSeconds, defaultDuration);
}
int ChaliceTestManager::GetChaliceCostForLevel(const std::string& levelId, int defaultCost) {
    const ChaliceTestData* data = GetChaliceData();
    return data ? data->chaliceCostByLevelId.GetOr(levelId, defaultCost) : defaultCost;
}

} // namespace game
