#include "data/Currencies.h"
#include "engine/draw/Camera.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "game/StartUp.h"
#include "levels/Level.h"
#include "levels/LevelData.h"
#include "levels/LevelDataManager.h"
#include "levels/WorldMapLocation.h"
#include "levels/WorldMapManager.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class WorldMapTest : public GameTest {
protected:
    WorldMapTest() {
        Game::TutorialOn = false;
        StartUp();
        Run(1);
    }
    void GoToMap() {
        Game::Request_LoadWorldMap();
        Run(1.5f);
        ASSERT_EQ(Game::GameState(), GameStateID::WorldMap);
    }
    static WorldMapLocation& Place(const char* level) {
        return *WorldMapManager::Instance()->GetLocationForLevelID(level);
    }
    void TapOn(const char* level) {
        Tap(engine::Camera::Main()->WorldToScreen(Place(level).Owner()->Position()));
    }
};

TEST_F(WorldMapTest, Look) {
    GoToMap();
    Picture("map1.png");
    TapOn("Level_Start_1");
    Run(1.5f);
    Picture("map2.png");
}

} // namespace
} // namespace game
