// Nothing that lies in a chest or a bubble is ever lost, or comes twice.

#include "board/behaviours/LootBundle.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "data/currencies/Currencies.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "tests/board/objects/ObjectFixture.h"
#include "ui/tooltips/LootInfo.h"

namespace game {
namespace {

class ChestTest : public ObjectFixture {
protected:
    static constexpr const char* k_loot = "Dreamflower_1";

    // With three flowers inside, one of them as it once stood on the board, and room for one of them.
    DrawnObject& ChestOnACrowdedBoard(const std::string& kind) {
        Open(6, 2);
        for (int x = 0; x < 6; ++x) m_crowd.push_back(Put("Mushroom_1", x, 1));
        m_crowd.push_back(Put("Mushroom_1", 0, 0));
        m_crowd.push_back(Put("Mushroom_1", 1, 0));
        DrawnObject& chest = *Put(kind, 2, 0);
        LootBundle& inside = chest.CustomLootBundle();
        inside.AddLoot(k_loot, ItemSource::Untracked);
        inside.AddLoot(k_loot, ItemSource::Untracked);
        inside.AddLoot(
            DrawnObject::Create_SaveData(*MatchObjectDefinition::Find(k_loot), ItemSource::Untracked));
        Frames(2);
        return chest;
    }
    void MakeRoom() {
        for (DrawnObject* rock : m_crowd) rock->DestroyDrawnObject(DeathReasonID::CheatUsed);
    }

