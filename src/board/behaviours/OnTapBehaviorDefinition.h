#pragma once

#include "board/behaviours/LootInfoItem.h"
#include "data/Range.h"
#include "data/loot/LootTable.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
class ExcelRowData;
struct LootListDefinition;

// What tapping an object of a kind does: gives loot, plays a sound, runs a function, uses the object up.
class OnTapBehaviorDefinition {
public:
    explicit OnTapBehaviorDefinition(const ExcelRowData& row);

    int OnTapGemCost = 0; // once for each object, in home areas
    float OnTapRechargeEveryNSeconds = 0;
    float AutoTap_Seconds = 0;
    bool ShrinkOnTap = false;
    bool DieOnTap = false; // with its last tap
    bool UseLootOrb = false;

    bool HasOnTapGemCost() const { return OnTapGemCost > 0; }
    bool RechargesTaps() const { return OnTapRechargeEveryNSeconds > 0; }
    bool Has_AutoTap() const { return AutoTap_Seconds > 0; }

    void ActivateTapBehavior(DrawnObject& object) const; // one tap; may use up the object

    std::vector<std::string> RollLoot() const; // one batch, without what comes on top
    // All that a tap can give, with the odds; first what comes always. Several lines may name one reward.
    std::vector<LootInfoItem> GetLootInfo() const;
    std::vector<std::string> ScrapePrefabNames() const; // the same by name
    std::string DefaultLoot() const;                    // what a tap gives as a rule; or ""
    RangeI LootCount() const;                           // how many things a batch has

    // Out of an object that gives it, to a free place.
    static void PlaceTapSpawn(const DrawnObject& giver, DrawnObject& item);
    // All that the object carries, in a bubble beside it. Null when there can be none; then it keeps it.
    static DrawnObject* MoveLootIntoOrb(DrawnObject& object);

private:
    // Tables that are rolled so many times for each batch.
    struct Rolls {
        mutable LootTableRef table;
        RangeI count;
        float chance = 1;
    };

    void TryCollectTapPayment(DrawnObject& object) const;
    void Tap(DrawnObject& object) const;
    void DropIntoOrbs(DrawnObject& object) const;
    void DropIntoFreeCells(DrawnObject& object) const;
    std::vector<std::string> RollBonuses() const;

    Rolls m_loot;
    std::vector<Rolls> m_bonusLoot;
    const LootListDefinition* m_bonusList = nullptr;
    std::function<void(DrawnObject*)> m_customCall;
    std::string m_particles, m_sound;
};

} // namespace game
