/*
 * Turns two stored files, a home level and its owner's monsters, into one value, and picks from
 * the monsters a short list for show. Unpack reads strings in either of two formats, and OfGuide
 * reads JSON from the game's own content; both give nothing when reading fails with an
 * engine::Error. DragonsToShow works on the value alone: it drops whatever has no
 * MonsterDefinition, lets ChooseMixed draw from a large rest, and fills up in stored order.
 */
#include "features/social/friends/visit/VGFriendCamp.h"

#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/MonsterDefinition.h"
#include "data/Globals.h"
#include "data/Rarity.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "framework/logging/ErrorReporting.h"
#include "levels/data/LevelData.h"
#include "save/engine/BinaryRecord.h"
#include "save/engine/CloudFiles.h"
#include "save/engine/SyncRecord.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

std::optional<VGFriendCamp> VGFriendCamp::Unpack(const std::string& camp, const std::string& dragons) {
    static const std::string k_camp = Globals::k_homeLevelID, k_dragons = SaveData_OwnedMonsters::FileID;
    const auto split = SplitMigratedData({{k_camp, camp}, {k_dragons, dragons}}); // which reports
    const auto refuse = [] {
        GuiManager::ErrorMessage("Failed to load friend camp: data is invalid");
        return std::nullopt;
    };
    if (!split) return refuse();
    try {
        const auto& documents = split->dataSyncObject;
        const auto isThere = [&](const std::string& file) {
            return documents.contains(file) && !documents.at(file).IsEmpty();
        };
        // Both files must come in the same format: a new one is never paired with an old one. An
        // empty document counts as absent, so the old binary form gets its turn.
        if (isThere(k_camp) && isThere(k_dragons))
            return VGFriendCamp{Import<SaveData_Level>(documents.at(k_camp)),
                                Import<SaveData_OwnedMonsters>(documents.at(k_dragons))};
        const auto& old = split->dataBinary;
        if (old.contains(k_camp) && old.contains(k_dragons))
            return VGFriendCamp{ReadBinary<SaveData_Level>(old.at(k_camp)),
                                ReadBinary<SaveData_OwnedMonsters>(old.at(k_dragons))};
        return refuse();
    } catch (const engine::Error& error) {
        GuiManager::ErrorMessage(error, std::string("Failed to load friend camp: ") + error.what());
        return std::nullopt;
    }
}

std::optional<VGFriendCamp> VGFriendCamp::OfGuide() {
    const auto read = [](const char* file) {
        return VGSyncObject::FromJson(engine::Files::Read(engine::Files::FindContent(file)));
    };
    try {
        return VGFriendCamp{Import<SaveData_Level>(read("data/Zazo_Data/camp.json")),
                            Import<SaveData_OwnedMonsters>(read("data/Zazo_Data/monsters.json"))};
    } catch (const engine::Error& error) {
        // The player gets no message here, unlike in Unpack; the error is only recorded.
        ErrorReporting::RecordException(error);
        return std::nullopt;
    }
}

// --- Its dragons ---

static RarityID RarityOf(const MonsterDefinition& dragon) {
    const auto breed = GameData::ChainIdToBreed.find(dragon.m_locKey_Chain);
    return breed == GameData::ChainIdToBreed.end() ? RarityID::NONE : breed->second.rarity;
}

// Null for anything else that another player may have written there.
static const MonsterDefinition* DragonKindOf(const SaveData_DrawnObject& dragon) {
    return dynamic_cast<const MonsterDefinition*>(MatchObjectDefinition::Find(dragon.m_prefabName));
}

using Dragons = std::vector<SaveData_DrawnObject>;

// Of a large camp a bit of everything comes, and most of what is rare.
static Dragons ChooseMixed(const Dragons& all) {
    // Each High is followed by its Low, so that adding isLow steps to the right group; k_groups
    // must stay last, since it sizes both arrays. An Event dragon with ItemLevel 3 goes to
    // RareHigh + 1 = RareLow, one with 5 to RareHigh.
    enum Group { RareHigh, RareLow, CommonHigh, CommonLow, OtherHigh, OtherLow, k_groups };
    // These add up to 20, the k_most of DragonsToShow; a higher sum could pass that limit, as the
    // mixture isn't cut afterwards.
    static constexpr std::size_t k_quotas[k_groups] = {6, 6, 1, 1, 4, 2};
    constexpr int k_highLevel = 5;
    Dragons groups[k_groups], chosen;
    for (const SaveData_DrawnObject& dragon : all) {
        const bool isAtHome = dragon.m_monsterData && dragon.m_monsterData->IsAtHome();
        if (!isAtHome || !engine::Template::Exists(dragon.m_prefabName)) continue;
        // DragonsToShow has already dropped those for which this is null.
        const MonsterDefinition& kind = *DragonKindOf(dragon);
        const RarityID rarity = RarityOf(kind);
        // Whatever is neither Event nor Common, RarityID::NONE included, counts as Other.
        const int group = rarity == RarityID::Event    ? RareHigh
                          : rarity == RarityID::Common ? CommonHigh
                                                       : OtherHigh;
        const bool isLow = kind.ItemLevel < k_highLevel;
        groups[group + isLow].push_back(dragon);
    }
    for (int group = 0; group < k_groups; ++group) {
        const Dragons shuffled = Globals::RandomizedListCopy(std::move(groups[group]));
        const std::size_t count = std::min(shuffled.size(), k_quotas[group]);
        chosen.insert(chosen.end(), shuffled.begin(), shuffled.begin() + std::ptrdiff_t(count));
    }
    return chosen;
}

Dragons VGFriendCamp::DragonsToShow() const {
    constexpr std::size_t k_most = 20, k_many = 40;
    Dragons all;
    for (const auto& [guid, dragon] : monsters.OwnedMonsters)
        if (DragonKindOf(dragon)) all.push_back(dragon);

    Dragons chosen = all.size() > k_many ? ChooseMixed(all) : Dragons();
    // A mixture can be short: if 50 dragons at home are all Common and of level 5 or more, it
    // holds one, and this loop adds 19. With 40 or fewer it starts from nothing and takes the
    // first 20.
    for (const SaveData_DrawnObject& dragon : all) { // the others fill up what is left
        if (chosen.size() >= k_most) break;
        const auto isSame = [&](const SaveData_DrawnObject& other) { return other.m_guid == dragon.m_guid; };
        if (std::ranges::none_of(chosen, isSame)) chosen.push_back(dragon);
    }
    return chosen;
}

} // namespace game
