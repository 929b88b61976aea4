#pragma once

#include "engine/base/Enum.h"
#include "engine/base/News.h"

namespace game {

class DrawnObject;

// What the player and the board do. Names and numbers stand in tables and saves.
ENUM(GameActionTypeID, int, None = 0, Create, Match, Match5Plus, Activate, DieFromTimeout, HealLandCell,
     HarvestFrom, DropDragonOn, HealDeadLandWithMatch, MatchOnDeadLand, KillZomblins, DestroyFromNoHP,
     HaveHealedLand, HealAllLand, Have, Score, DragonPower, PremiumLand, CloudDungeon, PremiumLand2,
     PremiumLand3, Match5Groups, MatchCombo, Build, Select, DupeJarOpened, FogUnloked, Debug,
     ActivateWishingWell, Match3, MoodPoints)

// The bus on which game actions are told to goals, events, quests and statistics.
class GameActionHandler {
public:
    // Listeners get the kind, the object (null for actions of the land) and a count.
    static engine::News<GameActionTypeID, DrawnObject*, int>& OnAction() {
        static engine::News<GameActionTypeID, DrawnObject*, int> onAction("something was done");
        return onAction;
    }
    static void RegisterAction(GameActionTypeID id, DrawnObject* target, int actionCount) {
        OnAction()(id, target, actionCount);
    }
};

} // namespace game
