#pragma once

#include "board/behaviours/LootOrbSource.h"
#include "board/objects/kinds/ItemSource.h"
#include "data/Globals.h"
#include "data/currencies/CurrencyID.h"
#include "data/currencies/EconomyTypes.h"
#include "engine/base/Math.h"
#include "save/records/board/SaveData_DrawnObject.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;

struct Price {
    CurrencyID currency;
    int amount = 0;
    EnumEconSpendType type;
    // For the statistics: what is bought, which one of them, and where.
    const MatchObjectDefinition* kind = nullptr;
    std::int64_t guid = -1;
    std::string name = {}, id = {}, location = {};
    std::string levelID = {}; // that it is paid in; none: where the player is

    bool TryPay() const; // false: the player can't
};

// What the player gets. Giving stores it in one step with what was paid, claimed or won for it, so that a
// kill at any moment leaves both or neither:
//
//   Goods{.objects = {"Chest_1"}, .source = ItemSource::FromDailyChest()}
//       .Give([&] { return !std::exchange(m_isTodaysChestTaken, true); });
//   Goods{.objects = {"Egg_1"}, .source = ItemSource::FromShop()}.GiveFor({CurrencyID::Premium, 20, type});
//
// Give from a click, an answer or a SystemEvent. What moves a merge on must not save the board in between: it
// uses Level::DropSoon.
struct Goods {
    struct Amount {
        CurrencyID currency;
        int amount = 0;
    };

    std::vector<std::string> objects;            // names of their kinds
    std::vector<SaveData_DrawnObject> instances; // those that have a state of their own, like building sites
    std::vector<Amount> currencies;              // coins and stone that don't fit the wallet come as objects
    ItemSource source;
    bool isUnlocked = false; // chests that are opened with gems cost none
    EnumEconEarnType earned = EnumEconEarnType::REWARDED;

    // With a label all objects come in one bubble that says so; without, each lies on its own.
    std::string bubbleLabel;
    LootOrbSource bubbleSource = LootOrbSource::LevelReward;

    // Where the objects belong. When the player is elsewhere, they wait for him there.
    std::string levelID = Globals::k_homeLevelID;
    std::optional<engine::Vec2> from; // a place on the board, from which they fly; else they fall from above

    // More, and the board would stand still while they come: a number beyond it is damaged or mistyped.
    static constexpr int k_mostAtOnce = 500;

    // Adds what was earned before. A kind that this version of the game lacks waits in the bubble for one
    // that has it.
    void AddEarned(const std::string& kind, int count);

    // Each returns whether it gave. A kind that doesn't exist is reported; then nothing is given nor claimed.
    bool GiveFor(const Price& price) const;
    // The claim marks what must not be given twice, or answers false. It changes only what is saved with the
    // player: the wallet, the board, a PlayerFile or PlayerSection.
    bool Give(const std::function<bool()>& claim) const;

private:
    void HandOver() const;
    void AddCurrencies(std::vector<SaveData_DrawnObject>& overflow) const;
    void Drop(const std::vector<SaveData_DrawnObject>& things) const;
    void LetWait(std::vector<SaveData_DrawnObject> things) const;
};

} // namespace game
