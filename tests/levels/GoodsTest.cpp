#include "levels/Goods.h"
#include "levels/Level.h"

#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/CategoryID.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Object.h"
#include "engine/store/Files.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/Restart.h"

#include <fmt/format.h>

namespace game {
namespace {

class GoodsTest : public RestartTest {
protected:
    static const Goods& ChestAndCoins() {
        static const Goods goods{.objects = {"Chest_2"}, .currencies = {{CurrencyID::Emblems, 7}}};
        return goods;
    }
    inline static const Price k_price{CurrencyID::Premium, 5, EnumEconSpendType::BUY_ITEM};

    // On the board or in a bubble.
    static int Chests() {
        int count = 0;
        for (const DrawnObject* object : DrawnObject::All()) {
            const auto* orb = object->Get<LootOrb>();
            for (const std::string& kind : orb ? orb->Inside() : std::vector{object->GetOriginalPrefabName()})
                count += kind == "Chest_2";
        }
        return count;
    }
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
    static int Coins() { return Currencies::GetCurrencyAmount(CurrencyID::Emblems); }
};

TEST_F(GoodsTest, AreThereAfterAKillWhereverThePlayerWas) {
    const auto openCamp = [&] {
        StartUp(Globals::k_homeLevelID);
        Run(1);
    };
    const auto notes = DataFolder() / "notes";
    const struct {
        const char* levelID;
        bool isFull;
    } places[] = {
        {Globals::k_homeLevelID, false}, {Globals::k_homeLevelID, true}, {Globals::k_firstLevelID, false}};
    for (const auto& [levelID, isFull] : places) {
        PlayEarlier([&] {
            openCamp();
            engine::Files::Write(notes, fmt::format("{} {} {}", Chests() + 1, Gems() - 5, Coins() + 7));
            Game::LoadLevel(levelID);
            Run(1);
            while (isFull && !Board::Instance()->BoardTooFullFor(*MatchObjectDefinition::Find("Chest_2")))
                DrawnObject::CreateInFreeCell("Dreamflower_5", ItemSource::Untracked, {});
            EXPECT_TRUE(ChestAndCoins().GiveFor(k_price));
        });
        PlayEarlier([&] {
            openCamp();
            EXPECT_EQ(fmt::format("{} {} {}", Chests(), Gems(), Coins()), engine::Files::Read(notes))
                << levelID << (isFull ? ", full" : "");
        });
    }
}

TEST_F(GoodsTest, ThatWaitedComeInABubbleAsLargeAsOthers) {
    StartUp(Globals::k_homeLevelID);
    Run(1);
    constexpr const char* k_label = "Script/Level_OrbRewardsLable";
    const DrawnObject* other = Level::CreateLevelLootOrb({}, k_label, LootOrbSource::LevelReward);
    const DrawnObject* restored = DrawnObject::LoadFromSave_Entity(
        Level::CreateLevelLootOrbSaveData({}, k_label, LootOrbSource::LevelReward), false);
    EXPECT_FLOAT_EQ(restored->RestingScale().x, other->RestingScale().x);
}

TEST_F(GoodsTest, InABubbleDontHideTheDragonsHomeWithTheirLabel) {
    OpenCamp();
    const auto give = [&] {
        Goods{.objects = {"Chest_2"}, .bubbleLabel = "Dialogs/ShopV2_OrbLabel"}.Give([] { return true; });
        Run(2);
        return DrawnObject::ObjectsOfCategory(CategoryID::LootOrbs).back();
    };
    DrawnObject* first = give();
    const Vec2 behind = first->Position2D() + Vec2{0, 0.8f};
    first->DestroyDrawnObject_Immediate(DeathReasonID::None);
    const DrawnObject* home =
        DrawnObject::CreateAtPointAndSwoopToFreeCell("MonsterHouse_1", behind, ItemSource::Untracked);
    Run(2);
    const auto* label = give()->Root()->GetInChildren<engine::TextRenderer>();
    ASSERT_TRUE(label);
    const auto areaOf = [](const engine::Bounds& bounds) {
        return engine::Rect{bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
    };
    EXPECT_FALSE(areaOf(label->WorldBounds()).Intersects(areaOf(engine::BoundsOf(*home->Root()))));
}

TEST_F(GoodsTest, InABubbleStayInViewThoughTheirLabelHidesSomething) {
    OpenCamp();
    const Board::Cells empty = Board::Instance()->EmptyLivingCells();
    const Cell* free =
        *std::ranges::max_element(empty, {}, [](const Cell* cell) { return cell->Center().y; });
    const Vec2 before = free->Center() - Vec2{0, 1.8f};
    const Cell* seen = *std::ranges::min_element(
        empty, {}, [&](const Cell* cell) { return Distance(cell->Center(), before); });
    const MatchObjectDefinition& mushroom = *MatchObjectDefinition::Find("Mushroom_1");
    for (const Cell* cell : empty)
        if (cell != free && cell != seen)
            mushroom.CreateInMetaCell(MetaCell(cell->XIndex(), cell->YIndex(), mushroom), false,
                                      ItemSource::Untracked, false);
    CameraManager::Instance()->SetZoom(1);
    CameraManager::Instance()->CenterAt(seen->Center());
    Frames();
    Goods{.objects = {"Chest_2"}, .bubbleLabel = "Dialogs/ShopV2_OrbLabel"}.Give([] { return true; });
    Run(2);
    EXPECT_EQ(DrawnObject::ObjectsOfCategory(CategoryID::LootOrbs).back()->Position2D(), seen->Center());
}

TEST_F(GoodsTest, AreNotPaidForWhenAKillComesBeforeTheyAreGiven) {
    const auto notes = DataFolder() / "notes";
    PlayEarlier([&] {
        Start();
        engine::Files::Write(notes, std::to_string(Gems()));
        ChestAndCoins().Give([] {
            EXPECT_TRUE(k_price.TryPay());
            VGSaveLoad::SavePlayerData(); // as some listener might
            Kill();
            return true;
        });
    });
    Start();
    EXPECT_EQ(std::to_string(Gems()), engine::Files::Read(notes));
}

TEST_F(GoodsTest, ComeOnceForEachClaimAndNeverUnpaid) {
    StartUp(Globals::k_homeLevelID);
    Frames(5);
    const int chests = Chests(), coins = Coins();
    bool isClaimed = false;
    const auto claim = [&] { return !std::exchange(isClaimed, true); };
    EXPECT_TRUE(ChestAndCoins().Give(claim));
    EXPECT_FALSE(ChestAndCoins().Give(claim));
    EXPECT_FALSE(ChestAndCoins().GiveFor({CurrencyID::Premium, Gems() + 1, EnumEconSpendType::BUY_ITEM}));
    isClaimed = false;
    EXPECT_FALSE(Goods{.objects = {"Nothing"}}.Give(claim));
    EXPECT_FALSE(isClaimed);
    EXPECT_EQ(Chests(), chests + 1);
    EXPECT_EQ(Coins(), coins + 7);
}

TEST_F(GoodsTest, ThatDontFitTheWalletLieOnTheBoard) {
    StartUp(Globals::k_homeLevelID);
    Frames(5);
    Currencies::Fill(CurrencyID::Emblems);
    ChestAndCoins().Give([] { return true; });
    Frames(2);
    const auto& coins = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Magic_Coin_Overflow"));
    ASSERT_EQ(coins.size(), 1u);
    EXPECT_EQ(coins.front()->Strength(), 7);
}

TEST_F(GoodsTest, StatisticsTakeOnlyRewardsForRewards) {
    StartUp(Globals::k_homeLevelID);
    Frames(5);
    for (const auto source : {LootOrbSource::SeasonBeacon, LootOrbSource::FriendGift}) {
        Goods{.objects = {"Chest_2"}, .bubbleLabel = "Gift", .bubbleSource = source}.Give(
            [] { return true; });
        Frames(2);
        for (DrawnObject* object : DrawnObject::All()) {
            if (!object->Get<LootOrb>() || object->m_lootOrbSource != source) continue;
            EXPECT_EQ(object->CustomLootBundle().IsLevelReward, source == LootOrbSource::SeasonBeacon);
        }
    }
}

} // namespace
} // namespace game
