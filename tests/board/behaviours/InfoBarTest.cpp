#include "assembly/StartUp.h"
#include "board/objects/DrawnObject.h"
#include "config/HalcyraAppConfig.h"
#include "game/Game.h"
#include "save/records/SaveData_PlayerData.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class InfoBarTest : public GameTest {
protected:
    InfoBarTest() {
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(3);
    }
    DrawnObject& New(const char* kind) {
        DrawnObject* object = DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        Run(1);
        return *object;
    }
};

TEST_F(InfoBarTest, FoldsAwayAndStaysSo) {
    EXPECT_EQ(TextOf("Nothing"), "Tap a thing to meet it");
    New("Chest_1").Select();
    Run(1);
    EXPECT_TRUE(IsSeen("Action"));
    Press("Tab");
    Run(1);
    EXPECT_LT(PlaceOf("Action").y, 0);
    EXPECT_FALSE(SaveData_PlayerData::GetSaveDataObject().m_showingInfoBar);
    Press("Tab");
    Run(1);
    Press("Action");
    Run(2);
    EXPECT_FALSE(IsSeen("Tab")) << "the chest is open, and gone";
    EXPECT_FALSE(IsSeen("Nothing")) << "the player has met one";
}

TEST_F(InfoBarTest, TheOddsOfALockedChestCanBeLookedUp) {
    DrawnObject& chest = New("VictoryChest_T1");
    for (const bool isOn : {false, true}) {
        HalcyraAppConfig::Settings.LootInfoEnabled = isOn;
        chest.ConfirmedTap();
        Run(1);
        EXPECT_EQ(IsSeen("LootInfoButton"), isOn);
        if (!isOn) Press("BT_CloseBoxPressed");
        Run(1);
    }
    Press("LootInfoButton");
    Run(1);
    EXPECT_TRUE(IsSeen("OddsTooltip"));
    EXPECT_EQ(TextOf("OddsTooltip/ItemsLabel"), "You get 3 of these");
    EXPECT_EQ(TextOf("OddsTooltip/Items"), "Coin Pile (Lv. 2)");
    Picture("odds.png");
}

} // namespace
} // namespace game
