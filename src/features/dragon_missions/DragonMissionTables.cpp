/*
 * Reads the spreadsheet tables of the missions into the one shared set that
 * DragonMissionTables::Get hands out. Load empties that set and then runs the readers in a fixed
 * order, because worlds write their id into missions that must already be there. Each reader walks
 * its table through ForEachRow or ForEachId and turns cells into plain structs. Mastery levels
 * have no place of their own in the result: they are copied into the missions that name them. A
 * value that doesn't fit is mostly reported at its cell and then raised, lowered or left out, so
 * that one bad cell doesn't stop the rest.
 */
#include "features/dragon_missions/DragonMissionTables.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"

#include <algorithm>

namespace game {

// These enums do two jobs: the type picks the table in ForEachRow, and its elements pick the cells
// of a row. The first cell has a special part, since a row that is empty there is skipped and
// ForEachId takes it for the id.
ENUM(Data_DragonMissions_MasteryLevels, int, Mastery_Level_ID, Min_Mastery_Score, Duration_Seconds,
     Mastery_Scale_Factor, Max_Dragons, Required_Attributes, Difficulty, Supercharge_Time_Reduction_Bonus,
     Max_Rewards_Available)
ENUM(Data_DragonMissions_Missions, int, Mission_ID, Name_Loc_Key, Description_Loc_Key, Energy_Cost,
     Mastery_Levels, Grand_Prize, Grand_Prize_Quantity, Grindable_Reward, Grindable_Reward_Quantity,
     Grindable_Reward_Mastery_Points, Grindable_Reward_Image_Override, Grindable_Basic_Loot_Table,
     Bonus_Chest_Chance_Multiplier, Bonus_Chest_Chance_Base_Time_S, Attempt_Meter_Base_Tiers,
     Supercharge_Base_Amount, Reward_Loot_Table, Loot_Scaling_Factor, Grindable_Loot_Discount_Factor,
     Loot_Rarity_Uncommon_Chance, Loot_Rarity_Rare_Chance, Min_Uncommon_Rewards)
ENUM(Data_DragonMissions_Worlds, int, World_ID, Missions, Unlock_Badges, Prefab, Name_Loc_Key, Environment)
ENUM(Data_DragonMissions_Boosters, int, Booster_ID, Type, Prefab, Size_Loc_Key, Percentage, Gem_Cost)
ENUM(Data_DragonMissions_DragonForHire, int, ID, DP_Contribution_Percentage, Attribute_Gem_Cost_Multiplier)
ENUM(Data_DragonMissions_Environments, int, Environment_ID, Background_Prefab, Top_Prefabs, Left_Prefabs,
     Right_Prefabs, Bottom_Prefabs)
ENUM(Data_DragonMissions_Misc, int, BonusRewardChests)

DragonMissionTables DragonMissionTables::s_tables;

// The pointer leads into Levels, so it holds only as long as that vector is unchanged and the
// tables aren't loaded again.
const DragonMissionMasteryLevelConfig* DragonMission::FindLevel(const std::string& id) const {
    const auto level = std::ranges::find(Levels, id, &DragonMissionMasteryLevelConfig::ID);
    return level == Levels.end() ? nullptr : &*level;
}

// Calls `read` for each row that begins with something.
template <class Columns, class Read> static void ForEachRow(Read read) {
    // A missing table counts as one without rows: nothing is reported here, and what it would have
    // filled stays empty.
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Columns>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows)
        if (!row[0].String().empty()) read(row);
}
// Once for each id, with which the rows begin.
template <class Columns, class Read> static void ForEachId(Read read) {
    // Ids are kept in the order of the rows and searched one by one.
    std::vector<std::string> seen;
    ForEachRow<Columns>([&](const ExcelRowData& row) {
        const std::string& id = row[0].String();
        // The first row with an id wins; a later one is reported and dropped.
        if (std::ranges::count(seen, id) > 0) return row[0].Report("stands there twice: " + id);
        // The id is noted before the row is read. If `read` then rejects the row, a second row
        // with the same id is still taken for a duplicate and doesn't step in for it.
        seen.push_back(id);
        read(row);
    });
}

