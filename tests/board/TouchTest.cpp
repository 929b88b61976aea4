#include "tests/board/BoardFixture.h"

#include "board/touch/MasterObjectMover.h"
#include "board/touch/SceneObjectTaps.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/pick/Collider.h"

using namespace game;
using engine::Vec2;

// Writes down what the finger did to it.
class TouchProbe : public DrawnObject {
    COMPONENT(TouchProbe, DrawnObject)
public:
    void Select() override { story += "select "; }
    void Deselect() override { story += "deselect "; }
    void Tapped() override { story += "tap "; }
    void DoubleTapped() override { story += "double "; }
    std::string story;
};
REGISTER_COMPONENT(TouchProbe)

// A finger on a board of 10 x 10 cells, on a screen with 100 pixels to the inch.
class TouchTest : public BoardFixture {
protected:
    TouchTest() {
        engine::Screen::SetDotsPerInch(100);
        Game::ScrollLock_SavedState = false;
        engine::Object* object = engine::Object::Create("Camera");
        object->SetPosition({0, 0, -10});
        object->Add<engine::Camera>()->orthographicSize = 5;
        camera = object->Add<CameraManager>();
        board = &Load(10, 10);
        camera->SetUpForLevel();
        Frames(2);
    }

    static Vec2 ScreenPointOf(Vec2 board) {
        return CameraManager::Camera()->WorldToScreen(engine::Vec3(board));
    }
    void Press(Vec2 screenPoint, float seconds) {
        engine::InputEvents::TouchDown(1, screenPoint);
        Run(seconds);
        engine::InputEvents::TouchUp(1, screenPoint);
        Frames(2);
    }
    // From its place by so many pixels, each frame.
    void Drag(Vec2 start, Vec2 step, int frames) {
        engine::InputEvents::TouchDown(1, start);
        Frames(1);
        for (int i = 1; i <= frames; ++i) {
            engine::InputEvents::TouchMove(1, start + step * float(i));
            Frames(1);
        }
        engine::InputEvents::TouchUp(1, start + step * float(frames));
        Frames(1);
    }

    CameraManager* camera;
    Board* board;
};

TEST_F(TouchTest, TheCameraFollowsTheFingerGlidesOnAndRests) {
    const Vec2 start = camera->Position2D();
    Drag({600, 400}, {-4, 0}, 3); // 12 pixels are no drag yet
    Frames(60);
    EXPECT_EQ(camera->Position2D(), start);

    Drag({600, 400}, {-8, 0}, 12);
    const Vec2 released = camera->Position2D();
    // 72 pixels show one unit; two steps began it.
    EXPECT_NEAR(released.x - start.x, (12 - 2) * 8 / 72.f, 0.01f);
    EXPECT_EQ(camera->State(), CameraStateID::DragResidual);
    Frames(60);
    EXPECT_GT(camera->X(), released.x + 0.5f);
    EXPECT_EQ(camera->State(), CameraStateID::Idle);
}

TEST_F(TouchTest, TheCameraIsPulledBackIntoItsBounds) {
    int arrivals = 0;
    camera->SwoopTo({board->WorldBounds().max.x + 5, 3}, [&] { ++arrivals; });
    Run(5);
    EXPECT_EQ(arrivals, 1) << "who waits for a glide must hear of its end";
    const float edge = board->WorldBounds().max.x;
    camera->Owner()->SetPosition({edge + 1, 3, -10});
    Frames(1);
    EXPECT_NEAR(camera->X(), edge + 0.67f, 1e-4f);
    Frames(1);
    EXPECT_NEAR(camera->X(), edge + 0.67f - 0.2211f, 1e-4f);
}

TEST_F(TouchTest, AnUprightScreenShowsTheWholeWidth) {
    engine::Screen::SetSize(720, 1280);
    board = &Load(6, 6);
    Frames(2);
    for (const Cell* cell : board->AllCells()) {
        const float x = ScreenPointOf(cell->Center()).x;
        EXPECT_TRUE(x > 0 && x < 720) << x;
    }
}

TEST_F(TouchTest, NoDragLeadsIntoTheEmptyCornersAroundTheBoard) {
    Load(20, 20);
    Frames(2);
    camera->Owner()->SetPosition(engine::Vec3(Board::MapGridToWorld({0, 6}), -10));
    Drag({300, 300}, {60, 0}, 10);
    EXPECT_NEAR(Board::MapWorldToGrid(camera->Position2D()).x, -3, 0.01f);
}

