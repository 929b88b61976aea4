#include "board/objects/kinds/MatchObjectDefinition.h"
#include "features/social/dens/Leaderboard.h"
#include "features/social/dens/chest/DenChestRewardSystem.h"
#include "features/social/dens/chest/DenChestState.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/features/KnownAnswers.h"
#include "tests/features/shop/CampShopping.h"

namespace game {
namespace {

TEST(DenChestTest, EachLevelCostsPointsOfItsOwn) {
    SaveData_DenChest& saved = DenChestState::Saved;
    saved.m_thresholds = {100, 200, 300};
    const struct {
        int points, level, shown, needed; // until the player has the first hundred himself, his own are shown
    } cases[] = {
        {99, 0, 99, 100}, {100, 1, 0, 200}, {250, 1, 150, 200}, {300, 2, 0, 300}, {9000, 3, 300, 300}};
    for (const auto& [points, level, shown, needed] : cases) {
        saved.m_pointsTold = points;
        EXPECT_EQ(VGDenUtils::GetCurrentDenChestLevel(), level) << points;
        const VGDenUtils::DenChestProgress progress = VGDenUtils::GetDenChestProgress();
        EXPECT_EQ(progress.points, shown) << points;
        EXPECT_EQ(progress.needed, needed) << points;
    }
    saved.m_thresholds.clear();
    EXPECT_EQ(VGDenUtils::GetCurrentDenChestLevel(), 0);
}

class DenChestInCamp : public CampShopping {};

TEST_F(DenChestInCamp, OpensWhateverNumbersTheServerNames) {
    KnowAnswers(DataFolder(), {"hc_dens"}, [](engine::Json& served) {
        engine::Json &setup = served["den_chest_setup_data"], &third = setup["denChestContents"][2];
        third["RewardAmount"] = third["RandomChainItemCount"] = third["RandomPremiumEggCount"] =
            setup["premiumEggWeightMap"]["0"] = 2'000'000'000;
    });
    OpenCamp();
    DrawnObject* chest = DrawnObject::CreateInFreeCell("DenChest_3", ItemSource::Untracked, {});
    EXPECT_TRUE(DenChestRewardSystem::Open(*chest, 3, false));
    EXPECT_EQ(ThingsInBubbles(LootOrbSource::Unknown), std::vector<std::size_t>{300});
}

TEST_F(DenChestInCamp, ComesHomeAndOpensWhenTheDensAreSwitchedOff) {
    PlayEarlier([&] {
        KnowAnswers(DataFolder(), {"hc_dens"});
        OpenCamp();
        EXPECT_EQ(CountAll("DenChest_3"), 0);
        VGDenUtils::StoreClaimableDenChestLevel(3);
        VGSaveLoad::SavePlayerData();
    });
    KnowAnswers(DataFolder(), {});
    OpenCamp();
    EXPECT_FALSE(VGDenUtils::DoesUserHaveClaimableDenChest());
    const auto chests = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("DenChest_3"));
    ASSERT_EQ(chests.size(), 1u);
    DrawnObject* chest = chests.front();
    EXPECT_TRUE(DenChestRewardSystem::GetChestContents(3, true)) << "the window shows both";
    EXPECT_TRUE(DenChestRewardSystem::Open(*chest, 3, false));
    EXPECT_EQ(ThingsInBubbles(LootOrbSource::Unknown).size(), 1u);
}

TEST(LeaderboardTest, ItsTypeSaysWhoIsFirst) {
    using enum Leaderboard::Type;
    for (const auto& [type, first] :
         {std::pair(Desc_Best, "most"), {Asc_Best, "least"}, {Undefined, "ranked"}}) {
        Leaderboard leaderboard("", {}, type);
        leaderboard.UpdateRecord({.OwnerId = "least", .Rank = 3, .Score = 1});
        leaderboard.UpdateRecord({.OwnerId = "ranked", .Rank = 1, .Score = 2});
        leaderboard.UpdateRecord({.OwnerId = "most", .Rank = 2, .Score = 3});
        EXPECT_EQ(leaderboard.GetSortedRecords()[0].OwnerId, first);
    }
}

} // namespace
} // namespace game
