/*
 * Decides when Zazo comes to the camp and draws his quest from a weighted table. OnEnterCamp
 * drives it: it counts the visits, checks whether a refresh is due, then chooses a quest and has
 * the timed shop generate its items. The state is one record, s_quest, which a player section
 * copies into the save and back, so the functions here change it directly.
 */
#include "features/retention/DailyQuestManager.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/ExperimentData.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"
#include "data/time/VGDate.h"
#include "engine/base/Pending.h"
#include "engine/base/TextFormat.h"
#include "game/HalcyraAppConfig.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"
#include "shop/catalogue/TimedShopManager.h"

namespace game {

ENUM(Data_DailyQuests, int, Quest_ID, Level_Range, Weight, Requested_Item_ID, Requested_Amount_Range,
     Reward_1_ID, Reward_1_Amount, Bonus_Chance, Bonus_Reward_ID, Bonus_Reward_Amount)

using Column = Data_DailyQuests;

struct ZazoExperimentData {
    int ZazoDPThreshold = 10;
    FIELDS_NAMED(ZazoExperimentData, (ZazoDPThreshold, "zazo_dp_threshold"))
};
static const ExperimentData<ZazoExperimentData> k_zazoExperiment("hc_basic_camp");

static SaveData_DailyQuest s_quest;
static const PlayerSection s_questSection(
    "daily quest", [](SaveData_PlayerData& saved) { saved.m_dailyQuestData = s_quest; },
    [](const SaveData_PlayerData& saved) {
        // A save without quest data gives a fresh record, so nothing of a previously loaded player
        // is left in s_quest.
        s_quest = saved.m_dailyQuestData.value_or(SaveData_DailyQuest());
    });

// --- Quests ---

static RangeI RangeOf(const ExcelRowData& row, Column column) {
    return row[column].RangeI().value_or(RangeI());
}

static const ExcelRowData* DrawQuest(const ExcelTextDataObject& table) {
    std::vector<const ExcelRowData*> pool;
    for (const ExcelRowData& row : table.Rows)
        if (RangeOf(row, Column::Level_Range).Contains(LevelDataManager::GetNumLevelsWon()))
            pool.push_back(&row);
    // The last quest is dropped only when the pool holds more than one, so a lone candidate may
    // repeat.
    if (pool.size() > 1)
        std::erase_if(pool, [](const ExcelRowData* row) {
            return (*row)[Column::Quest_ID].String() == s_quest.previousQuestId;
        });
    int weights = 0;
    for (const ExcelRowData* row : pool) weights += (*row)[Column::Weight].Int32();
    // A weighted draw: with weights 5, 3 and 2 the number 6 becomes 1 after the first row and -2
    // after the second, so the second is taken. If no row fits the player's level, the table's
    // first row serves instead.
    int drawn = Globals::RandomInt(0, weights - 1);
    for (const ExcelRowData* row : pool)
        if ((drawn -= (*row)[Column::Weight].Int32()) < 0) return row;
    return table.Rows.empty() ? nullptr : &table.Rows.front();
}

static std::string DrawFrom(const ExcelCellData& lootTable) {
    // An unknown table is reported and gives an empty id instead of stopping the choice of the
    // quest.
    const auto* table = LootTable::LootTables.Find(lootTable.String());
    if (!table) lootTable.Report("is no loot table");
    return table ? Globals::RandomElement((*table)->GetAllLoots()) : "";
}

static void ChooseNewQuest() {
    // Has to happen before DrawQuest, which leaves out previousQuestId.
    if (s_quest.hasActiveQuest) s_quest.previousQuestId = s_quest.questId;
    s_quest.lastRefreshTime = VGDate::UtcNow().FileTime();
    // Cleared before the search, so a missing or empty table leaves no active quest, though the
    // refresh time has already moved on.
    s_quest.playerHasLookedAtQuest = s_quest.hasActiveQuest = false;
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_DailyQuests>();
    const ExcelRowData* found = table ? DrawQuest(*table) : nullptr;
    if (!found) return;
    const ExcelRowData& row = *found;
    s_quest.hasActiveQuest = true;
    s_quest.questId = row[Column::Quest_ID].String();
    s_quest.questTextKey = engine::FormatText("Daily_Quest_Giver_Intro_{0:00}", Globals::RandomInt(1, 10));
    s_quest.requestedItemId = row[Column::Requested_Item_ID].String();
    s_quest.requestedItemCount = RangeOf(row, Column::Requested_Amount_Range).Random();
    s_quest.collectedItemCount = 0;
    s_quest.rewardedItemId = DrawFrom(row[Column::Reward_1_ID]);
    s_quest.rewardItemCount = row[Column::Reward_1_Amount].Int32();
    // Turns a fraction in the table into a percentage: 0.25 becomes 25.
    s_quest.bonusChance = row[Column::Bonus_Chance].Float() * 100;
    s_quest.bonusItemId = DrawFrom(row[Column::Bonus_Reward_ID]);
    s_quest.bonusItemCount = row[Column::Bonus_Reward_Amount].Int32();
}

// --- Zazo comes ---

bool DailyQuestManager::IsEnabled() {
    return s_quest.isEnabled;
}
bool DailyQuestManager::IsUnlockedByDP() {
    // Once reached, the threshold stays reached: the flag remains true even if the dragon power
    // falls later.
    return s_quest.hasDPUnlocked |= DrawnObject::GetCampDragonPower() >= k_zazoExperiment->ZazoDPThreshold;
}
// A clock that was set back by more than the server would correct it doesn't keep him away.
engine::TimeSpan DailyQuestManager::GetTimeRemaining() {
    const engine::TimeSpan wait = engine::TimeSpan::FromHours(HalcyraAppConfig::ZAZO_REFRESH_TIME()),
                           sinceLast = VGDate::UtcNow() -
                                       engine::DateTime::FromFileTime(s_quest.lastRefreshTime).ToUtc();
    // With a wait of 20 hours, a clock that reads 30 minutes before the last refresh gives 20.5
    // hours remaining; one that reads 2 hours before it gives -1 second, which OnEnterCamp takes
    // as due.
    const bool isClockBack = sinceLast < engine::TimeSpan::FromHours(-1);
    return isClockBack ? engine::TimeSpan::FromSeconds(-1) : wait - sinceLast;
}

void DailyQuestManager::OnEnterCamp() {
    constexpr int k_visitsBeforeZazo = 2;
    ++s_quest.numOfTimesPlayerEnteredCamp;
    // The first coming depends on the second visit, later ones on the time that has passed.
    const bool isDue = s_quest.isEnabled ? GetTimeRemaining() < engine::TimeSpan()
                                         : s_quest.numOfTimesPlayerEnteredCamp >= k_visitsBeforeZazo;
    if (!isDue) return;
    PENDING("Zazo's ship and his quests; only his shop has come");
    VGSaveLoad::InOneStep([] {
        s_quest.isEnabled = s_quest.hasFeature = true;
        ChooseNewQuest();
        TimedShopManager::GenerateItemsForSmartTimedShop();
        return true;
    });
}

void DailyQuestManager::OnDragonPowerChanged(int, const std::function<void()>& postUnlockAction) {
    if (postUnlockAction) postUnlockAction();
}

} // namespace game
