/*
 * Lays the real texts of four cloud save dialogs into the screen, in each language and screen
 * shape, and checks that none overflows. Nothing is saved or signed in here: one made-up pair of
 * games feeds the three mismatch popups, and PopupManager shows the dialogs one after another.
 */
#include "features/cloud_save/CloudSaveMismatchPopup.h"
#include "tests/Restart.h"
#include "tests/features/shop/FittingTexts.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

TEST_F(RestartTest, TextsOfAccountsFitInEveryLanguage) {
    Start();
    using Type = CloudSaveMismatchPopupDefinition::Type;
    const auto games = std::make_shared<VGCloudSaveMismatch>(
        VGCloudSaveMismatch{{.stars = 48, .dragonPower = 742},
                            {.date = engine::DateTime(2026, 12, 21, 18, 40),
                             .stars = 131,
                             .dragonPower = 12388,
                             .appVersion = "10.24.1"},
                            {}});
    // The names end up in failure messages and picture files, so they have to differ.
    const std::pair<const char*, ModalDialogDefinitionPtr> popups[]{
        {"accounts", ModalDialogDefinition::Create("ModalCloudSettings")},
        {"found", std::make_shared<CloudSaveMismatchPopupDefinition>(Type::SAVE_FOUND, games, true)},
        {"newer", std::make_shared<CloudSaveMismatchPopupDefinition>(Type::SAVE_FOUND, games, false)},
        {"choice", std::make_shared<CloudSaveMismatchPopupDefinition>(Type::LOCAL_CHOICE, games, true)}};
    ForEveryLanguageAndShape([&](const std::string& where) {
        for (const auto& [name, popup] : popups) {
            PopupManager::CloseAll();
            // The old popup needs frames to go, or its texts would be measured too.
            Frames(2);
            PopupManager::Show(popup);
            Frames(2);
            ExpectTextsFit(where + name + " ");
            if (!where.starts_with("de")) continue;
            Run(0.5f);
            // Four characters of the shape keep the pictures of different shapes apart.
            Picture("cloud_" + std::string(name) + where.substr(3, 4) + ".png");
        }
    });
}

} // namespace
} // namespace game
