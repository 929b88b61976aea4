#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "game/Game.h"
#include "presentation/Localization.h"
#include "shop/ShopV2Manager.h"
#include "shop/catalogue/TimedShopManager.h"
#include "tests/Restart.h"
#include "ui/popups/IModalDialog.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

TEST_F(RestartTest, TextsOfTheShopFitInEveryLanguage) {
    StartUp("Level_Home");
    Game::TutorialOn = false;
    Run(1);
    TimedShopManager::GenerateItemsForSmartTimedShop();
    using Tab = ShopV2Manager::ShopV2_Tab_Behavior;
    for (const bool isUpright : {false, true}) {
        isUpright ? engine::Screen::SetSize(720, 1280) : engine::Screen::SetSize(1280, 720);
        for (const std::string& language : Localization::LanguageCodes()) {
            Localization::SetCurrentLanguageCode(language);
            PopupManager::CloseAll();
            Frames(2);
            for (const Tab tab : {Tab::Egg, Tab::Treasure, Tab::Gems, Tab::Build, Tab::Zazo}) {
                ShopV2Manager::OpenShopV2(tab, true);
                Frames(3);
                for (const engine::Label* label :
                     PopupManager::CurrentDialog()->Owner()->GetAllInChildren<engine::Label>()) {
                    const Vec2 room = engine::RectTransform::Of(label->Owner())->Size(),
                               text = label->GetLayout().Size();
                    if (label->Text().empty()) continue;
                    EXPECT_LE(text.x, room.x + 1)
                        << language << isUpright << int(tab) << label->Owner()->Name() << label->Text();
                    EXPECT_LE(text.y, room.y + 6)
                        << language << isUpright << int(tab) << label->Owner()->Name() << label->Text();
                }
            }
        }
    }
}

} // namespace
} // namespace game
