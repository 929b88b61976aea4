#include "tests/GameTest.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/json/Json.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Picture.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"
#include "ui/lists/UI_HorisontalList.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/LongPressButton.h"
#include "ui/widgets/VGDoober.h"

using namespace game;
using engine::Object;

class SmallViewsTest : public GameTest {
protected:
    SmallViewsTest() { UIPanelManager::CreateIfNotExists(); }
    static Object* Make(const char* name, const char* description) {
        return engine::Template::CreateFrom(nlohmann::ordered_json::parse(description), name,
                                            UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal));
    }
};

TEST_F(SmallViewsTest, PopupsWithoutALayoutOpenAndClose) {
    for (const char* name : {"ModalGotChaliceWithVideo", "ModalDialogOfflineBlocker", "Modal_HowToPlayInfo",
                             "ModalMoodPoint", "ModalDialog_HypePopup", "ModalDialog_RateApp"}) {
        int confirmed = 0;
        PopupManager::Show(ModalDialogDefinition::Create(name)->SetCallbacks([&] { ++confirmed; }, {}));
        Run(0.5f);
        Picture(std::string(name) + ".png");
        EXPECT_EQ(TextOf("Header").find('/'), std::string::npos)
            << "a term without a text: " << TextOf("Header");
        const bool asks = IsSeen("BT_Later");
        Press(asks ? "BT_Later" : "BT_OkayPressed");
        EXPECT_EQ(confirmed, !asks);
        Run(0.5f);
        EXPECT_FALSE(IsSeen(name));
    }
}

TEST_F(SmallViewsTest, MarksTheStepsThatAreDone) {
    engine::Template::Define("Step", engine::ParseJson(R"({"components": {"Component_ProgressMeterState":
        {"ActiveMarker": "Mark"}, "Component_SpellButtonData": {}}, "children": [{"name": "Mark"}]})"));
    Object* row = Make("Row", R"({"components": {"UI_HorisontalList": {"Element": "Step"}}})");
    row->Get<UI_HorisontalList>()->SetData({true, true, false, false});
    std::string shown;
    for (const auto& step : row->Children()) shown += step->Find("Mark")->IsActive() ? "x" : "-";
    EXPECT_EQ(shown, "xx--");
}

TEST_F(SmallViewsTest, ButtonsThatAPopupMakesSpeakThePlayersLanguage) {
    Localization::SetCurrentLanguageCode("de");
    PopupManager::Show(ModalDialogDefinition::Create("ModalDialog_RateApp"));
    Run(0.5f);
    EXPECT_EQ(TextOf("BT_Yes"), "Ja");
    EXPECT_EQ(TextOf("BT_Later"), "Später");
}

TEST_F(SmallViewsTest, ALongPressActsUntilItEndsAndTheNextCancels) {
    Object* button = Make(
        "Hold",
        R"({ "components": { "RectTransform": { "size": [100, 100] }, "Picture": {}, "LongPressButton": {} } })");
    int acted = 0, cancelled = 0;
    button->Get<LongPressButton>()->SetButtonHandlers([&] { ++acted; }, [&] { ++cancelled; });
    Frames();
    TouchDown(PlaceOf("Hold"));
    Run(1.1f);
    TouchUp();
    EXPECT_NEAR(acted, 6, 1);
    EXPECT_EQ(cancelled, 0);
    Press("Hold");
    EXPECT_EQ(cancelled, 1);
}

TEST_F(SmallViewsTest, ARewardFliesToItsPlace) {
    Object* view = Make(
        "Doober",
        R"({ "components": { "RectTransform": {}, "VGDoober": { "Container": "Container", "Target": "Target" } },
        "children": [ { "name": "Container" }, { "name": "Target", "position": [300, 200] } ] })");
    auto* doober = view->Get<VGDoober>();
    bool arrived = false;
    doober->Fly(0.5f, [&] { arrived = true; }).Forget();
    Run(0.4f);
    EXPECT_FALSE(arrived);
    Run(0.3f);
    EXPECT_TRUE(arrived);
    EXPECT_NEAR(view->Find("Container")->LocalPosition().x, 300, 1);
    doober->Reset();
    EXPECT_EQ(view->Find("Container")->LocalPosition(), engine::Vec3());
}

TEST_F(SmallViewsTest, PointsOfTheInterfaceHaveTheirPlaceInTheWorld) {
    Object* camera = Object::Create("Camera");
    camera->SetTag("MainCamera");
    camera->SetLocalPosition({10, 20, -10});
    camera->Add<engine::Camera>()->orthographicSize = 3.6f; // 100 pixels for a unit
    Object* coin = Make("Coin", R"({ "position": [100, -50], "components": { "RectTransform": {} } })");
    Frames();
    const engine::Vec3 place = GuiManager::GetWorldPositionOfGUI(coin);
    EXPECT_NEAR(place.x, 11, 0.01f);
    EXPECT_NEAR(place.y, 19.5f, 0.01f);
    const engine::Rect offScreen = GuiManager::GetWorldSpaceRectOfScreenByRatio(-0.1f, 0.75f, -0.3f, 0.45f);
    EXPECT_NEAR(offScreen.Right(), 10 - 6.4f - 1.28f, 0.01f);
    EXPECT_NEAR(offScreen.y, 20 - 0.36f, 0.01f);
    engine::Screen::SetSize(1920, 1080);
    EXPECT_NEAR(GuiManager::GuiPixelsToScreenPixels(100), 150, 0.01f);
}

TEST(UITextHelper, ColourCodesBecomeTags) {
    const std::pair<std::string, std::string> cases[]{
        {"plain [sic] text", "plain [sic] text"},
        {"[FFF858]Coins[-] here", "<color=#FFF858>Coins</color> here"},
        {"[ff0000]a[00ff00]b[-]c[-]d",
         "<color=#ff0000>a</color><color=#00ff00>b</color><color=#ff0000>c</color>d"},
        {"[-]stray", "[-]stray"},
        {"[ff0000]open", "<color=#ff0000>open</color>"}};
    for (const auto& [codes, tags] : cases)
        EXPECT_EQ(UITextHelper::ConvertColorCodesFromNguiToUgui(codes), tags);
}
