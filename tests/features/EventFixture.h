/*
 * Prepares a camp in which a live event is running, for the tests built on it. OpenCamp lays down
 * the answers, starts the game, adds the dragons and clears the popups away, in this order, since
 * the answers must be there before the start. The small helpers tap event coins, name the present
 * level and count things on the board.
 */
#pragma once

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/time/ITimerService.h"
#include "engine/object/Object.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "tests/Restart.h"
#include "tests/features/CountThings.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

// The camp of a player with the dragon power for live events. One runs, and ends in fourteen days.
class EventFixture : public RestartTest {
protected:
    void OpenCamp(const std::function<void(engine::Json&)>& change = {},
                  const std::string& event = "hc_event_3_lanterns", int dragons = 2,
                  std::vector<std::string> others = {}) {
        // The list is a copy, so the caller's own stays as it was. The event is added last, after
        // the other answers.
        others.push_back(event);
        KnowAnswers(DataFolder(), others, change);
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Frames(60);
        VGServices::GetTimerService()->MarkRemoteTimeClear();
        for (int i = 0; i < dragons; ++i)
            DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
        Run(2);
        PopupManager::CloseAll();
        Run(0.5f);
    }
    void Collect(const char* coin, int count) {
        for (int i = 0; i < count; ++i) {
            // Each coin is tapped as soon as it exists and gets a moment before the next, so they
            // are collected one by one.
            DrawnObject::CreateInFreeCell(coin, ItemSource::Untracked, {})->Tapped();
            Run(0.2f);
        }
    }
    // Empty while no level is open, which tests use to tell that the game did not go into one.
    static std::string Here() { return Game::CurrentLevel() ? Game::CurrentLevel()->ID : ""; }
    static int Count(const std::string& kind) { return CountThings(kind); }
};

} // namespace game
