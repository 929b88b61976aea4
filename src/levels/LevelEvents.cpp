#include "levels/LevelEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/behaviours/LootBundle.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObjectLists.h"
#include "board/objects/PlayEvents.h"
#include "board/objects/kinds/ItemFields.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/json/Json.h"
#include "framework/logging/ErrorReporting.h"
#include "levels/BoardStatistics.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"

#include <algorithm>

namespace game::VGAnalyticsHelper {

using std::to_string;

static const char* NameOf(EnumLevelEndStatus status) {
    static constexpr const char* names[]{"",        "success",    "lose",       "leave",  "camp",
                                         "restart", "event_over", "dragonhome", "success"};
    return names[int(status)];
}

void SendStartLevelEvent(const Level& level) {
    const LevelData& data = *level.Data;
    const bool isNew = level.PlayerTime == 0; // not read from a save
    SendEvent("start", {{"type", data.IsAHomeArea ? "camp"
                                 : isNew          ? "newg"
                                                  : "midg"},
                        {"level", level.ID},
                        {"level_index", to_string(data.TimesWon)},
                        {"game_index", "-1"},
                        {"coin", to_string(Currencies::GetCurrencyAmount(CurrencyID::Emblems))},
                        {"gem", to_string(Currencies::GetCurrencyAmount(CurrencyID::Premium))},
                        {"stone", to_string(Currencies::GetCurrencyAmount(CurrencyID::Stone))},
                        {"secret", engine::ToText(data.IsSecret)},
                        {"challenge", engine::ToText(data.IsChallenge)}});
}

DeadLand DeadLand::OfBoard() {
    DeadLand land;
    for (const Cell* cell : Board::Instance()->DeadCells()) {
        ++land.tiles;
        if (cell->DeathComponent()->IsImmune())
            ++land.immune;
        else
            land.lifeNeeded += cell->DeathComponent()->GetDeadLevel().HP;
    }
    return land;
}

static EventFields FieldsOfEnd(const LevelData& data, EnumLevelEndStatus status, float seconds, int points,
                               const DeadLand& land) {
    const LevelStats& stats = LevelUtils::levelStats;
    const bool isWon = status == EnumLevelEndStatus::SUCCESS; // the feast heals the rest
    const auto isReached = [&](GoalChainID chain) {           // goals of other levels have no chain
        return engine::ToText(std::ranges::any_of(data.ActiveStarGoals, [&](const Goal* goal) {
            return goal->ChainID == chain && goal->Complete;
        }));
    };
    return {{"type", NameOf(status)},
            {"level", data.LevelID},
            {"level_index", to_string(data.TimesWon + data.TimesLost)},
            {"game_index", "-1"},
            {"duration", engine::ToText(seconds)},
            {"score", to_string(points)},
            {"merge_count", to_string(stats.mergeCount)},
            {"moves_count", to_string(stats.movesCount)},
            {"order_count", to_string(stats.orderCount)},
            {"combo_count", to_string(stats.comboCount)},
            {"quest_1", isReached(GoalChainID::A)},
            {"quest_2", isReached(GoalChainID::B)},
            {"quest_3", isReached(GoalChainID::C)},
            {"coin_earned", to_string(stats.coinsEarned)},
            {"gem_earned", to_string(stats.gemsEarned)},
            {"stone_earned", to_string(stats.stonesEarned)},
            {"lh_merge", "0"},
            {"lh_heart", to_string(stats.tilesHealedByLife)},
            {"lh_boost", "0"},
            {"lh_end", to_string(isWon ? land.tiles : 0)},
            {"allHealed", "False"}, // nobody ever counted it
            {"secret", engine::ToText(data.IsSecret)},
            {"optional", engine::ToText(data.IsChallenge && HalcyraAppConfig::CHALLENGE_LEVELS_OPTIONAL())},
            {"total_dead_tiles", to_string(land.tiles)},
            {"total_super_deadland_left", to_string(land.immune)},
            {"total_unhealed_area", to_string(land.lifeNeeded)},
            {"total_harvest", to_string(stats.harvests)},
            {"total_lifeflowers_harvest", to_string(stats.lifeFlowerHarvests)},
            {"egg_dragon_merge", to_string(stats.eggMerges)},
            {"total_lifeflowers_merge", to_string(stats.lifeFlowerMerges)},
            {"total_activations", to_string(stats.activations)},
            {"lh_healed", to_string(stats.tilesHealed)},
            {"active_missions", "0"}, // their map tells of them
            {"dm_idle_duration", "0"},
            {"challenge", engine::ToText(data.IsChallenge)}};
}

void SendEndLevelEvent(const Level& level, EnumLevelEndStatus status, const DeadLand& land) {
    // Nobody ends the camp or the house: there each visit counts.
    const bool neverEnds = level.Data->IsAHomeArea || level.Data->IsDragonHouseLevel();
    const float seconds = neverEnds ? LevelUtils::levelStats.seconds : level.PlayerTime;
    SendEvent("endgame", FieldsOfEnd(*level.Data, status, seconds, level.Points, land));
}
void SendEndMissionsEvent(const std::string& levelId, float seconds, int missions, int idleSeconds) {
    LevelData map;
    map.LevelID = levelId;
    EventFields fields = FieldsOfEnd(map, EnumLevelEndStatus::DRAGON_MISSIONS, seconds, 0, {});
    for (const char* onBoards : {"total_harvest", "total_lifeflowers_harvest", "egg_dragon_merge",
                                 "total_lifeflowers_merge", "total_activations", "lh_healed"})
        fields.Set(onBoards, "0");
    fields.Set("active_missions", to_string(missions));
    fields.Set("dm_idle_duration", to_string(idleSeconds));
    SendEvent("endgame", fields);
}
void SendEndLevelEventForLiveEventOver(const LevelData& level) {
    const auto saved = VGSaveLoad::LoadLevelData(level.LevelID);
    if (!saved)
        return ErrorReporting::RecordException("NoLevelSaveData",
                                               "Level save data for live event level is null.",
                                               {{"no_level_save_levelname", level.LevelID}});
    if (!saved->m_playTimeData)
        return ErrorReporting::RecordException("NoPlayDuration",
                                               "Player duration is missing from the live event level data",
                                               {{"no_level_save_levelname", level.LevelID}});
    TrySendCurrentMergeEventCollection();
    TrySendCurrentUseEventCollection();
    SendEvent("endgame", FieldsOfEnd(level, EnumLevelEndStatus::EVENT_OVER, saved->m_playTimeData->m_timeLeft,
                                     saved->m_currentPoints, {}));
}

void SendLevelRewardEvent(const std::string& levelId, const MatchObjectDefinition& kind, bool isTaken,
                          int price) {
    EventFields fields = {{"level", levelId},
                          {"taken", engine::ToText(isTaken)},
                          {"currency", "gem"},
                          {"price", to_string(price)}};
    AddItemFields(fields, {.definition = &kind});
    SendEvent("level_reward", fields);
}

static std::string AsText(const engine::OrderedMap<std::string, int>& counts) {
    engine::Json text = engine::Json::object();
    for (const auto& [kind, count] : counts) text[kind] = count;
    return engine::JsonText(text);
}

// What stands on the board has another name in each event.
static void SendItemList(const std::string& event, const std::string& standing) {
    const Board& board = *Board::Instance();
    const auto [items, bubbles] = BoardStatistics::Of(board, DrawnObjectLists::OffGridObjects());
    const std::size_t living = board.LivingCells().size(), dead = board.DeadCells().size(),
                      empty = board.EmptyCells().size();
    SendEvent(event, {{standing, AsText(items)},
                      {"bubble_list", AsText(bubbles)},
                      {"open_tiles", to_string(living + dead)},
                      {"empty_tiles", to_string(empty)},
                      {"occupied_tiles", to_string(living + dead - empty)},
                      {"healed_tiles", to_string(living)},
                      {"dead_tiles", to_string(dead)}});
}
void SendItemListEvent() {
    SendItemList("item_list", "item_list");
}
void SendDragonHouseItemList() {
    SendItemList("dh_item_list", "payload");
}

void SendHarvestInfoEvent(const Level& level) {
    const LevelStats& stats = LevelUtils::levelStats;
    SendEvent("harvest_info", {{"user", AsText(stats.harvestsByOrder)},
                               {"auto", AsText(stats.harvestsAlone)},
                               {"level", level.ID}});
}

} // namespace game::VGAnalyticsHelper
