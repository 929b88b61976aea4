/*
 * Runs the interface layers that come and go over a scene: the loading screen with a popup already
 * open, tooltips and banners. The tests trigger a layer, let time pass with Run or Frames, and
 * then ask what can be seen. The waits matter, as layers come and go over time rather than at the
 * call.
 */
#include "tests/GameTest.h"

#include "engine/input/Input.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Label.h"
#include "game/Game.h"
#include "game/UILoadingScreen.h"
#include "levels/InLevel_UIEventHandler.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/PopupFactory.h"
#include "ui/tooltips/TooltipManager.h"

using namespace game;

class PanelTest : public GameTest {
protected:
    PanelTest() { UIPanelManager::CreateIfNotExists(); }
};

TEST_F(PanelTest, APlaceChangesBehindTheLoadingScreen) {
    engine::Template::Define("Old", nlohmann::ordered_json::parse(R"({ "children": [ { "name": "Old HUD",
        "components": { "HUDLayout": { "containers": { "InWorldMap": ["Old HUD"] } } } } ] })"));
    // The containers list, for each kind of place, the paths that show there. WorldMap should
    // therefore leave HUD/Map seen and HUD/Shop hidden.
    engine::Template::Define("New", nlohmann::ordered_json::parse(R"({ "children": [
        { "name": "HUD", "components": { "Canvas": {}, "HUDLayout": { "containers": {
            "InWorldMap": ["HUD/Map"], "InHomeCampLevel": ["HUD/Shop", "HUD/Coins"], "InNormalLevel": ["HUD/Coins"] } } },
          "children": [ { "name": "Map" }, { "name": "Shop" }, { "name": "Coins" } ] } ] })"));
    engine::Scene::Load("Old");
    Frames();
    PopupFactory::ShowGenericNetworkError();
    Run(0.5f);
    EXPECT_EQ(TextOf("Header"), "That didn't work");

    UIPanelManager::ShowLoadTransition("Loading/Text");
    UIPanelManager::SetLoadProgress(0.4f, "40 %");
    // Asked before any time passes, while the fade has only begun.
    EXPECT_TRUE(UILoadingScreen::IsFadingIn());
    Run(0.5f);
    Picture("loading.png");
    EXPECT_EQ(TextOf("UILoadingScreen/Container/Group/Text"), "The dragons are waking up ...");

    PopupManager::CloseAll();
    UIPanelManager::StartSceneTransition("");
    engine::Scene::Load("New");
    Frames();
    // The new HUD stays hidden after its scene has loaded, until UpdateSceneTransition is told
    // which place this is.
    EXPECT_FALSE(IsSeen("HUD"));
    EXPECT_TRUE(UIPanelManager::UpdateSceneTransition(GameStateID::WorldMap));
    Run(0.5f);
    EXPECT_FALSE(IsSeen("UILoadingScreen/Container"));
    EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
    EXPECT_TRUE(IsSeen("HUD/Map"));
    EXPECT_FALSE(IsSeen("HUD/Shop"));
}

TEST_F(PanelTest, ATooltipGoesWhenThePlayerPressesElsewhere) {
    engine::Template::Define("Tooltip_Plain", nlohmann::ordered_json::parse(R"({
        "components": { "RectTransform": { "size": [200, 80] }, "Picture": { "sprite": "ui_tooltip" }, "UGUITooltip": {} } })"));
    UGUITooltip* tooltip = TooltipManager::ShowTooltip("Tooltip_Plain", {0, 0}, {0, 50});
    Frames(2);
    // The expected 410 is 360, half of a 720 high screen, plus the 50 of the last argument.
    EXPECT_NEAR(PlaceOf("Tooltip_Plain").y, 410, 0.1f);
    Tap({640, 410});
    EXPECT_TRUE(IsSeen("Tooltip_Plain"));
    TooltipManager::ShowTooltip("Tooltip_Plain", {100, 0}, {});
    Frames(2);
    // The tooltip is 200 wide, so with its middle at 1168 its right edge lies at 1268, 12 short of
    // the screen's edge.
    EXPECT_NEAR(PlaceOf("Tooltip_Plain").x, 1280 - 112, 0.1f) << "it stays on the screen";
    Tap({100, 100});
    EXPECT_FALSE(IsSeen("Tooltip_Plain"));
    PopupFactory::ShowGenericNetworkError();
    Run(0.5f);
    EXPECT_EQ(TooltipManager::ShowTooltip("Tooltip_Plain", {0, 0}), tooltip) << "one view for each template";
    Frames();
    // Popup and tooltip are both open; one press takes the tooltip and stops there.
    PressKey(engine::Key::Escape);
    EXPECT_FALSE(IsSeen("Tooltip_Plain"));
    EXPECT_TRUE(IsSeen("Header")) << "the popup behind it stays";
}

TEST_F(PanelTest, AVictoryBannerGoesByItself) {
    engine::Template::Create("hud/VictoryBanner");
    bool hidden = false;
    PopupFactory::ShowVictoryAnimation("Dragon power!", [&] { hidden = true; });
    Run(1);
    Picture("victory.png");
    EXPECT_TRUE(IsSeen("Banner"));
    Run(2);
    EXPECT_FALSE(IsSeen("Banner"));
    EXPECT_TRUE(hidden);
}

TEST_F(PanelTest, ABannerShowsForAWhile) {
    InLevel_UIEventHandler::ShowBanner("Loading/Text");
    Run(1);
    Picture("banner.png");
    EXPECT_EQ(TextOf("Headline"), "The dragons are waking up ...");
    Run(1);
    InLevel_UIEventHandler::ShowBanner("Loading/Text");
    // This is 3.5 seconds after the first banner but 1.5 after the second. A timer left over from
    // the first would have to show itself here; the next wait ends 4.5 seconds after the second.
    Run(1.5f);
    EXPECT_TRUE(IsSeen("Headline")) << "the second one has its own time";
    Run(3);
    EXPECT_FALSE(IsSeen("Headline"));
}
