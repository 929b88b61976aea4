/*
 * Checks things that reach the board from outside normal play: rewards saved for a level, loot of
 * a kind that has no definition, and bought buildings. The fixture starts the whole game, and two
 * of the tests enter the level again with Reopen to see what a second visit finds. Bubbles turns
 * the loot orbs on the board into text, label first, for the comparisons.
 */
#include "assembly/StartUp.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/Component_ObjectLabel.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "save/engine/SaveLoad.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/shop/SaveData_FlyByShops.h"
#include "tests/GameTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;

class RewardsFromElsewhereTest : public GameTest {
protected:
    RewardsFromElsewhereTest() {
        StartUp({});
        Frames(5);
    }
    void Reopen() {
        // The level is entered with a copy of its data, so the old level and the new one don't
        // share one object.
        Game::Instance()->EnterLevel(std::make_shared<LevelData>(*Game::CurrentLevel()->Data));
        Run(2);
    }
    // Label and content of each bubble on the board.
    static std::vector<std::string> Bubbles() {
        std::vector<std::string> all;
        for (const DrawnObject* object : DrawnObject::All())
            if (const auto* orb = object->Get<LootOrb>())
                all.push_back(
                    fmt::format("{}: {}", object->ObjectLabel()->Text(), fmt::join(orb->Inside(), " ")));
        return all;
    }
};

TEST_F(RewardsFromElsewhereTest, WaitForTheirLevelAndComeOnce) {
    const std::string level = Game::CurrentLevel()->ID;
    const auto saved = [](const char* kind) {
        return DrawnObject::Create_SaveData(*MatchObjectDefinition::Find(kind), ItemSource::Untracked);
    };
    // Single objects for one level are gathered in one bubble, in the order saved and with the
    // duplicate kept; the loot orb saved after them keeps a bubble and label of its own.
    for (const char* kind : {"Dreamflower_3", "Green_Tree_2", "Dreamflower_3"})
        SaveLoad::AddItemToSavedBringHomeRewards(saved(kind), level);
    SaveLoad::AddItemToSavedBringHomeRewards(
        Level::CreateLevelLootOrbSaveData({saved("Crystal_1")}, "A gift", LootOrbSource::CRM), level);

    const auto expected = testing::UnorderedElementsAre("A gift: Crystal_1",
                                                        "Rewards: Dreamflower_3 Green_Tree_2 Dreamflower_3");
    Reopen();
    EXPECT_THAT(Bubbles(), expected);
    EXPECT_FALSE(VGSaveLoad::LoadBringHomeData(level));
    // The saved rewards were used up by the first visit, so the second must find the same bubbles
    // without adding new ones.
    Reopen();
    EXPECT_THAT(Bubbles(), expected);
}

TEST_F(RewardsFromElsewhereTest, AnUnknownThingLocksNothingUp) {
    LootBundle bundle;
    // The unknown kind goes in first, so the drop has to pass over it; it isn't thrown away but
    // stays in the bundle.
    for (const char* kind : {"Nothing", "Dreamflower_1"}) bundle.AddLoot(kind, ItemSource::Untracked);
    const LootTable::LootDrop drop = bundle.TryDrop_CheckFreeCells(ItemSource::Untracked);
    EXPECT_EQ(drop.lootObjectName, "Dreamflower_1");
    EXPECT_TRUE(drop.droppedObject);
    EXPECT_THAT(bundle.PeekAllPrefabIds(), ElementsAre("Nothing"));

    SaveData_DrawnObject site = SaveData_BoughtItem::GetRewardsList({{"MonsterHouse_1", true}}).at(0);
    // The site itself is a known object, only the building it is for is not. The next drop must
    // pass over this entry too and reach Crystal_1, and both stuck entries stay.
    site.m_constructibleData->m_targetPrefabName = "Nothing";
    bundle.AddLoot(site);
    bundle.AddLoot(DrawnObject::Create_SaveData(*MatchObjectDefinition::Find("Crystal_1"), {}));
    EXPECT_TRUE(bundle.TryDrop_CheckFreeCells({}).droppedObject) << "behind an unknown building's site";
    EXPECT_THAT(bundle.PeekAllPrefabIds(), ElementsAre("Nothing", site.m_prefabName));
}

TEST_F(RewardsFromElsewhereTest, BoughtBuildingsComeAsTheirSites) {
    // Of the three items only the house ends up in the bubble, as its site; the unknown one and
    // the Dreamflower don't appear there, and still the list of items is emptied.
    SaveData_PurchaseBubble bought{{{"Nothing"}, {"Dreamflower_1", true}}};
    bought.AddItem(*MatchObjectDefinition::Find("MonsterHouse_1"), true);
    bought.RewardItemsToBubble("Dialogs/FlyByItemsOffer_OrbLabel", {});
    EXPECT_TRUE(bought._items.empty());
    Run(3);
    ASSERT_THAT(Bubbles(), ElementsAre("Your purchases: Build_Site_1x1"));
    for (DrawnObject* object : DrawnObject::All())
        if (object->Get<LootOrb>()) object->Tapped();
    Run(3);
    Reopen();
    const auto& sites = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Build_Site_1x1"));
    ASSERT_EQ(sites.size(), 1u);
    // The kind of the site doesn't tell which building was bought; only the target and the time
    // kept with it do, and both must outlive the second visit.
    EXPECT_EQ(DrawnObject::Buildables(), sites) << "dragons look for work there";
    const auto* work = sites.front()->Get<Component_Constructible>();
    EXPECT_EQ(work->m_targetDefinition->PrefabName, "MonsterHouse_1");
    EXPECT_EQ(work->m_timeLeft.TimeLeft(), 30);
}

} // namespace
} // namespace game
