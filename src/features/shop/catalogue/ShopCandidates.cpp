/*
 * Gathers the entries that the shop may show under a button. Tags of the place and those of the
 * caller are turned into entries, out of season ones are dropped, white-listed ones are added, and
 * the flags for the button choose among the rest. Ordered sets keep an entry that several tags
 * bring from showing twice. The boutique takes a shorter way with its own tags.
 */
#include "features/shop/catalogue/ShopCandidates.h"

#include "config/HalcyraAppConfig.h"
#include "engine/base/Text.h"
#include "features/shop/season/SeasonalOffersManager.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/challenge/VGChallengeLevelController.h"
#include "levels/data/LevelData.h"

namespace game {

using Entry = ShopMenu_ItemDefinition;

// The sources add up: a camp can bring the tags of active offers, of its level and of the
// configuration together. Without a level only the other sources count.
static engine::OrderedSet<std::string> TagsOfPlace() {
    engine::OrderedSet<std::string> tags;
    if (Game::InAHomeArea())
        for (const std::string& tag : SeasonalOffersManager::GetActiveOfferTags()) tags.Add(tag);
    const Level* level = Game::CurrentLevel();
    if (level && level->Data->IsChallenge && VGChallengeLevelController::Instance()->IsShowingShop())
        tags.Add("shop_tutorial");
    if (level)
        for (const std::string& tag : level->Data->ShopTags) tags.Add(tag);
    if (const auto wanted = HalcyraAppConfig::CAMP_SHOP_TAGS(); wanted && Game::InHomeCampArea())
        for (const std::string& tag : engine::Split(*wanted, ',')) tags.Add(tag);
    return tags;
}

static bool IsInSeason(const Entry& entry) {
    // An entry that belongs to no season passes at any time.
    return !SeasonalOffersManager::IsSeasonalOffer(entry.Tags) ||
           SeasonalOffersManager::GetActiveSeasonalOffer(entry.Tags);
}

static void Add(const Entry::List& list, engine::OrderedSet<const Entry*>& found) {
    for (const Entry* entry : list)
        if (IsInSeason(*entry)) found.Add(entry);
}

static Entry::List GoodsOfBoutique() {
    engine::OrderedSet<const Entry*> found;
    for (const std::string& tag : VGBoutiqueManager::ShopTags()) Add(Entry::WithTag(tag), found);
    return {found.begin(), found.end()};
}

Entry::List GetCandidateShopItemDefinitions(ShopButtonID button, const engine::OrderedSet<std::string>& tags,
                                            const engine::OrderedSet<std::string>& whitelist) {
    // Here the given tags, the white list and the flags for the buttons play no part.
    if (button == ShopButtonID::BoutiqueShop) return GoodsOfBoutique();
    engine::OrderedSet<const Entry*> found;
    for (const std::string& tag : TagsOfPlace()) Add(Entry::WithTag(tag), found);
    for (const std::string& tag : tags) Add(Entry::WithTag(tag), found);
    // White-listed entries skip the check of the season, but the flags below still apply to them.
    if (!whitelist.IsEmpty())
        for (const Entry* entry : Entry::All())
            if (whitelist.Contains(entry->SaveID)) found.Add(entry);

    Entry::List shown;
    // A button other than these two, such as NONE, gets an empty list.
    for (const Entry* entry : found)
        if (button == ShopButtonID::EggShop
                ? entry->ShowInShopMenu_Eggs
                : button == ShopButtonID::ChestShop && entry->ShowInShopMenu_Chest)
            shown.push_back(entry);
    return shown;
}

} // namespace game