// Splits a cell at its commas and trims the parts: "Fire, Water" gives "Fire" and "Water". Empty
// parts, as after a comma at the end, are passed over without a report.
static std::vector<std::string> ListOf(const ExcelCellData& cell) {
    std::vector<std::string> entries;
    for (const std::string& entry : engine::Split(cell.String(), ','))
        if (!entry.empty()) entries.emplace_back(engine::Trim(entry));
    return entries;
}

// Raises a number that is too small to the least one allowed and reports the cell: with a least of
// 1, a cell of 0 gives 1, and 5 stays 5. Both numbers must have the same type, or the template
// can't be deduced.
template <class Number> static Number AtLeast(Number least, const ExcelCellData& cell, Number value) {
    if (value >= least) return value;
    cell.Report("must be " + engine::ToText(least) + " or more");
    return least;
}

// --- Missions ---

static DragonMissionMasteryLevelConfig ReadMasteryLevel(const ExcelRowData& row) {
    using enum Data_DragonMissions_MasteryLevels;
    // The slots stay empty at first, because they are made from two columns together, further
    // below.
    DragonMissionMasteryLevelConfig level{.ID = row[Mastery_Level_ID].String(),
                                          .MinMasteryScore = row[Min_Mastery_Score].Int32(),
                                          .DurationSeconds = row[Duration_Seconds].Int32(),
                                          .MasteryScaleFactor = row[Mastery_Scale_Factor].Float(),
                                          .DragonSlots = {},
                                          .Difficulty = row[Difficulty].String(),
                                          .SuperchargedTimeReductionPercentage =
                                              row[Supercharge_Time_Reduction_Bonus].Float(),
                                          .MaxRewardsAvailable = row[Max_Rewards_Available].Int32()};
    // A level may offer no more rewards than k_mostRewards, which is 10: a cell of 12 is reported
    // and becomes 10.
    if (level.MaxRewardsAvailable > DragonMissionTables::k_mostRewards) {
        row[Max_Rewards_Available].Report("is more than the screen has boxes");
        level.MaxRewardsAvailable = DragonMissionTables::k_mostRewards;
    }
    const ExcelCellData attributes = row[Required_Attributes];
    // A negative count is raised to 0 before the cast, which would otherwise make a huge size of
    // it. Each slot starts out open to any element, so the names below only have to narrow some of
    // them.
    level.DragonSlots.assign(std::size_t(std::max(row[Max_Dragons].Int32(), 0)),
                             DragonMissionDragonAttribute::Any);
    const std::vector<std::string> names = ListOf(attributes);
    // Names go to slots by position. With 3 dragons and the names of two elements, the first two
    // slots ask for those and the third stays Any. Names beyond the last slot are ignored, and an
    // unknown name is reported and leaves its slot at Any.
    for (std::size_t i = 0; i < std::min(names.size(), level.DragonSlots.size()); ++i)
        if (const auto attribute = engine::EnumParse<DragonMissionDragonAttribute>(names[i]))
            level.DragonSlots[i] = *attribute;
        else
            attributes.Report("names no element of dragons: \"" + names[i] + "\"");
    return level;
}

// Reads the dragon power of each tier in the order of the cell. An entry that is no number is
// reported and dropped, and those after it move up: "100,x,300" gives two marks, 100 and 300, so
// the second tier is then reached at 300.
static std::vector<int> ReadMarks(const ExcelCellData& cell) {
    std::vector<int> marks;
    for (const std::string& entry : engine::Split(cell.String(), ','))
        if (const auto mark = engine::ParseNumber<int>(engine::Trim(entry)))
            marks.push_back(*mark);
        else
            cell.Report("must list dragon power, and has \"" + entry + "\"");
    return marks;
}

