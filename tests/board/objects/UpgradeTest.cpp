#include "board/objects/upgrades/DirectUpgradeObject.h"
#include "data/currencies/Currencies.h"
#include "engine/ui/Canvas.h"
#include "tests/board/objects/ObjectFixture.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

class UpgradeTest : public ObjectFixture {
protected:
    UpgradeTest() {
        UIPanelManager::CreateIfNotExists();
        auto* inWorld = engine::Object::Create("UI", Open(6, 6).Owner())->Add<engine::Canvas>();
        inWorld->space = engine::CanvasSpace::World;
        inWorld->camera = CameraManager::Camera();
        temple = Put("Temple_1", 2, 2);
        price = int(temple->Strength());
        Frames(2);
    }
    void AskForUpgrade() {
        Tap(OnScreen(temple->DrawnCenter().XY()));
        Run(0.8f);
        Press("NGUI_InWorld_DirectUpgrade/Upgrade");
        Run(0.5f);
    }
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
    static void SetGems(int gems) { Currencies::SetCurrencyAmount(CurrencyID::Premium, gems, true); }

    DrawnObject* temple;
    int price;
};

TEST_F(UpgradeTest, GemsRaiseATempleAfterAWhile) {
    SetGems(price);
    AskForUpgrade();
    Picture("upgrade.png");
    EXPECT_EQ(TextOf("ModalUpgradeConfirm/Frame/Buttons/Upgrade"), std::to_string(price));
    Press("ModalUpgradeConfirm/Frame/Buttons/Upgrade");
    Run(4.5f);
    EXPECT_EQ(Gems(), price);
    EXPECT_EQ(Count("Temple_1"), 1);
    EXPECT_FALSE(IsSeen("NGUI_InWorld_DirectUpgrade"));
    Run(2);
    EXPECT_EQ(Gems(), 0);
    EXPECT_EQ(Count("Temple_1"), 0);
    ASSERT_EQ(Count("Temple_2"), 1);
    EXPECT_EQ(Board::Instance()->GetCell(2, 2)->Occupant()->Definition->PrefabName, "Temple_2");
}

TEST_F(UpgradeTest, NobodyPaysForNothing) {
    SetGems(price);
    AskForUpgrade();
    Press("ModalUpgradeConfirm/Frame/Buttons/Upgrade");
    Run(2);
    SetGems(price - 1); // spent elsewhere meanwhile
    Run(5);
    EXPECT_EQ(Gems(), price - 1);
    EXPECT_EQ(Count("Temple_1"), 1);

    SetGems(price);
    temple = Put("Temple_1", 4, 4);
    MatchObjectDefinition::Find("Temple_2")->WidthInTiles = 2; // it wouldn't fit
    temple->Get<DirectUpgradeObject>()->OnUpgradeClicked();
    Run(0.5f);
    EXPECT_EQ(PopupManager::CurrentDialog(), nullptr);
}

TEST_F(UpgradeTest, WithoutTheGemsItOffersThem) {
    SetGems(price - 1);
    AskForUpgrade();
    Press("ModalUpgradeConfirm/Frame/Buttons/Upgrade");
    Run(0.5f);
    EXPECT_NE(PopupManager::CurrentDialog(), nullptr);
    Run(6);
    EXPECT_EQ(Count("Temple_1"), 1);
    EXPECT_EQ(Gems(), price - 1);
}

} // namespace
} // namespace game
