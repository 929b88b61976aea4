#include "board/behaviours/LootOrb.h"
#include "engine/draw/SpriteRenderer.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "sound/SoundIds.h"
#include "tests/board/objects/ObjectFixture.h"

#include <limits>

namespace game {
namespace {

class DrawnObjects : public ObjectFixture {};

TEST_F(DrawnObjects, SwoopLandAndSleep) {
    Load(6, 6);
    DrawnObject* flower = Put("Dreamflower_1", 2, 2);
    EXPECT_EQ(Put("Dreamflower_1", 2, 2), nullptr); // taken
    Frames(3);
    EXPECT_TRUE(DrawnObject::GuidExists(flower->GUID()));
    EXPECT_FALSE(flower->IsEnabled()); // at rest it costs nothing

    const engine::Vec2 start = flower->Position2D();
    const MetaCell goal(5, 2, 1, 1);
    flower->OccupyMetaCell(goal);
    flower->TrySwitchToSwooping();
    Frames(1);
    EXPECT_NEAR(Distance(flower->Position2D(), start), Distance(goal.Center(), start) / 8, 1e-4f);
    Run(2);
    EXPECT_EQ(flower->Position2D(), goal.Center());
    EXPECT_EQ(flower->State(), MatchStateID::Idle);
    EXPECT_FALSE(flower->IsEnabled());
}

TEST_F(DrawnObjects, OneWhoseTimeIsUpLeavesOneDropInItsPlace) {
    Load(6, 6);
    MatchObjectDefinition& flower = *MatchObjectDefinition::Find("Dreamflower_1");
    flower.LifetimeRange = RangeF(1, 1);
    flower.SetDeathLoot("Green_Tree_1");
    DrawnObject* dying = Put("Dreamflower_1", 2, 2);
    const engine::Ref<DrawnObject> ref = dying;
    Run(0.9f);
    EXPECT_EQ(dying->State(), MatchStateID::Idle);
    Run(1);
    EXPECT_FALSE(ref);
    EXPECT_EQ(Count("Dreamflower_1"), 0);
    EXPECT_EQ(Count("Green_Tree_1"), 1);
}

TEST_F(DrawnObjects, AnOrbShowsWhatItHoldsAndWhatThatIsWorth) {
    Load(4, 4);
    DrawnObject* orb =
        LootOrb::Create(std::vector<std::string>{"Dreamflower_1", "Green_Tree_4"}, ItemSource::Untracked);
    const auto shown = [&] { return orb->Get<LootOrb>()->treasureRenderer->sprite->name; };
    const auto look = [&] { return orb->Get<engine::SpriteRenderer>()->sprite->name; };
    Run(1);
    EXPECT_EQ(shown(), "flower_1");
    EXPECT_EQ(look(), "loot_orb_1");
    for (int i = 0; i < 130 && shown() == "flower_1"; ++i) Run(0.1f); // some time within 12 seconds
    EXPECT_EQ(shown(), "tree_4");
    EXPECT_EQ(look(), "loot_orb_2");
    EXPECT_EQ(orb->OnTapAudioOverride, SoundClipId::SFX_PopHighLevelLootOrb);
}

TEST_F(DrawnObjects, AFullBoardGivesAnOrb) {
    Load(3, 2);
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 2; ++y) Put("Dreamflower_1", x, y);
    DrawnObject* orb = DrawnObject::CreateInFreeCell("Green_Tree_1", ItemSource::Untracked,
                                                     {.searchCenter = engine::Vec2{}});
    ASSERT_TRUE(orb && orb->Owner()->Get<LootOrb>());
    EXPECT_EQ(orb->Owner()->Get<LootOrb>()->Inside(), std::vector<std::string>{"Green_Tree_1"});
    EXPECT_EQ(DrawnObject::CreateInFreeCell("Green_Tree_1", ItemSource::Untracked,
                                            {.allowLootOrb = false, .searchCenter = engine::Vec2{}}),
              nullptr);
}

TEST_F(DrawnObjects, ALevelsEggIsOneOfItsRewards) {
    Load(3, 3);
    auto* egg = Game::CurrentLevel()->Data->FreeRewardEgg = MatchObjectDefinition::Find("Dragon_Leaf_0");
    EXPECT_EQ(DrawnObject::GetDefinition("LEVEL_EGG"), egg);
}

TEST_F(DrawnObjects, ALargerReplacementIsRefusedAndNothingIsLost) {
    Load(6, 6);
    DrawnObject* flower = Put("Dreamflower_1", 2, 2);
    DrawnObject* statue = Put("Statue_2x2", 3, 3);
    Frames(2);
    EXPECT_EQ(flower->DestroyAndReplaceWith(*statue->Definition, false, ItemSource::Untracked, false),
              nullptr);
    EXPECT_TRUE(flower->IsAlive());

    DrawnObject* tree = statue->DestroyAndReplaceWith(*MatchObjectDefinition::Find("Green_Tree_1"), false,
                                                      ItemSource::Untracked, true);
    Frames(1);
    EXPECT_EQ(tree->m_metaCell.Area(), 1);
    EXPECT_EQ(Count("Statue_2x2"), 0);
}

TEST_F(DrawnObjects, AReplacementTakesNobodysPlaceAndNeedsALivingObject) {
    Load(6, 6);
    MatchObjectDefinition& tree = *MatchObjectDefinition::Find("Green_Tree_1");
    DrawnObject *resting = Put("Dreamflower_1", 2, 2), *held = Put("Dreamflower_1", 4, 4);
    Frames(2);
    held->OccupyMetaCell(resting->m_metaCell, true); // as over partners of a merge
    DrawnObject* grown = held->DestroyAndReplaceWith(tree, false, ItemSource::Untracked, false);
    Run(2);
    ExpectAtRestOnItsCell(*resting);
    ExpectAtRestOnItsCell(*grown);

    resting->TrySetToSetToDying(DeathReasonID::Sold);
    EXPECT_EQ(resting->DestroyAndReplaceWith(tree, false, ItemSource::Untracked, false), nullptr);
}

TEST_F(DrawnObjects, DamagedNumbersInASaveStopNoGame) {
    Load(6, 6);
    constexpr auto k_least = std::numeric_limits<int>::min(), k_most = std::numeric_limits<int>::max();
    for (const int damaged : {k_least, -1, k_most}) {
        SaveData_DrawnObject saved = DrawnObject::Create_SaveData(
            *MatchObjectDefinition::Find("Life_Orb_1_Root"), ItemSource::Untracked);
        saved.m_guid = std::uint64_t(damaged);
        saved.m_tapsLeft = saved.m_startingTaps = saved.m_lootLeftToDrop = damaged;
        DrawnObject* orb = DrawnObject::LoadFromSave_Entity(saved, false);
        orb->SwoopToFreeMetaCell();
        Run(1);
        orb->TriggerTapBehavior();
        const DrawnObject* next = Put("Dreamflower_1", 5, 5);
        Frames(2);
        EXPECT_EQ(Count("Life_Particle_1_Root"), 3) << damaged;
        EXPECT_LT(next->GUID(), std::uint64_t(k_most) * 2) << damaged;
        for (DrawnObject* object : DrawnObject::All()) object->DestroyDrawnObject(DeathReasonID::CheatUsed);
        Frames(2);
    }
}

TEST_F(DrawnObjects, DragonPowerIsCountedOnceAndGivenBack) {
    Load(6, 6);
    DrawnObject* dragon = Put("Dragon_Crimson_1", 2, 2);
    const int power = dragon->Definition->DragonPower;
    Frames(2);
    EXPECT_EQ(DrawnObject::TotalDragonPower(), power);
    dragon->DestroyDrawnObject(DeathReasonID::Sold);
    EXPECT_EQ(DrawnObject::TotalDragonPower(), 0);
    Put("Dragon_Crimson_1", 2, 2)->DestroyDrawnObject(DeathReasonID::Sold); // before it was counted
    EXPECT_EQ(DrawnObject::TotalDragonPower(), 0);
}

} // namespace
} // namespace game
