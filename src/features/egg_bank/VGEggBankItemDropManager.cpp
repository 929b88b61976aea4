/*
 * Draws how many jeweled eggs a gift brings, what an egg holds, and the loot of the mystery egg.
 * Content is drawn in two stages: first an entry of the slot by its chance, then a kind that fits
 * the entry. Entries that lead to nothing are dropped and the draw repeated, and the usual content
 * steps in when the given one is used up. The setup comes from VGEggBankManager, the random picks
 * from Globals.
 */
#include "features/egg_bank/VGEggBankItemDropManager.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/currencies/PurchaseHistoryManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "features/egg_bank/VGEggBankManager.h"

#include <algorithm>

namespace game {

// --- How many eggs ---

std::vector<std::string> VGEggBankItemDropManager::TrySpawnEggBankItems(VGEggBankItemDropEvent event) {
    if (!VGEggBankManager::IsFeatureActive() ||
        DrawnObject::TotalDragonPower() < VGEggBankManager::GetFeatureThreshold())
        return {};
    // Builds a vector with that many copies of the unopened egg's kind; a count of 0 gives an
    // empty one.
    return {std::size_t(GetSpawnedEggCount(event)), VGEggBankManager::k_unopenedEgg};
}

// The chances needn't add up to 1, as the rest stands for no egg. With 0.3 for one egg and 0.1 for
// two, noEgg ends at 0.6 and joins the draw with a count of 0. Above 1 in total there is a warning
// and no such entry, so an entry from the setup is drawn.
int VGEggBankItemDropManager::GetSpawnedEggCount(VGEggBankItemDropEvent event) {
    auto chances = VGEggBankManager::Config().DropChances.GetOr(event, {});
    // Float subtraction rarely ends at exactly 0, so a tiny rest on either side counts as none.
    constexpr float k_rounding = 1e-4f;
    float noEgg = 1;
    for (const auto& [chance, count] : chances) noEgg -= chance;
    if (noEgg < -k_rounding)
        engine::Log::Warning(engine::FormatText(
            "Check drop egg chances for event {0}. It appears to be more then 100% in total", event));
    if (noEgg > k_rounding) chances.push_back({noEgg, 0});
    const auto drawn = Globals::PickWeighted(chances, [](const auto& data) { return data.Chance; });
    // The clamp also keeps a negative count from becoming a huge size in TrySpawnEggBankItems.
    return drawn == chances.end() ? 0 : std::clamp(drawn->Count, 0, int(VGEggBankManager::MaxEggs));
}

// --- What is in them ---

using Kinds = std::vector<const MatchObjectDefinition*>;

// Adds a definition once for each object standing there: with three of one kind and one of
// another, the first is drawn three times out of four. Names that are no category are passed over.
static Kinds KindsInCamp(const std::vector<std::string>& categories) {
    Kinds kinds; // what there is more of comes more often
    for (const std::string& name : categories)
        if (const auto category = engine::EnumParse<CategoryID>(name))
            for (const DrawnObject* object : DrawnObject::ObjectsOfCategory(*category))
                kinds.push_back(object->Definition);
    return kinds;
}

// Takes its own copy of the list, as it sorts and thins it out. Kinds never bought are removed;
// the rest weigh the same, or by their number of purchases, so one bought three times is three
// times as likely as one bought once. Null means that none was ever bought.
static const MatchObjectDefinition* DrawBoughtBefore(Kinds kinds, bool isWeighted) {
    std::ranges::sort(kinds, {}, &MatchObjectDefinition::PrefabName); // so that a seed draws the same again
    // Compares neighbours only, so it needs the sorting above. Without it, a kind in two of the
    // categories would have a double chance.
    const auto doubles = std::ranges::unique(kinds);
    kinds.erase(doubles.begin(), doubles.end());
    const auto timesBought = [](const MatchObjectDefinition* kind) {
        return PurchaseHistoryManager::GetPurchaseCount(kind->PrefabName);
    };
    std::erase_if(kinds, [&](const auto* kind) { return timesBought(kind) < 1; });
    const auto drawn = Globals::PickWeighted(
        kinds, [&](const auto* kind) { return isWeighted ? float(timesBought(kind)) : 1.f; });
    return drawn == kinds.end() ? nullptr : *drawn;
}

// Tries the narrowest reading first and falls back step by step: another of what was opened, the
// kind named by Type, then something from Type's categories. The other selectors therefore matter
// only when Type names categories. Returns "" when nothing fits.
static std::string DrawKind(const VGEggContentData& content) {
    using enum SpecialSelector;
    if (content.Selector == Dupe) {
        std::vector<std::string> opened = VGEggBankManager::CollectedEggs;
        // Eggs that are still closed don't count, or the duplicate could be just another egg.
        std::erase_if(opened, VGEggBankManager::CanOpen);
        if (!opened.empty()) return Globals::RandomElement(opened);
    }
    if (MatchObjectDefinition::Find(content.Type)) return content.Type;
    std::vector<std::string> categories = engine::Split(content.Type, ',');
    // Blanks after the commas would otherwise become part of the category names.
    for (std::string& name : categories) name = engine::Trim(name);
    Kinds kinds;
    if (content.Selector == CampDupe)
        kinds = KindsInCamp(categories);
    else
        std::ranges::copy(MatchObjectDefinition::GetDefinitionsForCategories(categories),
                          std::back_inserter(kinds));
    const MatchObjectDefinition* drawn = nullptr;
    if (content.Selector == Unweighted || content.Selector == Weighted)
        drawn = DrawBoughtBefore(kinds, content.Selector == Weighted);
    // A player who has bought none of these kinds gets one of them at random instead of nothing.
    if (!drawn) drawn = Globals::RandomElement(kinds);
    return drawn ? drawn->PrefabName : "";
}

// Works on a copy, because entries that fail are erased from it. Each failed round shortens the
// list, so the loop ends; with chances of 3 and 1, the second entry is certain once the first has
// failed.
static std::string DrawFrom(std::vector<VGEggContentData> all) {
    while (true) {
        const auto drawn = Globals::PickWeighted(all, [](const auto& data) { return data.Chance; });
        if (drawn == all.end()) return "";
        if (const std::string kind = DrawKind(*drawn); !kind.empty()) return kind;
        all.erase(drawn); // it names nothing that exists
    }
}
// An egg that can't be opened would keep all others in the bank.
std::string VGEggBankItemDropManager::DrawContent(EggContentSlot slot, const EggContent& content) {
    // A slot missing from the given content is treated like one whose entries all failed: both
    // give "" and lead to the usual content.
    const std::string kind = DrawFrom(content.GetOr(slot, {}));
    return kind.empty() ? DrawFrom(VGEggBankManager::UsualContent().GetOr(slot, {})) : kind;
}

// --- The mystery egg ---

ENUM(Data_EggBankMysteryItems, int, Save_ID, Prefab_ID, Weight, Min_Drops, Max_Drops, Tag)

std::vector<std::string> VGEggBankItemDropManager::GetRandomMysteryEggLoot() {
    using Column = Data_EggBankMysteryItems;
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Column>();
    if (!table) return {};
    const std::string& variant = VGEggBankManager::Config().MysteryDropVariant;
    std::vector<const ExcelRowData*> rows;
    // An empty variant in the setup selects the rows tagged "default". A tag that no row carries
    // leaves the list empty, and there is no loot.
    for (const ExcelRowData& row : table->Rows)
        if (row[Column::Tag].String() == (variant.empty() ? "default" : variant)) rows.push_back(&row);
    const auto drawn =
        Globals::PickWeighted(rows, [](const auto* row) { return (*row)[Column::Weight].Float(); });
    if (drawn == rows.end()) return {};
    const ExcelRowData& row = **drawn;
    const int count = Globals::RandomInt(row[Column::Min_Drops].Int32(), row[Column::Max_Drops].Int32());
    // One row is drawn, so the loot is a single kind repeated. The count is held at 0 or above,
    // because a negative number would turn into a huge size.
    return {std::size_t(std::max(count, 0)), row[Column::Prefab_ID].String()};
}

} // namespace game
