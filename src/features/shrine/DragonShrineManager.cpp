/*
 * Keeps the dragon shrine's track of wishes, its chest and its tiers, all in the one static record
 * Saved. AddWishes moves the track and, when it is full, starts the day's wait;
 * RewardDragonShrineChest sells the gifts reached so far and empties the track. Each chest sold
 * raises a counter that UpgradeDragonShrine checks before it moves to the next tier and its better
 * gifts. No timer runs here: an overdue track is emptied only when ExpireIfDue is called, as
 * AddWishes does first. AddWishes itself doesn't save, so its caller has to.
 */
#include "features/shrine/DragonShrineManager.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/DrawnObjectLists.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugCommand.h"
#include "engine/base/Clock.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "game/Game.h"
#include "levels/FilledGift.h"
#include "levels/Goods.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"

#include <algorithm>
#include <array>

namespace game {

using Manager = DragonShrineManager;

static const PlayerSection s_shrineSection("dragon shrine", &SaveData_PlayerData::DragonShrineSaveData,
                                           Manager::Saved);

// --- What it gives ---

static constexpr std::array k_wishesForGifts{10, 35, 60, 110, 160, 230, 300, 400, 500};
// These are totals, not steps: the second gift comes at 35 wishes, 25 after the first.
// GetDragonShrineProgress uses gift numbers as indexes into the array, so the two sizes must
// agree.
static_assert(k_wishesForGifts.size() == Manager::DRAGON_SHRINE_REWARD_COUNT);

struct ShrineTier {
    int dragonPower; // that it needs to grow so far
    Manager::Rewards rewards;
};

// "Green_Tree_3:5 Dragon_Zeus_0": five trees and an egg.
static Manager::Rewards GiftsOf(const char* list) {
    Manager::Rewards gifts;
    for (const std::string& gift : engine::Split(list, ' ')) {
        const std::vector<std::string> parts = engine::Split(gift, ':');
        // Without a colon there is one part, and the count is 1. A count that is no number would
        // make std::stoi throw.
        gifts.push_back({parts[0], parts.size() > 1 ? std::stoi(parts[1]) : 1});
    }
    return gifts;
}

static const ShrineTier& TierOf(int tier) {
    // Each list has ten entries: one for each of the nine thresholds, and a last one for the full
    // track. ReachedGifts relies on that order. The table is built at the first call.
    static const ShrineTier s_tiers[Manager::DRAGON_SHRINE_TIER_COUNT] = {
        {0, GiftsOf("Dragon_Pearl_0 Green_Tree_3:3 Dragon_Zeus_0 Elder_Tree_3 Dragon_Pearl_0 "
                    "Dragon_Zeus_0 Dragon_Pearl_0 Dragon_Zeus_0 Dragon_Pearl_1_Root Dragon_Zeus_2_Root:3")},
        {250,
         GiftsOf("Dragon_Pearl_0 Green_Tree_3:5 Dragon_Zeus_0 Elder_Tree_3:3 Dragon_Pearl_0:2 "
                 "Dragon_Zeus_0 Dragon_Pearl_0:2 Dragon_Zeus_0 Dragon_Pearl_1_Root Dragon_Zeus_2_Root:5")},
        {500,
         GiftsOf("Dragon_Pearl_0:2 Green_Tree_4:3 Dragon_Zeus_0 Elder_Tree_4 Dragon_Pearl_1_Root "
                 "Dragon_Zeus_0 Dragon_Pearl_1_Root Dragon_Zeus_0 Dragon_Pearl_2_Root Dragon_Zeus_2_Root:3")},
        {1000,
         GiftsOf(
             "Dragon_Pearl_1_Root Green_Tree_4:5 Dragon_Zeus_0 Elder_Tree_4:3 Dragon_Pearl_1_Root "
             "Dragon_Zeus_0 Dragon_Pearl_1_Root:2 Dragon_Zeus_0 Dragon_Pearl_2_Root:2 Dragon_Zeus_2_Root:5")},
        {2000,
         GiftsOf(
             "Dragon_Pearl_1_Root:2 Green_Tree_5:3 Dragon_Zeus_0 Elder_Tree_5:2 Dragon_Pearl_1_Root:2 "
             "Dragon_Zeus_0 Dragon_Pearl_2_Root:2 Dragon_Zeus_0 Dragon_Pearl_2_Root:2 Dragon_Zeus_2_Root:3")},
        {5000,
         GiftsOf(
             "Dragon_Pearl_Nest:2 Green_Tree_5:3 Dragon_Zeus_0 Elder_Tree_5:2 Dragon_Pearl_Nest:2 "
             "Dragon_Zeus_0 Dragon_Pearl_Nest:2 Dragon_Zeus_0 Dragon_Pearl_2_Root:2 Dragon_Zeus_2_Root:5")},
    };
    // The clamp lets callers ask for one tier too many: at the highest, 5, PreviewRewardList asks
    // for 6 and gets the gifts of 5 again.
    return s_tiers[std::clamp(tier, 0, Manager::DRAGON_SHRINE_TIER_COUNT - 1)];
}

const Manager::Rewards& Manager::CurrentRewardList() {
    // The list is copied from the table only when there is none yet. One that is already in Saved
    // is given back as it is, even if the table differs.
    if (Saved.m_currentRewardList.empty())
        Saved.m_currentRewardList = TierOf(Saved.m_dragonShrineTier).rewards;
    return Saved.m_currentRewardList;
}
const Manager::Rewards& Manager::PreviewRewardList() {
    return TierOf(Saved.m_dragonShrineTier + 1).rewards;
}
std::string Manager::CurrentDragonShrineChestID() {
    // Tiers count from 0 but chests from 1, so tier 0 has "DragonShrine_Chest_1".
    return "DragonShrine_Chest_" + std::to_string(Saved.m_dragonShrineTier + 1);
}

// --- Wishes ---

Manager::RewardProgress Manager::GetDragonShrineProgress(int wishes) {
    // Finds the first threshold above the wishes, so exactly 10 already counts as reached. With 40
    // wishes that is 60, at index 2: two gifts reached.
    const auto next = std::ranges::upper_bound(k_wishesForGifts, wishes);
    const int level = int(next - k_wishesForGifts.begin());
    // With all reached, the last stretch is full.
    const int shown = std::min(level, DRAGON_SHRINE_REWARD_COUNT - 1);
    // Progress is counted from the last threshold. With 40 wishes, before is 35 and required is 60
    // - 35 = 25, so 5 of 25 is shown. With 600, level is 9 but shown is 8, and the min holds 600 -
    // 400 at 100 of 100.
    const int before = shown > 0 ? k_wishesForGifts[std::size_t(shown - 1)] : 0;
    const int required = k_wishesForGifts[std::size_t(shown)] - before;
    return {level, std::min(wishes - before, required), required};
}

void Manager::AddWishes(int amount) {
    ExpireIfDue(); // or they would go with the old track
    // The amount may be negative; the track stops at 0.
    Saved.m_progress = std::max(Saved.m_progress + amount, 0);
    // The exchange runs only once the track is full, and lets just the first such call set the
    // time. More wishes after that don't prolong the day.
    if (Saved.m_progress < k_wishesForGifts.back() || std::exchange(Saved.m_chestExpiring, true)) return;
    Saved.m_timeOfChestComplete = engine::Clock::UnixSeconds();
}
void Manager::MarkWishesSeen() {
    Saved.m_progressSinceLastChecked = Saved.m_progress;
}

std::int64_t Manager::SecondsUntilChestExpires() {
    constexpr int k_day = 86400;
    // Means something only while m_chestExpiring is set; otherwise the stored time is 0 and the
    // result lies far below zero.
    return Saved.m_timeOfChestComplete + k_day - engine::Clock::UnixSeconds();
}
bool Manager::IsWaitingForChestToExpire() {
    return Saved.m_chestExpiring && SecondsUntilChestExpires() > 0;
}

// Leaves the tier, the count of chests and the list of gifts alone. It doesn't save, so each
// caller has to see to that.
static void BeginTrackAnew() {
    Manager::Saved.m_progress = Manager::Saved.m_progressSinceLastChecked = 0;
    Manager::Saved.m_chestExpiring = false;
    Manager::Saved.m_timeOfChestComplete = 0;
}
void Manager::ExpireIfDue() {
    // Returns without saving unless a full track is past its day, so it can be called often.
    if (!Saved.m_chestExpiring || IsWaitingForChestToExpire()) return;
    BeginTrackAnew();
    VGSaveLoad::SavePlayerData();
}

static const DebugCommand s_addWishes("DragonShrine: AddWishes", [](const std::string& amount) {
    Manager::DragonShrineFeatureEnabled = true;
    // Anything that can't be read as a number adds 100.
    Manager::AddWishes(engine::ParseNumber<int>(amount).value_or(100));
    VGSaveLoad::SavePlayerData();
});
static const DebugCommand s_resetWishes("DragonShrine: ResetWishes", [](const std::string&) {
    BeginTrackAnew();
    VGSaveLoad::SavePlayerData();
});
static const DebugCommand s_resetShrine("DragonShrine: ResetDragonShrineData", [](const std::string&) {
    // This also takes back the tier and the chests; CurrentRewardList fills the emptied list again
    // when it is next asked.
    Manager::Saved = {};
    VGSaveLoad::SavePlayerData();
});

// --- The chest ---

static LootBundle ReachedGifts() {
    const int level = Manager::GetDragonShrineProgress(Manager::Saved.m_progress).Level;
    const bool isAll = level == Manager::DRAGON_SHRINE_REWARD_COUNT;
    const Manager::Rewards& rewards = Manager::CurrentRewardList();
    LootBundle gifts;
    // With level 3 the first three entries are taken. With level 9 the limit is lifted, so the
    // tenth comes along too.
    for (std::size_t i = 0; i < rewards.size() && (isAll || int(i) < level); ++i)
        for (int n = 0; n < rewards[i].Count; ++n) {
            const MatchObjectDefinition* kind = MatchObjectDefinition::Find(rewards[i].Name);
            const auto source = ItemSource::Custom(ItemSource::CustomSourceDragonShrine);
            // A name without a definition isn't dropped: it is stored by name alone.
            gifts.AddLoot(kind ? DrawnObjectCreation::Create_SaveData(*kind, source)
                               : SaveData_DrawnObject{.m_prefabName = rewards[i].Name}); // waits inside
        }
    return gifts;
}

DrawnObject* Manager::RewardDragonShrineChest() {
    const std::string chest = CurrentDragonShrineChestID();
    // Gathered before the track is emptied, since ReachedGifts reads m_progress.
    const LootBundle gifts = ReachedGifts();
    // All of this is checked before the price is paid, so no gems go when no gift was reached, the
    // chest's kind is unknown or the player isn't in the home camp.
    if (!gifts.HasLoot() || !MatchObjectDefinition::Find(chest) || !Game::InHomeCampArea()) return nullptr;
    DrawnObject* given = nullptr;
    VGSaveLoad::InOneStep([&] {
        if (!Price{CurrencyID::Premium, DRAGON_SHRINE_CHEST_COST, EnumEconSpendType::DRAGON_SHRINE}.TryPay())
            return false;
        given = DropFilledGift(chest, gifts);
        BeginTrackAnew();
        ++Saved.m_numberOfChestsUnlocked;
        return true;
    });
    return given;
}

// --- Growing ---

bool Manager::IsMaxTier() {
    return Saved.m_dragonShrineTier >= DRAGON_SHRINE_TIER_COUNT - 1;
}
bool Manager::IsUpgradeAvailable() {
    // Growing doesn't use up chests, so the count is a total: leaving tier 0 takes one chest,
    // leaving tier 2 takes three.
    return !IsMaxTier() && Saved.m_dragonShrineTier < Saved.m_numberOfChestsUnlocked;
}
int Manager::DragonPowerRequiredForNextLevel() {
    // The power is that of the tier to come: at tier 0 it is 250. At the highest it is 0, so the
    // limit there is kept by IsUpgradeAvailable, not by the power.
    return IsMaxTier() ? 0 : TierOf(Saved.m_dragonShrineTier + 1).dragonPower;
}
bool Manager::ReachedDragonPowerForNextLevel() {
    return DrawnObjectLists::GetCampDragonPower() >= DragonPowerRequiredForNextLevel();
}
bool Manager::UpgradeDragonShrine() {
    if (!IsUpgradeAvailable() || !ReachedDragonPowerForNextLevel()) return false;
    ++Saved.m_dragonShrineTier;
    // Replaced outright, because CurrentRewardList would keep the old tier's list as long as it
    // isn't empty. The wishes stay, so gifts already reached now come from the new list.
    Saved.m_currentRewardList = TierOf(Saved.m_dragonShrineTier).rewards;
    VGSaveLoad::SavePlayerData();
    return true;
}

} // namespace game
