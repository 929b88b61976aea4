#include "shop/ShopV2Manager.h"
#include "shop/UberShop.h"
#include "shop/season/SeasonalOffersManager.h"
#include "shop/season/VGBoutiqueManager.h"
#include "tests/ServedGame.h"

using namespace game;

namespace {

struct ServedShopTest : ServedGameTest {
    void OpenShop(ShopTabType tab) {
        UberShop::OpenTab(tab, "");
        Run(1);
    }
};

TEST_F(ServedShopTest, SellsWhatTheSeasonAndTheBoutiqueBring) {
    OpenCamp();
    ASSERT_TRUE(Comes([] { return VGBoutiqueManager::IsActive(); }));
    ASSERT_TRUE(ShopV2Manager::IsEnabled());
    OpenShop(ShopTabType::Boutique);
    Picture("shop_boutique.png");
    OpenShop(ShopTabType::Chest);
    Picture("shop_season.png");
    EXPECT_TRUE(IsSeen("season_elder_tree"));
}

} // namespace
