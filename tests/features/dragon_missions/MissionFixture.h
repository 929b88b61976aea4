/*
 * Gives the dragon mission tests a camp in which the feature is on or off as they wish, dragons to
 * send, and short ways to the clock and the currencies. A test opens the camp first, then hatches
 * dragons and passes their ids through Choose to the missions manager.
 */
#pragma once

#include "beings/dragons/Monster.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/object/Object.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "game/Game.h"
#include "tests/Restart.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

namespace game {

class MissionTest : public RestartTest {
protected:
    using Missions = DragonMissionsManager;

    // The answer that switches missions on or off is laid down before StartUp, so the game finds
    // it when it starts. Popups are closed afterwards, so they can't get in the way of a test.
    void OpenCamp(bool hasMissions = true, bool isExplained = false) {
        KnowAnswers(DataFolder(), {"hc_dragon_missions"},
                    [&](engine::Json& variables) { variables["active"] = hasMissions; });
        Game::TutorialOn = isExplained;
        StartUp("Level_Home");
        Run(2);
        PopupManager::CloseAll();
        Run(0.5f);
    }
    // The frames let the new dragon settle in before it is used. The reference points into the
    // game and doesn't outlive it.
    Monster& Hatch(const std::string& kind) {
        DrawnObject* dragon = DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        Frames(3);
        return *dragon->As<Monster>();
    }
    static DragonMissionParams Choose(const std::string& mission, const std::vector<std::uint64_t>& dragons) {
        DragonMissionParams chosen{.MissionId = mission};
        for (const std::uint64_t dragon : dragons)
            chosen.AssignedDragons[int(chosen.AssignedDragons.size())] = dragon;
        return chosen;
    }
    static Monster* InCamp(std::uint64_t guid) { // who is seen there
        // A dragon on a mission may still be in the list with its object switched off, so both are
        // asked. Null means that it isn't seen.
        const auto found = std::ranges::find_if(Monster::Monsters, [&](const Monster* dragon) {
            return dragon->GUID() == guid && dragon->Root()->IsActiveInScene();
        });
        return found == Monster::Monsters.end() ? nullptr : *found;
    }
    // Moves the clock without running a frame; a negative number sets it back.
    static void Wait(int seconds) { engine::Clock::Advance(engine::TimeSpan::FromSeconds(seconds)); }
    static int Energy() { return Currencies::GetCurrencyAmount(CurrencyID::DragonMission_Energy); }
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
    static const DragonMission& Mission(const std::string& id) {
        return DragonMissionTables::Get().missions.Get(id);
    }
};

} // namespace game