static DragonMission ReadMission(const ExcelRowData& row) {
    using enum Data_DragonMissions_Missions;
    // Short forms for the cells of this row, by type. Only atLeastOne corrects what it reads; the
    // others pass the number on as it stands.
    const auto text = [&](auto column) { return row[column].String(); };
    const auto number = [&](auto column) { return row[column].Int32(); };
    const auto share = [&](auto column) { return row[column].Float(); };
    const auto atLeastOne = [&](auto column) { return AtLeast(1, row[column], number(column)); };
    // WorldId and Levels stay empty here, since other tables decide them: ReadMissions adds the
    // levels and ReadWorlds the world. The discount factor is held between 0 and 0.9 without a
    // report, so a cell of 1.2 counts as 0.9.
    return {.MissionId = text(Mission_ID),
            .WorldId = {},
            .NameLocKey = text(Name_Loc_Key),
            .DescriptionLocKey = text(Description_Loc_Key),
            .EnergyCost = number(Energy_Cost),
            .Levels = {},
            .GrandPrize = text(Grand_Prize),
            .GrandPrizeQuantity = number(Grand_Prize_Quantity),
            .GrindableReward = text(Grindable_Reward),
            .GrindableRewardQuantity = number(Grindable_Reward_Quantity),
            .GrindableRewardMasteryPoints = atLeastOne(Grindable_Reward_Mastery_Points),
            .GrindableRewardImageOverride = text(Grindable_Reward_Image_Override),
            .GrindableBasicLootTable = text(Grindable_Basic_Loot_Table),
            .BonusChestChanceMultiplier = share(Bonus_Chest_Chance_Multiplier),
            .BonusChestBaseTimeS = atLeastOne(Bonus_Chest_Chance_Base_Time_S),
            .SuccessMeterTierValues = ReadMarks(row[Attempt_Meter_Base_Tiers]),
            .SuperchargeBaseValue = number(Supercharge_Base_Amount),
            .RewardsLootTable = text(Reward_Loot_Table),
            .LootScalingFactor = share(Loot_Scaling_Factor),
            .GrindableLootDiscountFactor = std::clamp(share(Grindable_Loot_Discount_Factor), 0.f, 0.9f),
            .UncommonChance = share(Loot_Rarity_Uncommon_Chance),
            .RareChance = share(Loot_Rarity_Rare_Chance),
            .MinUncommonRewards = number(Min_Uncommon_Rewards)};
}

void DragonMissionTables::ReadMissions() {
    // Needed only while the missions are read, to find levels by their id. Each mission gets
    // copies, so several can name the same level.
    engine::OrderedMap<std::string, DragonMissionMasteryLevelConfig> levels;
    ForEachId<Data_DragonMissions_MasteryLevels>([&](const ExcelRowData& row) {
        DragonMissionMasteryLevelConfig level = ReadMasteryLevel(row);
        levels.Set(level.ID, level);
    });
    ForEachId<Data_DragonMissions_Missions>([&](const ExcelRowData& row) {
        DragonMission mission = ReadMission(row);
        const ExcelCellData names = row[Data_DragonMissions_Missions::Mastery_Levels];
        // The order in the cell becomes the order in which the player climbs, whatever the order
        // of the rows in the table of levels. Unknown names are reported and skipped.
        for (const std::string& name : ListOf(names))
            if (const auto* level = levels.Find(name))
                mission.Levels.push_back(*level);
            else
                names.Report("names no mastery level: " + name);
        // Keeps the rule that Levels is never empty. Without it, Badges would give -1 for such a
        // mission.
        if (mission.Levels.empty())
            names.Report("must name one at least; the mission is left out");
        else
            missions.Set(mission.MissionId, mission);
    });
}

// --- Worlds and all else ---

