/*
 * Checks the gem shop without a camp: the way from missing gems to a finished purchase, and what
 * the player sees when the store gives no answer. The constructor sets up the panels, a save
 * database in the test's folder and the object definitions, which must exist before a shop opens.
 */
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "features/shop/ShopV2ExperimentData.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/gems/PremiumShop.h"
#include "save/engine/VGSyncManager.h"
#include "tests/data/WalletFixture.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

struct GemShopTest : WalletFixture {
    GemShopTest() {
        UIPanelManager::CreateIfNotExists();
        VGSyncManager::CreateDbOnlyInstance(SqliteDatabaseInfo::FromPath(DataFolder() / "saves.db"));
        MatchObjectDefinition::LoadAllMatchObjectDefinitions(); // packs hold things, too
    }
};

TEST_F(GemShopTest, MissingGemsAreBoughtOnTheWay) {
    Billing::Initialize();
    Frames(2);
    Set(CurrencyID::Premium, 5, 100);
    Currencies::ShowNotEnoughPremiumCurrency();
    Run(0.5f);
    Press("BT_ConfirmButtonPressed");
    Run(0.5f);
    Picture("gem_shop.png");
    Press("gems_6");
    Run(0.5f);
    EXPECT_EQ(TextOf("Header"), "Thank you!");
    // The 5 gems from the start are kept and the pack adds 1000.
    EXPECT_EQ(Amount(CurrencyID::Premium), 1005);
}

TEST_F(GemShopTest, AStoreThatDoesntAnswerIsClosed) {
    // Both shops must report this. Unlike the test above, this one never calls Billing::Initialize
    // itself.
    for (const bool isNewerShop : {false, true}) {
        ShopV2ExperimentData settings;
        settings.Active = isNewerShop;
        k_shopExperiment.Set(settings);
        OpenPremiumShop();
        Run(0.5f);
        EXPECT_EQ(TextOf("Header"), "That didn't work");
        PopupManager::CloseAll();
        Run(0.5f);
    }
}

} // namespace
} // namespace game
