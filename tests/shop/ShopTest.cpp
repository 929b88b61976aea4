#include "data/currencies/Currencies.h"
#include "engine/store/Files.h"
#include "game/Game.h"
#include "shop/ShopSaveManager.h"
#include "shop/ShopV2ExperimentData.h"
#include "shop/ShopV2Manager.h"
#include "shop/UberShop.h"
#include "shop/catalogue/TimedShopManager.h"
#include "tests/shop/CampShopping.h"

#include <fmt/format.h>

namespace game {
namespace {

struct ShopTest : CampShopping {
    void OpenCamp() {
        CampShopping::OpenCamp();
        Game::TutorialOn = false;
        ShopV2ExperimentData settings;
        settings.Active = true;
        settings.VariantName = "main";
        k_shopExperiment.Set(settings);
    }
    void OpenShop(ShopTabType tab) {
        UberShop::OpenTab(tab, "");
        Run(1);
    }
    static std::string Possessions() {
        return fmt::format("{} coins, {} eggs", Currencies::GetCurrencyAmount(CurrencyID::Emblems),
                           CountAll("Dragon_Crimson_0"));
    }
};

TEST_F(ShopTest, WhatIsBoughtIsPaidAndGivenOnceWhereverTheProgramWasKilled) {
    const auto noteFile = DataFolder() / "notes";
    PlayEarlier([&] {
        OpenCamp();
        const std::string before = Possessions();
        OpenShop(ShopTabType::Egg);
        Press("egg_crimson");
        Run(1);
        Press("Close");
        Run(1);
        engine::Files::Write(noteFile, before + "\n" + Possessions());
    });
    const auto notes = engine::Files::ReadLines(noteFile);
    ASSERT_EQ(notes, (std::vector<std::string>{"95 coins, 10 eggs", "35 coins, 11 eggs"}));

    for (const int frames : {0, 1, 30, 61, 62, 90}) {
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            OpenShop(ShopTabType::Egg);
            Press("egg_crimson");
            Frames(std::min(frames, 60));
            if (frames > 60) Press("Close");
            Frames(std::max(0, frames - 60));
        });
        for (int start = 0; start < 2; ++start)
            PlayEarlier([&] {
                OpenCamp();
                EXPECT_EQ(Possessions(), notes[1]) << "killed after " << frames << " frames, start " << start;
            });
    }
}

// Gems are asked for; the gift comes when the rest is sold.
TEST_F(ShopTest, ZazosThingsAreBoughtByTaps) {
    OpenCamp();
    Currencies::Credit(CurrencyID::Premium, 500);
    TimedShopManager::GenerateItemsForSmartTimedShop();
    OpenShop(ShopTabType::Zazo);
    Picture("shop_zazo.png");
    std::size_t bought = 0;
    for (const SaveData_TimedShopEntry& slot : std::vector(ShopSaveManager::SmartTimedShopEntries())) {
        const bool isGift = slot.m_timedShopId.starts_with("zazo_mystery");
        if (isGift) { // it is looked at first
            Press(slot.m_timedShopId);
            Run(0.5f);
        }
        for (int i = 0; i < slot.m_saleLimit; ++i) {
            Press(slot.m_timedShopId);
            Run(0.5f);
            if (!isGift) Press("Confirm");
            Run(1);
            EXPECT_EQ(ShopV2Manager::Basket("Level_Home").size(), ++bought);
        }
    }
    Picture("shop_basket.png");
    EXPECT_TRUE(TimedShopManager::HasPurchasedAll());
    Press("Close");
    Run(1);
    EXPECT_TRUE(ShopV2Manager::Basket("Level_Home").empty());
}

} // namespace
} // namespace game
