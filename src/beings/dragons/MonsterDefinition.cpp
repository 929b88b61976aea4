/*
 * Turns the rows of the dragon table into definitions, one for each dragon kind, and derives from
 * them what the rest of the game asks for. Loading reads each row in two views: LoadAsObject takes
 * what dragons share with other board objects, then LoadMonster adds work, speed and attack
 * values. The finished kind goes into the common dictionary. Template name, breed and type text
 * are worked out on request from the loaded fields, so they need a loaded definition.
 */
#include "beings/dragons/MonsterDefinition.h"

#include "beings/dragons/DragonBreed.h"
#include "board/objects/kinds/Data_Object_Definitions.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Log.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

ENUM(Data_Monster_Definitions, int, Chain_Order, Prediscovered_, iLvl, Prefab, Text, Visible_Level, Rarity,
     Saves, Can_Drag, Can_Select, Hide_Selection_Info_and_Highlight, Can_Spawn_Directly, Force_Home_,
     Bring_Home_Cost, Bring_Home_Tier, Sort_Order, Creation_Score, Disc_Reward_Level, Sell_Value,
     Confirm_Sell_, Stop_Sell_if_Last_of_Category, Strength, Dragon_Power, Chain_Bonus_Loot_Drop, HP,
     SFX_Unique_Appear, Destroyed_SFX, On_Created__Custom_Function, On_Created__Dialog_ID,
     On_Destroyed__Custom_Function, Type, Work_Capacity, Harvests, On_Tap__Action_Text, On_Tap__Create,
     On_Tap__Use_Loot_Orb, On_Tap__Creation_Count, On_Tap__Num_Taps, On_Tap__Recharge_Every_N_Seconds,
     On_Tap__Shrink, On_Tap__Die, On_Tap__Custom_Script, On_Tap__Particles, On_Tap__Audio,
     On_Selected__Game_Tip, Loot_Spawn_Nearby, Loot_Spawn_Count_Range, Loot_Spawn_Cycle_Charges,
     Loot_Spawn_Suppress_Swoop, Loot_Spawn_Pulse_Time_Range, Loot_Spawn_Radius, Harvest_Multiplier,
     Build_Multiplier, Walk_Speed, Carry_Speed, Interaction_Range, Projectile_ID__Basic_Attack,
     Attack_Initiation_Range, Attack_Distance_Range, Categories, VideoBooth_Enabled,
     VideoBooth_Ugui_Vfx_Prefab, Key___Name, Key___Name___Plural, Key___Chain, Key___Name_Short,
     Key___Name_Short_Plural, Key___Desc)

using DragonColumn = Data_Monster_Definitions;

void MonsterDefinition::LoadAllMonsterDefinitions() {
    const auto* table = ExcelTextDataObject::Find<DragonColumn>();
    // Without the table no dragon kinds are loaded, and no error is logged here.
    if (!table) return;
    // Both views are read with the same index, so row i must be the same dragon in each. That is
    // why rows without a prefab are skipped in the loop and not removed beforehand.
    const auto asObjects = table->WithColumnsOf<Data_Object_Definitions>();
    for (std::size_t i = 0; i < table->Rows.size(); ++i) {
        if (!table->Rows[i].HasValue(DragonColumn::Prefab)) continue;
        auto kind = std::make_shared<MonsterDefinition>();
        kind->LoadMonster(table->Rows[i], asObjects->Rows[i]);
        // The kind must be complete by now, as the move leaves this pointer empty.
        AddDefinitionToDictionary(std::move(kind));
    }
}

void MonsterDefinition::LoadMonster(const ExcelRowData& row, const ExcelRowData& asObject) {
    LoadAsObject(asObject);
    MonsterType = row[DragonColumn::Type].Enum<MonsterTypeID>();
    Harvests = row[DragonColumn::Harvests].Bool();
    WorkCapacity = row[DragonColumn::Work_Capacity].Int32();
    m_harvestSpeedMultiplier = row[DragonColumn::Harvest_Multiplier].Float();
    // A blank cell keeps the default multiplier of the class, where reading it would replace that
    // default.
    if (row.HasValue(DragonColumn::Build_Multiplier))
        m_buildSpeedMultiplier = row[DragonColumn::Build_Multiplier].Float();
    constexpr float k_fastSpeedMultiplierOnWalkSpeed = 2;
    const float walk = row[DragonColumn::Walk_Speed].Float();
    // The fast speed has no column of its own: a walk speed of 1.5 gives 3.
    SetSpeeds(walk, walk * k_fastSpeedMultiplierOnWalkSpeed, row[DragonColumn::Carry_Speed].Float());
    BasicAttackProjectile = row[DragonColumn::Projectile_ID__Basic_Attack].String();
    AttackInitiationRange = row[DragonColumn::Attack_Initiation_Range].Float();
    AttackDistanceRange = row[DragonColumn::Attack_Distance_Range].RangeF();
}

std::string MonsterDefinition::TemplateName() const {
    // The templates repeat every five positions of the chain, and the clamp lifts 0 to 1.
    // Positions 1 and 2 both give 1, positions 3, 4 and 5 give 2, 3 and 4, and position 6 begins
    // again with 1.
    return "Dragon_Generic_" + std::to_string(std::clamp((ChainPosition - 1) % 5, 1, 4)) + "_Root";
}

// A kind without a chain key or with an unknown one gets an empty breed, and each such call logs
// an error.
const DragonBreed& MonsterDefinition::Breed() const {
    const auto breed = GameData::ChainIdToBreed.find(m_locKey_Chain);
    if (!m_locKey_Chain.empty() && breed != GameData::ChainIdToBreed.end()) return breed->second;
    engine::Log::Error("Failed to get breed for Monster Definition " + PrefabName);
    // Static, because the method returns a reference, which would dangle if this were an ordinary
    // local.
    static const DragonBreed none;
    return none;
}

std::string MonsterDefinition::GetMonsterTypeLocalizedString() const {
    // Relies on the order of the enum: a type gets a text only if it lies between Harvester and
    // Trophy, both included. The text key ends in the enumerator's name, as in
    // Script/DragonType_Harvester, so renaming one needs a new key in the texts.
    if (MonsterType < MonsterTypeID::Harvester || MonsterType > MonsterTypeID::Trophy) return "";
    return Localization::Translate("Script/DragonType_" + engine::EnumName(MonsterType));
}

std::string MonsterDefinition::InfoPanelHeadlineText() const {
    const std::string headline = BeingDefinition::InfoPanelHeadlineText();
    // Normal dragons show the plain headline; for others the type follows it after a space.
    return MonsterType == MonsterTypeID::Normal ? headline : headline + " " + GetMonsterTypeLocalizedString();
}

} // namespace game
