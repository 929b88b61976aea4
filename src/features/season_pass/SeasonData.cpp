#include "features/season_pass/SeasonData.h"

#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "features/season_pass/SeasonBeaconManager.h"
#include "framework/infra/VGJson.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

// Texts of the season may be terms, or stand as they are.
static std::string TranslatedOrPlain(const std::string& text) {
    const std::string translated = Localization::Translate(text);
    return translated.empty() ? text : translated;
}

const SeasonQuestRewardData& SeasonQuestData::GetReward(bool isGold) const {
    const auto& perLevel = PerLevel(isGold);
    if (perLevel.empty() || !SeasonBeaconManager::IsPlayerInTest()) return isGold ? RoyalReward : FreeReward;
    return perLevel[std::size_t(SeasonBeaconManager::GetLevelFor(isGold, Id, int(perLevel.size()) - 1))];
}

const SeasonQuestRewardData* SeasonQuestData::GetBetterReward(bool isGold) const {
    const auto& perLevel = PerLevel(isGold);
    if (!SeasonBeaconManager::IsPlayerInTest() || SeasonBeaconManager::IsMaxLevelReached() ||
        SeasonBeaconManager::GetRewardClaimLevel(isGold, Id) >= 0)
        return nullptr;
    const auto next = std::size_t(SeasonBeaconManager::BeaconLevel()) + 1;
    return next < perLevel.size() && !perLevel[next].IsSameAs(GetReward(isGold)) ? &perLevel[next] : nullptr;
}

void ReadJson(const engine::Json& json, SeasonQuests& quests) {
    quests.clear();
    for (const engine::Json& sent : engine::FromJson<std::vector<engine::Json>>(json)) {
        const std::vector<SeasonQuestData> read = VGJson::ReadEach<SeasonQuestData>({sent}); // or reported
        const bool isInPlace = !read.empty() && read.front().Id == int(quests.size()) + 1;
        quests.push_back(isInPlace ? read.front() : SeasonQuestData());
    }
}
void WriteJson(engine::Json& json, const SeasonQuests& quests) {
    json = engine::ToJson<std::vector<SeasonQuestData>>(quests);
}

engine::DateTime SeasonQuestData::GetUnlockDate(bool hasGoldPass) const {
    return engine::DateTime::FromUnixSeconds(hasGoldPass ? GoldPassUnlockTimestamp : UnlockTimestamp);
}

std::string SeasonQuestData::Words() const {
    return engine::ReplaceAll(TranslatedOrPlain(Name), "{#}", std::to_string(Target));
}

std::string SeasonPurchaseInfoTextData::GetFormattedText() const {
    return engine::FormatText(TranslatedOrPlain(Text), TranslatedOrPlain(ReplaceWith));
}

int SeasonPurchaseInfoData::GetBaseBoost(SeasonQuestRewardType type) const {
    return type == SeasonQuestRewardType::SpeedBoost     ? BaseSpeedBoost
           : type == SeasonQuestRewardType::EnergyBoost  ? BaseChaliceBoost
           : type == SeasonQuestRewardType::StorageBoost ? BaseStorageBoost
                                                         : 0;
}

std::string RoyalPassConfig::LocalizedName() const {
    return TranslatedOrPlain(Name);
}

} // namespace game
