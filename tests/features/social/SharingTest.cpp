/*
 * Checks that the Twitter button asks before it opens anything, and that posting is refused
 * without share sheets.
 */
#include "engine/object/Object.h"
#include "features/social/sharing/Twitter_Button.h"
#include "features/social/sharing/iOS_PostToServices.h"
#include "tests/HeardEvents.h"
#include "tests/Restart.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

using SharingTest = RestartTest;

TEST_F(SharingTest, TheButtonAsksBeforeItLeadsOut) {
    StartUp("Level_Home");
    Run(2);
    PopupManager::CloseAll();
    engine::Object* container = engine::Object::Create("Container");
    auto* button = engine::Object::Create("Twitter")->Add<Twitter_Button>();
    button->ButtonContainerObj = container;
    Frames(2);
    // The button itself switches off the container it was given, within the first frames.
    EXPECT_FALSE(container->IsActive());
    button->Event_Pressed();
    Run(0.5f);
    EXPECT_EQ(TextOf("Header"), "Twitter");
    // Nothing has been confirmed yet, so the address must not have been opened, which the log
    // would show.
    EXPECT_EQ(LogText().find("twitter.com"), std::string::npos);
}

TEST_F(SharingTest, NothingIsPostedWhereThereAreNoShareSheets) {
    EXPECT_EQ(iOS_PostToServices::GetSocialState(iOS_PostToServices::ServiceType_Tweet), 9999u);
    EXPECT_FALSE(iOS_PostToServices::PostToSocial(iOS_PostToServices::ServiceType_Tweet, "text", "url"));
}

} // namespace
} // namespace game
