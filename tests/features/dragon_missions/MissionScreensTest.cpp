#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/dragon_missions/DragonMissionsWorldMapManager.h"
#include "features/dragon_missions/MissionBoxes.h"
#include "presentation/TomeTipManager.h"
#include "tests/features/dragon_missions/MissionFixture.h"
#include "ui/UIPanelManager.h"

namespace game {
namespace {

using Missions = DragonMissionsManager;
using FTUE = Missions::FTUE;

class MissionScreens : public MissionTest {
protected:
    void OpenMap() {
        Missions::OpenWorldMap();
        Run(3);
        ASSERT_EQ(Game::GameState(), GameStateID::InDragonMissionsWorldMap);
    }
    // Both ways of holding the screen.
    void Pictures(const std::string& name) {
        Run(1);
        Picture("missions_" + name + ".png");
        engine::Screen::SetSize(720, 1280);
        Run(0.5f);
        Picture("missions_" + name + "_upright.png");
        engine::Screen::SetSize(1280, 720);
        Run(0.2f);
    }
};

TEST_F(MissionScreens, LeadFromTheCampToAPrizeAndBack) {
    OpenCamp();
    for (const char* kind :
         {"Dragon_Crimson_4", "Dragon_Leaf_3", "Dragon_Water_3", "Dragon_Violet_2", "Dragon_Stone_2"})
        Hatch(kind);
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 100, true);
    OpenMap();
    Pictures("map");
    Press("Info");
    Pictures("info");
    Press("Okay");
    Run(0.5f);
    Press("Find");
    Pictures("world");
    Press("MissionCard");
    Pictures("prepare");
    Press("Altar/Touch");
    Pictures("dragons");
    Press("DragonCard");
    Run(0.5f);
    Picture("missions_chosen.png");
    Press("DragonSelect/Add");
    Run(0.5f);
    Press("BoosterPlace");
    Pictures("boosters");
    Press("BoosterCard");
    Press("BoosterSelect/Add");
    Pictures("ready");
    Press("Start");
    Run(1);
    ASSERT_EQ(Missions::Saved.ActiveMissions.size(), 1);
    Pictures("running");
    Wait(3600);
    Run(1);
    Press("Claim");
    Pictures("boxes");
    const std::string id = Missions::Saved.ActiveMissions.front().MissionId;
    const MissionBoxes boxes(Missions::Saved.ActiveMissions.front());
    for (int box = 0; boxes.FreeLeft() > 0; ++box) {
        EXPECT_FALSE(IsSeen("Earned"));
        Press("RewardBox/Look/Box");
        Run(0.2f);
        if (box == 0) Picture("missions_shot.png");
        Run(4);
        if (IsSeen("Earned")) {
            Picture("missions_scroll.png");
            Press("Earned");
        }
        Frames(3);
    }
    Pictures("opened");
    Press("Claim");
    Run(1);
    EXPECT_TRUE(Missions::Saved.ActiveMissions.empty());
    PressKey(engine::Key::Escape);
    Run(1);
    PressKey(engine::Key::Escape);
    Run(4);
    EXPECT_TRUE(Game::InHomeCampArea());
    Picture("missions_camp.png");
}

} // namespace
} // namespace game