    static int LootIn(const SaveData_DrawnObject& saved) {
        int count = saved.m_prefabName == k_loot;
        if (saved.m_customLootData) {
            for (const std::string& name : saved.m_customLootData->m_lootPrefabNames) count += name == k_loot;
            for (const SaveData_DrawnObject& inside : saved.m_customLootData->m_instanceLoot)
                count += LootIn(inside);
        }
        return count;
    }
    // What a player has who is killed now and starts again.
    static int LootInSave() {
        int count = 0;
        for (const SaveData_DrawnObject& saved : DrawnObject::GetSaveDataForAllDrawnObjects())
            count += LootIn(saved);
        return count;
    }

private:
    std::vector<DrawnObject*> m_crowd;
};

TEST_F(ChestTest, GivesWhatFindsRoomAndKeepsTheRest) {
    DrawnObject& chest = ChestOnACrowdedBoard("Chest_1");
    const engine::Ref<DrawnObject> ref(&chest);
    for (int tap = 0; tap < 2; ++tap) {
        chest.ConfirmedTap();
        Frames();
        EXPECT_EQ(Count(k_loot), 1);
        EXPECT_EQ(chest.m_tapsLeft, 1) << "the tap was given back";
        EXPECT_EQ(LootInSave(), 3);
    }
    MakeRoom();
    chest.ConfirmedTap();
    for (int frame = 0; frame < 60; ++frame) {
        EXPECT_EQ(LootInSave(), 3) << frame;
        Frames();
    }
    EXPECT_EQ(Count(k_loot), 3);
    EXPECT_FALSE(ref);
}

TEST_F(ChestTest, ThatOnlyOthersFillGivesAllAtOnce) {
    DrawnObject& chest = ChestOnACrowdedBoard("Chest_Baby_Dragons");
    const engine::Ref<DrawnObject> ref(&chest);
    chest.ConfirmedTap();
    chest.ConfirmedTap();
    EXPECT_EQ(LootInSave(), 3);
    Run(2);
    EXPECT_FALSE(ref);
    EXPECT_EQ(Count(k_loot), 1);
    ASSERT_EQ(Count("Loot_Orb_1_Root"), 1);
    MakeRoom();
    DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Loot_Orb_1_Root")).front()->ConfirmedTap();
    Run(2);
    EXPECT_EQ(Count(k_loot), 3);
    EXPECT_EQ(Count("Loot_Orb_1_Root"), 0);
}

TEST_F(ChestTest, WhatTheGameDoesNotKnowLocksNothingUp) {
    Open(6, 6);
    DrawnObject& chest = *Put("Chest_Baby_Dragons", 2, 2);
    const auto saved = [](const char* kind) {
        return DrawnObject::Create_SaveData(*MatchObjectDefinition::Find(kind), ItemSource::Untracked);
    };
    SaveData_DrawnObject site = saved("Build_Site_1x1");
    site.m_constructibleData = SaveData_Constructible{"From_A_Later_Version"};
    chest.CustomLootBundle().PrefabLoot = {"", "From_A_Later_Version", k_loot};
    chest.CustomLootBundle().InstanceLoot = {site, saved(k_loot)};
    chest.ConfirmedTap();
    Run(2);
    EXPECT_EQ(Count(k_loot), 2);
    const auto& orbs = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Loot_Orb_1_Root"));
    ASSERT_EQ(orbs.size(), 1u);
    EXPECT_EQ(orbs.front()->CustomLootBundle().Count(), 3) << "it waits for that version";
}

// Some kinds are kept as whole objects, also when an older save has only their name.
TEST_F(ChestTest, IsFilledFromATableOfLoot) {
    Open(3, 3);
    LootBundle inside;
    LootTable& table = *LootTable::GetLoot_CreateIfNecessary(k_loot); // it always gives that
    EXPECT_EQ(inside.AddLoot(table, 3, ItemSource::Untracked), std::vector<std::string>(3, k_loot));
    EXPECT_EQ(inside.PrefabLoot.size(), 3u);
}

TEST_F(ChestTest, ASavedChestKeepsAllThatIsInIt) {
    Open(6, 6);
    MatchObjectDefinition::Find(k_loot)->DisallowAsPrefabLoot = true;
    const SaveData_DrawnObject whole =
        DrawnObject::Create_SaveData(*MatchObjectDefinition::Find("Grass_1"), ItemSource::Untracked);
    EXPECT_EQ(LootBundle(SaveData_LootBundle{{k_loot, "Mushroom_1"}, {whole}}).Count(), 3);
}

TEST_F(ChestTest, ABubbleOfTheMapHoldsSomething) {
    Open(6, 6);
    DrawnObject* orb = Put("Loot_Orb_1_Root", 3, 3);
    Frames(2);
    const std::vector<std::string> inside = orb->CustomLootBundle().PeekAllPrefabIds();
    ASSERT_EQ(inside.size(), 1u);
    orb->ConfirmedTap();
    Run(1);
    EXPECT_EQ(Count(inside.front()), 1);
}

TEST_F(ChestTest, WhatMergesAwayGivesNothingToATap) {
    Open(6, 6);
    DrawnObject* stars[] = {Put("Fallen_Star_1", 0, 0), Put("Fallen_Star_1", 1, 0),
                            Put("Fallen_Star_1", 5, 5)};
    Frames(2);
    Hover(*stars[2], 2, 0);
    stars[0]->Tapped(); // with another finger
    TouchUp();
    Frames(3);
    ASSERT_EQ(stars[1]->State(), MatchStateID::Matching);
    stars[1]->Tapped();
    Run(2);
    EXPECT_EQ(Count("Fallen_Star_2"), 1);
    EXPECT_EQ(DrawnObject::All().size(), 1u);
}

TEST_F(ChestTest, IsGoneOnceOpenedAlsoWhenAZomblinHeldIt) {
    Open(6, 6);
    const engine::Ref<DrawnObject> chest(Put("Chest_1", 3, 3));
    Frames(2);
    ASSERT_TRUE(chest->TryClaimForEnemyAction());
    chest->Tapped();
    Run(1);
    EXPECT_FALSE(chest);
}

TEST_F(ChestTest, OddsOfSeveralDraws) {
    const auto odds = LootInfo::OfDraws({{"Grass_1", 1}, {"Nothing", 0}, {k_loot, 3}}, 2, 4);
    ASSERT_EQ(odds.size(), 2u);
    EXPECT_EQ(odds[0].Reward->PrefabName, k_loot);
    EXPECT_FLOAT_EQ(odds[0].Probability, 0.97265625f);
    EXPECT_FLOAT_EQ(odds[1].Probability, 0.56640625f);
}

} // namespace
} // namespace game
