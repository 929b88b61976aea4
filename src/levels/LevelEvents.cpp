#include "levels/LevelEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/behaviours/LootBundle.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/ItemFields.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/json/Json.h"
#include "framework/logging/ErrorReporting.h"
#include "game/HalcyraAppConfig.h"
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

// The land that is still dead.
struct DeadLand {
    int tiles = 0, immune = 0, lifeNeeded = 0;

    static DeadLand OfBoard() {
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
};

static void SendEnd(const LevelData& data, EnumLevelEndStatus status, float seconds, int points,
                    const DeadLand& land) {
    const LevelStats& stats = LevelUtils::levelStats;
    const bool isWon = status == EnumLevelEndStatus::SUCCESS; // the feast heals the rest
    int harvests = 0;
    for (const auto* all : {&stats.harvestsByOrder, &stats.harvestsAlone})
        for (const auto& [kind, count] : *all) harvests += count;
    EventFields fields = {
        {"type", NameOf(status)},
        {"level", data.LevelID},
        {"level_index", to_string(data.TimesWon + data.TimesLost)},
        {"game_index", "-1"},
        {"duration", engine::ToText(seconds)},
        {"score", to_string(points)},
        {"merge_count", to_string(stats.mergeCount)},
        {"moves_count", to_string(stats.movesCount)},
        {"order_count", to_string(stats.orderCount)},
        {"combo_count", to_string(stats.comboCount)},
        {"coin_earned", to_string(stats.coinsEarned)},
        {"gem_earned", to_string(stats.gemsEarned)},
        {"stone_earned", to_string(stats.stonesEarned)},
        {"lh_merge", "0"},
        {"lh_heart", to_string(stats.tilesHealedByLife)},
        {"lh_boost", "0"},
        {"lh_end", to_string(isWon ? land.tiles : 0)},
        {"allHealed", engine::ToText(land.tiles == 0)},
        {"secret", engine::ToText(data.IsSecret)},
        {"optional", engine::ToText(data.IsChallenge && HalcyraAppConfig::CHALLENGE_LEVELS_OPTIONAL())},
        {"total_dead_tiles", to_string(land.tiles)},
        {"total_super_deadland_left", to_string(land.immune)},
        {"total_unhealed_area", to_string(land.lifeNeeded)},
        {"total_harvest", to_string(harvests)},
        {"total_lifeflowers_harvest", to_string(stats.lifeFlowerHarvests)},
        {"egg_dragon_merge", to_string(stats.eggMerges)},
        {"total_lifeflowers_merge", to_string(stats.lifeFlowerMerges)},
        {"total_activations", to_string(stats.activations)},
        {"lh_healed", to_string(stats.tilesHealed)},
        {"challenge", engine::ToText(data.IsChallenge)}};
    for (const GoalChainID chain : {GoalChainID::A, GoalChainID::B, GoalChainID::C}) {
        const bool isDone = std::ranges::any_of(data.ActiveStarGoals, [chain](const Goal* goal) {
            return goal->ChainID == chain && goal->Complete;
        });
        fields.Set("quest_" + to_string(int(chain) + 1), engine::ToText(isDone));
    }
    SendEvent("endgame", fields);
}

void SendEndLevelEvent(const Level& level, EnumLevelEndStatus status) {
    // Nobody ends the camp or the house: there each visit counts.
    const bool neverEnds = level.Data->IsAHomeArea || level.Data->IsDragonHouseLevel();
    SendEnd(*level.Data, status, neverEnds ? LevelUtils::levelStats.seconds : level.PlayerTime, level.Points,
            DeadLand::OfBoard());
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
    SendEnd(level, EnumLevelEndStatus::EVENT_OVER, saved->m_playTimeData->m_timeLeft, saved->m_currentPoints,
            {});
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

void SendItemListEvent(const Level& level) {
    const bool isHouse = level.Data->IsDragonHouseLevel();
    const Board& board = *Board::Instance();
    const auto [items, bubbles] = BoardStatistics::Of(board, DrawnObject::OffGridObjects());
    const std::size_t living = board.LivingCells().size(), dead = board.DeadCells().size(),
                      empty = board.EmptyCells().size();
    SendEvent(isHouse ? "dh_item_list" : "item_list",
              {{isHouse ? "payload" : "item_list", AsText(items)},
                            {"bubble_list", AsText(bubbles)},
                            {"open_tiles", to_string(living + dead)},
                            {"empty_tiles", to_string(empty)},
                            {"occupied_tiles", to_string(living + dead - empty)},
                            {"healed_tiles", to_string(living)},
                            {"dead_tiles", to_string(dead)}});
}

void SendHarvestInfoEvent(const Level& level) {
    const LevelStats& stats = LevelUtils::levelStats;
    SendEvent("harvest_info", {{"user", AsText(stats.harvestsByOrder)},
                               {"auto", AsText(stats.harvestsAlone)},
                               {"level", level.ID}});
}

} // namespace game::VGAnalyticsHelper
