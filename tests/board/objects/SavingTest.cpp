/*
 * Leaves levels and enters them again, to check that the save brings back all that stood there,
 * including what was only on its way. Reopen does the round trip through the game itself, and
 * WhatStandsThere turns the board into a text that can be compared before and after. The last
 * tests also cover what is known of the camp from other levels and records that can't be read for
 * now.
 */
#include "assembly/StartUp.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/ObjectPart.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/Component_ObjectLabel.h"
#include "engine/object/Frame.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"
#include "tests/GameTest.h"
#include "tests/board/DrawnMap.h"

#include <gmock/gmock.h>

namespace game {
namespace {

class SavingTest : public GameTest {
protected:
    SavingTest() {
        StartUp({});
        Frames(5);
    }

    // The level is left, its scene goes, and it is built again from its save.
    void Reopen() {
        // Entering takes the data over, so it gets a copy of its own and the level that is being
        // left keeps what it has while it is saved.
        auto data = std::make_shared<LevelData>(*Game::CurrentLevel()->Data);
        Game::Instance()->EnterLevel(std::move(data));
        Run(0.5f);
    }

    DrawnObject* New(const std::string& kind) {
        // The source is a particular goal, not a plain default, so a test can tell whether it was
        // saved.
        return DrawnObject::CreateInFreeCell(kind, ItemSource::FromGoal("g1"), {});
    }
};

// Everything about the level that a player could miss.
std::string WhatStandsThere() {
    // Ids, cells, contents of orbs, labels, dead cells and points all go into one text. The
    // objects are listed in the order of All, so two boards are equal only if that order is the
    // same, too.
    std::string all;
    for (const DrawnObject* object : DrawnObject::All())
        all += fmt::format(
            "{} {} at {} {}{} {}\n", object->GUID(), object->ToString(), object->m_metaCell.ToString(),
            object->Dead() ? "dead " : "",
            object->Get<LootOrb>() ? fmt::format("{}", fmt::join(object->Get<LootOrb>()->Inside(), ",")) : "",
            object->ObjectLabel() ? object->ObjectLabel()->Text() : "");
    for (const Cell* cell : Board::Instance()->DeadCells())
        all += fmt::format("{},{} ", cell->XIndex(), cell->YIndex());
    return all + std::to_string(Game::CurrentLevel()->Points);
}

TEST_F(SavingTest, ALevelComesBackAsItWasLeft) {
    Board::Instance()->DeadCells().front()->TryInstantHeal();
    DrawnObject::All().front()->DestroyDrawnObject(DeathReasonID::Sold);
    // Both ends of the range are equal, so the lifetime is exactly 100 seconds. It is set before
    // the flower is made, and the ten seconds below leave the timer well short of its end.
    MatchObjectDefinition::Find("Dreamflower_1")->LifetimeRange = RangeF(100, 100);
    DrawnObject* flower = New("Dreamflower_1");
    flower->SetLabel("Rosa");
    LootOrb::CreateFromInstance(*flower, false)->SwoopToFreeMetaCell();
    Run(10);
    const std::string before = WhatStandsThere();
    const float timeLeft = flower->m_deathTimer->TimeLeft();
    const std::uint64_t guid = flower->GUID();

    Reopen();
    EXPECT_EQ(WhatStandsThere(), before);
    DrawnObject* again = DrawnObject::TryGetFromGuidMap(guid);
    ASSERT_TRUE(again);
    EXPECT_NEAR(again->m_deathTimer->TimeLeft(), timeLeft, 0.2f);
    EXPECT_EQ(again->Source(), ItemSource::FromGoal("g1"));
    DrawnObject* newest = New("Dreamflower_1");
    Frames();
    // Numbering has to go on above the loaded ids. If it began anew, a new object could get the id
    // of one that came from the save.
    EXPECT_GT(newest->GUID(), guid);
}

TEST_F(SavingTest, NothingIsLostBetweenTwoFrames) {
    MatchObjectDefinition::Find("Dreamflower_1")->SetDeathLoot("Statue_2x2");
    DrawnObject* flower = New("Dreamflower_1");
    Frames();
    flower->TrySetToSetToDying(DeathReasonID::LifeTimedOut);
    New("Rock_2x2");
    const MatchObjectDefinition &loot = *MatchObjectDefinition::Find("Statue_2x2"),
                                &made = *MatchObjectDefinition::Find("Rock_2x2");
    // No frame has passed since the death and the order for a rock, so neither the loot nor the
    // rock exists yet. This makes sure that the save really meets both while they are still
    // pending.
    ASSERT_EQ(DrawnObject::GetObjectCountOfType(loot) + DrawnObject::GetObjectCountOfType(made), 0);
    Reopen();
    EXPECT_EQ(DrawnObject::GetObjectCountOfType(loot), 1);
    EXPECT_EQ(DrawnObject::GetObjectCountOfType(made), 1);
}

TEST_F(SavingTest, LifeOnItsWayStillHeals) {
    Game::TutorialOn = false; // tips hold it up
    // The level is built again so that it starts with the tutorial off.
    Reopen();
    DrawnObject* life = New("Life_Orb_2_Root");
    Run(1);
    life->TriggerTapBehavior();
    Frames(5);
    // Counted while the life is still under way. If leaving the level dropped it, the number would
    // be the same after the five seconds.
    const std::size_t deadCells = Board::Instance()->DeadCells().size();
    Reopen();
    Run(5);
    EXPECT_LT(Board::Instance()->DeadCells().size(), deadCells);
}

TEST_F(SavingTest, TheCampsDragonPowerIsKnownElsewhere) {
    const auto visit = [&](const char* level, bool home) {
        auto data = std::make_shared<LevelData>();
        data->LevelID = level;
        data->IsAHomeArea = home;
        Game::Instance()->EnterLevel(std::move(data));
        Run(0.5f);
    };
    visit("Level_Home", true);
    // The two are initialised in this order, so the old power is read before the dragon exists and
    // its own share can be added to it below.
    const int before = DrawnObject::GetCampDragonPower(),
              power = New("Dragon_Crimson_1")->Definition->DragonPower;
    Frames(2);
    visit("Level_Start_1", false);
    EXPECT_EQ(DrawnObject::GetCampDragonPower(), before + power);
    // With the numbers in memory gone, the same answer can only come from what LoadEssentials
    // reads.
    LevelDataManager::HomeStats = {}; // the program starts again
    VGSaveLoad::LoadEssentials();
    EXPECT_EQ(DrawnObject::GetCampDragonPower(), before + power);
}

// It can't be without its part of the record.
struct BuildingSite : engine::Component, ObjectPart {
    COMPONENT(BuildingSite, engine::Component)
    static inline bool s_isUnderstood = true;
    void SaveTo(SaveData_DrawnObject&) const override {}
    void RestoreFrom(const SaveData_DrawnObject&) override {
        // Throwing during the restoring stands for a record that this program can't make sense of.
        // The switch is static, as each Reopen creates the component anew.
        if (!s_isUnderstood) throw engine::FormatError("no building");
    }
};
REGISTER_COMPONENT(BuildingSite)

TEST_F(SavingTest, WhatCantBeRestoredNowIsKept) {
    drawn_map::AddKind('s').Saves = true;
    engine::Template::Define("Kind_s", {{"components",
                                         {{"DrawnObject", nlohmann::ordered_json::object()},
                                          {"BuildingSite", nlohmann::ordered_json::object()}}}});
    DrawnObject* site = New("Kind_s");
    Frames();
    const std::uint64_t guid = site->GUID();
    const std::string before = WhatStandsThere();
    BuildingSite::s_isUnderstood = false;
    Reopen();
    // The object isn't on the board, but its record has to be kept. The second Reopen then saves a
    // level in which the object never stood, so the record must be passed on from one save to the
    // next.
    EXPECT_FALSE(DrawnObject::GuidExists(guid));
    Reopen();
    BuildingSite::s_isUnderstood = true;
    Reopen();
    // Once it can be read again, the object has the same id and cell as in the beginning.
    EXPECT_EQ(WhatStandsThere(), before);
}

} // namespace
} // namespace game
