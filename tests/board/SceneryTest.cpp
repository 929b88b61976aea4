#include "tests/board/BoardFixture.h"

#include "board/touch/Component_DragMomentum.h"
#include "board/touch/SceneObjectTouchScale.h"
#include "board/view/Accelerometer.h"
#include "board/view/AccelerometerParallaxLayer.h"
#include "board/view/ParallaxLayer.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"

using namespace game;
using engine::Object;

class SceneryTest : public BoardFixture {
protected:
    SceneryTest() : camera(Object::Create("Camera")) {
        camera->SetTag("MainCamera");
        camera->Add<engine::Camera>();
    }
    Object* camera;
};

TEST_F(SceneryTest, LayersFollowTheCameraAndWrapAround) {
    Object* layerObject = Object::Create("Layer");
    std::vector<Object*> trees;
    for (const float x : {0.f, 10.f, 20.f}) {
        trees.push_back(Object::Create("Tree", layerObject));
        trees.back()->SetLocalPosition({x, 0, 0});
    }
    auto* layer = layerObject->Add<ParallaxLayer>();
    layer->m_cameraOriginPoint = Object::Create("Origin");
    layer->m_movementFactor = 0.5f;
    layer->m_wrapX = true;
    camera->SetPosition({10, 0, -10});
    Frames(1);
    EXPECT_EQ(layerObject->Position().x, 5);
    // 32 wide around the camera at 100: from 84. The first tree stands at 50 and jumps two widths.
    camera->SetPosition({100, 0, -10});
    Frames(1);
    EXPECT_EQ(trees[0]->Position().x, 50 + 32 * 2);
}

TEST_F(SceneryTest, TiltCountsFromTheAttitudeInWhichTheCameraCameToRest) {
    engine::InputEvents::SetAcceleration(engine::Vec3{0.5f, 0, 0});
    Frames(1);
    Object::Create("Accelerometer")->Add<Accelerometer>();
    Object* scenery = Object::Create("Scenery");
    scenery->Add<AccelerometerParallaxLayer>()->m_acclerometerSensitivity = 2;
    Run(1);
    EXPECT_EQ(scenery->Position().x, 0);
    engine::InputEvents::SetAcceleration(engine::Vec3{0.75f, 0, 0});
    Frames(12);
    EXPECT_FLOAT_EQ(scenery->Position().x, 0.5f);
    for (int i = 0; i < 10; ++i) { // while the camera moves, the scenery eases back
        camera->SetPosition({float(i) + 1, 0, -10});
        Frames(1);
    }
    EXPECT_NEAR(scenery->Position().x, 0.5f * std::pow(0.7f, 10), 0.001f);
}

TEST_F(SceneryTest, AThrownObjectSlidesAndStopsAtTheBoardsOuterLimit) {
    MatchObjectDefinition& kind = drawn_map::AddKind('o');
    kind.RequiresCellPlacement = false;
    const Board& board = Load(6, 6);
    DrawnObject& object = Put(kind, 2, 2);
    Frames(1);
    auto* momentum = object.Get<Component_DragMomentum>();
    const auto throwIt = [&](float speed) {
        for (const float share : {1.f, 1.f, 2.f}) momentum->OnDrag(speed * share, 0);
        momentum->DragReleased();
    };
    const float start = object.X();
    throwIt(0.3f);
    Frames(1);
    EXPECT_NEAR(object.X() - start, 0.36f, 1e-4f);
    Run(2);
    EXPECT_FALSE(momentum->MomentumActive());
    momentum->OnDrag(0, 0.3f);
    momentum->DragReleased();
    Run(2);
    EXPECT_EQ(object.Z(), object.GetProperZDepth()) << "it lies behind what is lower";
    throwIt(3);
    Run(2);
    EXPECT_TRUE(board.InWideBounds_WorldSpace(object.Root()->Position()));
}

TEST_F(SceneryTest, PressedThingsSwellAndShrinkBack) {
    Object* button = Object::Create("Button");
    auto* scale = button->Add<SceneObjectTouchScale>();
    for (int i = 0; i < 30; ++i) {
        scale->Pressed();
        Frames(1);
    }
    EXPECT_FLOAT_EQ(button->LocalScale().x, 1.35f);
    Run(1);
    EXPECT_EQ(button->LocalScale().x, 1);
    EXPECT_FALSE(scale->IsEnabled());
}
