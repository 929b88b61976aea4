#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Frame.h"
#include "features/flyby/FlyByDialogs.h"
#include "features/flyby/FlyByShopIAPOffer.h"
#include "features/flyby/FlyByShopItemsOffer.h"
#include "features/flyby/FlyByShopSetOffer.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/bundles/Modal_TimedBundle.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/land/PremiumLandPopupDefinition.h"
#include "features/shop/pass/DailyPassDialogs.h"
#include "game/Game.h"
#include "tests/Restart.h"
#include "tests/features/shop/FittingTexts.h"

namespace game {
namespace {

TEST_F(RestartTest, TextsOfTheShopFitInEveryLanguage) {
    StartUp("Level_Home");
    Game::TutorialOn = false;
    Run(1);
    TimedShopManager::GenerateItemsForSmartTimedShop();
    using Tab = ShopV2Manager::ShopV2_Tab_Behavior;
    ForEveryLanguageAndShape([&](const std::string& where) {
        PopupManager::CloseAll();
        Frames(2);
        for (const Tab tab : {Tab::Egg, Tab::Treasure, Tab::Gems, Tab::Build, Tab::Zazo}) {
            ShopV2Manager::OpenShopV2(tab, true);
            Frames(3);
            ExpectTextsFit(where + engine::EnumName(tab) + " ");
        }
    });
}

// With all that flies by, in the order in which one makes room for the next.
TEST_F(RestartTest, TextsOfOffersFitInEveryLanguage) {
    StartUp("Level_Home");
    Game::TutorialOn = false;
    Run(1);
    const auto waitMinutes = [&](int minutes) {
        for (int i = 0; i < 6 * minutes; ++i) engine::Frame::Step(10);
    };
    for (int i = 0; i < 5; ++i) DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
    DrawnObject::CreateInFreeCell("Dreamflower_5", ItemSource::Untracked, {});
    for (const char* kind : {"Dreamflower_4", "Living_Stone_4", "Mushroom_5"})
        MatchObjectDefinition::Find(kind)->SetDiscoveryState(DiscoveryItemStateID::Discovered);
    auto& settings = FlyByShopsManager::SaveData.SetAndItemsOfferExperimentData;
    settings.SetOfferCampEnabled = settings.ItemsOfferEnabled = true;
    waitMinutes(6);
    FlyByShopItemsOffer::Instance().OnVisualOffScreen();
    settings.ItemsOfferEnabled = false;
    FlyByShopsManager::SaveData.IAPOfferExperimentData = {true, "", "fbs_main"};
    waitMinutes(6);

    const BundleData& bundle = *BundleService::GetBundle("timedbundlechest_6");
    BundleService::StartBundleTimer(bundle);
    const auto& pass = *PremiumCurrencyPackDefinition::GetDefinitionById("daily_gems_30");
    const ModalDialogDefinitionPtr popups[]{
        std::make_shared<FlyBySetOfferDefinition>(FlyByShopSetOffer::InCamp()),
        std::make_shared<FlyByItemOffersDefinition>(FlyByShopItemsOffer::Instance()),
        std::make_shared<FlyByIAPOfferDefinition>(FlyByShopIAPOffer::Instance()),
        std::make_shared<ModalTimedBundleDefinition>(bundle),
        std::make_shared<PremiumLandPopupDefinition>(false, "premium_land_2", 160),
        std::make_shared<ModalDailyPassConfimationDefinition>(pass),
        ModalDialogDefinition::Create("Modal_Premium_Shop")};
    ForEveryLanguageAndShape([&](const std::string& where) {
        for (const ModalDialogDefinitionPtr& popup : popups) {
            PopupManager::CloseAll();
            Frames(2);
            PopupManager::Show(popup);
            Frames(2);
            ExpectTextsFit(where + popup->PrefabName + " ");
            if (!where.starts_with("de")) continue;
            Run(0.5f);
            Picture("offers_" + popup->PrefabName + where.substr(3, 4) + ".png");
        }
    });
}

} // namespace
} // namespace game
