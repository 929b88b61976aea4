/*
 * Loads the levels one after another, leaving out test levels and home areas, and checks that no
 * widget covers the objects a level is won with. The camera turns each such object's place in the
 * world into screen points, and the touch lookup is asked what lies there. The level must have
 * arrived and its opening movement must be over before those points mean anything.
 */
#include "tests/GameTest.h"

#include "assembly/StartUp.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "engine/ui/WidgetTouches.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/fog/Component_KeyObject.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

// Wide and upright.
class LevelStartTest : public GameTest, public ::testing::WithParamInterface<bool> {};
// Bool() gives false and then true, so the test runs once at 1280 x 720 and once at 720 x 1280.
INSTANTIATE_TEST_SUITE_P(Screens, LevelStartTest, ::testing::Bool());

TEST_P(LevelStartTest, NothingThatWinsALevelBeginsBelowAButton) {
    GetParam() ? engine::Screen::SetSize(720, 1280) : engine::Screen::SetSize(1280, 720);
    Game::TutorialOn = false;
    StartUp("");
    Frames(5);
    int looked = 0, levels = 0;
    for (const auto& level : LevelDataManager::All()) {
        if (level->IsTest || level->IsAHomeArea) continue;
        Game::LoadLevel(level->LevelID);
        const auto hasArrived = [&] {
            return Game::CurrentLevel() && Game::CurrentLevel()->ID == level->LevelID;
        };
        for (int seconds = 0; seconds < 5 && !hasArrived(); ++seconds) Run(1);
        if (!hasArrived()) continue; // the map shows it, but it has none of its own yet
        Run(4);                      // upright, the view first glides there from the gate
        if (level->IsChallenge) {    // it counts down first
            PopupManager::CloseAll();
            Run(5);
        }
        ++levels;
        for (const DrawnObject* object : DrawnObject::All()) {
            // Either sign is enough: the key component, or the prefab name that completes this
            // level.
            if (!object->Get<Component_KeyObject>() &&
                object->GetOriginalPrefabName() != level->LevelCompletion_PrefabName)
                continue;
            ++looked;
            const engine::Bounds picture = object->DrawnBounds();
            // Two points for each object: its middle, and one 0.1 inside the edge at max.y.
            for (const engine::Vec3 part :
                 {picture.Center(), engine::Vec3{picture.Center().x, picture.max.y - 0.1f, 0}}) {
                const engine::Object* widget =
                    engine::WidgetTouches::At(CameraManager::Camera()->WorldToScreen(part));
                EXPECT_FALSE(widget) << object->GetOriginalPrefabName() << " of " << level->LevelID
                                     << " lies below " << widget->Name();
            }
        }
    }
    // Without these floors the test would pass if no level loaded or no object matched.
    EXPECT_GT(levels, 20);
    EXPECT_GT(looked, 20);
}

} // namespace
} // namespace game