void DragonMissionTables::ReadWorlds() {
    using enum Data_DragonMissions_Worlds;
    ForEachId<Data_DragonMissions_Worlds>([&](const ExcelRowData& row) {
        DragonMissionWorld world{.WorldId = row[World_ID].String(),
                                 .Missions = row[Missions].StringArray(),
                                 .UnlockBadges = row[Unlock_Badges].Int32(),
                                 .Prefab = row[Prefab].String(),
                                 .NameLocKey = row[Name_Loc_Key].String(),
                                 .EnvironmentId = row[Environment].String()};
        // Writes the world's id back into its missions, which is why they must be read before. If
        // two worlds name the same mission, the later row gives it its WorldId. An unknown mission
        // is reported, but its id stays in the world's list and the world itself is kept.
        for (const std::string& id : world.Missions)
            if (DragonMission* mission = missions.Find(id))
                mission->WorldId = world.WorldId;
            else
                row[Missions].Report("names no mission, so the world never opens: \"" + id + "\"");
        worlds.Set(world.WorldId, world);
    });
}

void DragonMissionTables::ReadBoosters() {
    using enum Data_DragonMissions_Boosters;
    ForEachId<Data_DragonMissions_Boosters>([&](const ExcelRowData& row) {
        const auto type = engine::EnumParse<DragonMissionBoosterType>(row[Type].String());
        // Without a known type the whole row is dropped, rather than falling back to the default
        // Success.
        if (!type) return row[Type].Report("is no type of booster, which is left out: " + row[Type].String());
        boosters.Set(row[Booster_ID].String(), {.BoosterId = row[Booster_ID].String(),
                                                .BoosterType = *type,
                                                .Prefab = row[Prefab].String(),
                                                .SizeLocKey = row[Size_Loc_Key].String(),
                                                .Percentage = row[Percentage].Float(),
                                                .GemCost = row[Gem_Cost].Int32()});
    });
}

void DragonMissionTables::ReadTheRest() {
    // Dragons for hire are known by their place in the list, so the ID column only has to be
    // filled for the row to count. Its value isn't kept, and rows with the same one are all taken.
    ForEachRow<Data_DragonMissions_DragonForHire>([&](const ExcelRowData& row) {
        using enum Data_DragonMissions_DragonForHire;
        dragonsForHire.push_back(
            {row[DP_Contribution_Percentage].Float(), row[Attribute_Gem_Cost_Multiplier].Float()});
    });
    ForEachId<Data_DragonMissions_Environments>([&](const ExcelRowData& row) {
        using enum Data_DragonMissions_Environments;
        environments.Set(row[Environment_ID].String(), {.EnvironmentId = row[Environment_ID].String(),
                                                        .BackgroundImage = row[Background_Prefab].String(),
                                                        .TopElements = ListOf(row[Top_Prefabs]),
                                                        .LeftElements = ListOf(row[Left_Prefabs]),
                                                        .RightElements = ListOf(row[Right_Prefabs]),
                                                        .BottomElements = ListOf(row[Bottom_Prefabs])});
    });
    // Goes through all rows and not through ids, so a chest that stands in two rows is in the list
    // twice. Names that no object has are reported and left out.
    ForEachRow<Data_DragonMissions_Misc>([&](const ExcelRowData& row) {
        const ExcelCellData chest = row[Data_DragonMissions_Misc::BonusRewardChests];
        if (MatchObjectDefinition::Find(chest.String()))
            bonusChests.push_back(chest.String());
        else
            chest.Report("is no object");
    });
}

// Starts from an empty set, so loading again replaces the entries instead of adding to them.
// Pointers to missions, worlds or levels from before must not be used afterwards. ReadMissions has
// to come before ReadWorlds, or no world would find its missions.
void DragonMissionTables::Load() {
    s_tables = {};
    s_tables.ReadMissions();
    s_tables.ReadWorlds();
    s_tables.ReadBoosters();
    s_tables.ReadTheRest();
}

} // namespace game
