/*
 * Records the day on which levels, objects, lands, goals and features are first found in the
 * running game. LookAround takes stock of the present state and can be repeated, since known names
 * keep their day. Of then lists what a given day brought. The record is plain JSON, by kind, then
 * name, then day, so it can be saved and put back between runs.
 */
#pragma once

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/json/Json.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/daily_streak/DailyStreakManager.h"
#include "features/social/dens/VGDenUtils.h"
#include "game/Game.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "ui/hud/HudButton.h"

#include <string>

namespace game {

// What a player meets for the first time, and on which day. Kept as JSON it outlives the program.
class FirstTimes {
public:
    void LookAround(int day) {
        m_day = day;
        for (const auto& level : LevelDataManager::All())
            if (level->EverCompleted()) Meet("levels", level->LevelID);
        // Completed levels count even without a board; all that follows needs one.
        if (!Board::Exists()) return;
        for (const DrawnObject* thing : DrawnObject::All())
            if (const MatchObjectDefinition* kind = thing->Definition; kind && kind->HasChain)
                Meet(kind->IsADragon() ? "dragons" : "objects", kind->PrefabName);
        if (Game::InHomeCampArea()) LookAroundCamp();
    }
    // Gives one indented line for each kind with news, such as "levels: a b" after a line break,
    // and an empty string for a day without any.
    std::string Of(int day) const {
        std::string news;
        for (const auto& [what, names] : met.items()) {
            std::string ofToday;
            for (const auto& [name, firstDay] : names.items())
                if (firstDay == day) ofToday += " " + name;
            if (!ofToday.empty()) news += "\n    " + what + ":" + ofToday;
        }
        return news;
    }

    engine::Json met; // by kind and name

private:
    // Reads the fog of the current board, so it may run only in the home camp, as LookAround
    // ensures.
    void LookAroundCamp() {
        const FogMap& fog = *Board::Instance()->Fog();
        for (const auto& [land, area] : fog.FogAreas()) Meet("clouds", engine::EnumName(land));
        // A land counts as met once its cloud, seen on an earlier look or this one, has no fog
        // area any more. The loop runs over a copy because Meet changes `met` meanwhile.
        const engine::Json clouds = met["clouds"];
        for (const auto& [land, day] : clouds.items())
            if (!fog.GetFogArea(*engine::EnumParse<FogGroupID>(land))) Meet("lands", land);
        for (const Goal* goal : *GoalManager::StarGoals()) Meet("goals", goal->LocalID);
        // A button without a condition counts as present.
        for (const HudButtonInfo* button : HudButton::AllIn(HudButtonInfo::InHomeCampLevel))
            if (!button->applies || button->applies()) Meet("features", button->look);
        for (const FeatureBeaconType type : engine::EnumValues<FeatureBeaconType>())
            if (const FeatureBeacon* beacon = FeatureBeacon::Of(type); beacon && beacon->IsUnlocked())
                Meet("features", engine::EnumName(type));
        // Relies on Locked coming before the unlocked states in the enum.
        if (DailyStreakManager::CurrentState() > DailyStreakState::Locked) Meet("features", "DailyStreak");
        if (DailyQuestManager::IsUnlockedByDP()) Meet("features", "Zazo");
        if (VGDenUtils::IsDensFeatureUnlocked()) Meet("features", "Dens");
    }
    // emplace leaves an existing entry alone: what was met on day 3 and is seen again on day 5
    // stays at 3.
    void Meet(const char* what, const std::string& name) { met[what].emplace(name, m_day); }

    int m_day = 0;
};

} // namespace game