TEST_F(TouchTest, TheWheelDoesNotPullADraggedBoardAside) {
    const Vec2 start = camera->Position2D();
    engine::InputEvents::TouchDown(1, {600, 400});
    Frames(1);
    engine::InputEvents::TouchMove(1, {580, 400});
    Frames(2);
    EXPECT_TRUE(camera->CameraBeingDragged());
    engine::InputEvents::Wheel({0, -1});
    Frames(1);
    EXPECT_EQ(camera->Position2D(), start);
    engine::InputEvents::TouchUp(1, {580, 400});
}

TEST_F(TouchTest, TheWheelZoomsToTheMouse) {
    engine::InputEvents::PointerMove({300, 200});
    Frames(1);
    const Vec2 place = camera->Camera()->ScreenToWorld({300, 200}).XY();
    engine::InputEvents::Wheel({0, 2});
    Frames(1);
    EXPECT_LT(camera->Zoom(), 5);
    EXPECT_LT(Distance(camera->Camera()->ScreenToWorld({300, 200}).XY(), place), 1e-3f);
}

TEST_F(TouchTest, WheelAndPinchZoomWithinLimits) {
    engine::InputEvents::Wheel({0, -5});
    Frames(1);
    EXPECT_FLOAT_EQ(camera->Zoom(), 8);
    engine::InputEvents::Wheel({0, -50});
    Frames(1);
    EXPECT_FLOAT_EQ(camera->Zoom(), 12);

    engine::InputEvents::TouchDown(1, {600, 360});
    engine::InputEvents::TouchDown(2, {700, 360});
    Frames(2);
    engine::InputEvents::TouchMove(1, {500, 360});
    engine::InputEvents::TouchMove(2, {800, 360});
    Frames(1);
    EXPECT_FLOAT_EQ(camera->Zoom(), 12 - 12 * 0.12f * 10 * 2.5f * 200 / 1000);
}

TEST_F(TouchTest, TapsAreTold) {
    drawn_map::AddKind('o');
    engine::Template::Define("Kind_o", {{"components", {{"TouchProbe", nlohmann::ordered_json::object()}}}});
    const struct {
        std::vector<float> presses;
        float pause;
        std::string story;
    } cases[] = {
        {{0.5f}, 0, "select tap "},
        {{0.7f}, 0, "select "},
        {{0.1f, 0.1f}, 0, "select tap double deselect "},
        {{0.1f, 0.1f}, 0.8f, "select tap double deselect "},
        {{0.1f, 0.1f}, 1.2f, "select tap deselect "},
    };
    int column = 3;
    for (const auto& [presses, pause, story] : cases) {
        auto& probe = static_cast<TouchProbe&>(Put(*MatchObjectDefinition::Find("Kind_o"), column++, 5));
        for (const float seconds : presses) {
            Press(ScreenPointOf(probe.Position2D()), seconds);
            Run(pause);
        }
        EXPECT_EQ(probe.story, story);
    }
}

// Writes down what a place on a map hears.
class PlaceProbe : public engine::Component, public ISceneObjectInputListener {
    COMPONENT(PlaceProbe, engine::Component)
public:
    void On_SceneObject_Tapped() override { story += "tap "; }
    void On_SceneObject_DoubleTapped() override { story += "double "; }
    void On_SceneObject_Released() override { story += "release "; }
    std::string story;
};
REGISTER_COMPONENT(PlaceProbe)

TEST_F(TouchTest, PlacesOnMapsHearTaps) {
    engine::Object* place = engine::Object::Create("Place");
    place->Add<engine::Collider>();
    auto* probe = place->Add<PlaceProbe>();
    const Vec2 there = ScreenPointOf({0, 0});
    Press(there, 0.7f);
    EXPECT_EQ(probe->story, "release ") << "too long for a tap";
    Run(1);
    for (int i = 0; i < 3; ++i) Press(there, 0.1f);
    EXPECT_EQ(probe->story, "release release tap release double release double ");
    Run(1);
    probe->story.clear();
    Drag(there, {3, 0}, 5);
    EXPECT_EQ(probe->story, "release ") << "it moved too far for a tap";
}
