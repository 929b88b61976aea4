/*
 * Draws small scenes of single-coloured squares into an offscreen surface and reads back one
 * pixel, whose colour tells what ended up in front. Each look draws the scene as it stands, so a
 * test changes a setting and looks again. The surface is made on the first look; the tests of
 * bounds and of sprite lookup never look, which lets them check that no graphics context was made.
 */
#include "engine/anim/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CameraCover.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteMask.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/gpu/GlContext.h"
#include "engine/draw/gpu/Surface.h"
#include "engine/object/Object.h"
#include "tests/GameTest.h"

#include <fstream>

using namespace engine;

namespace {

const Color k_red{1, 0, 0, 1}, k_green{0, 1, 0, 1}, k_blue{0, 0, 1, 1}, k_nothing{0, 0, 0, 0};

// Squares of one colour, seen by a camera that shows 10 x 10 units on 100 x 100 pixels.
class DrawTest : public GameTest {
protected:
    DrawTest() : camera(Object::Create("Camera")->Add<Camera>()) {
        camera->clears = true;
        // A transparent background tells a pixel that nothing covered from one painted in opaque
        // black.
        camera->background = k_nothing;
        camera->SetAspect(1);
    }

    SpriteRenderer* Square(Color color, Vec3 at, float side = 2, Object* parent = nullptr) {
        auto* renderer = Object::Create("Square", parent)->Add<SpriteRenderer>();
        // The second argument is pixels per unit: for a side of 2 it is 8 / 2 = 4, which makes the
        // 8-pixel picture 2 units wide.
        renderer->sprite = Sprite::From(std::make_shared<Texture>(Image(8, 8, color)), 8 / side);
        renderer->Owner()->SetPosition(at);
        return renderer;
    }

    Color Seen(Vec2 point = {}) {
        if (!surface) surface = Surface::Offscreen(100, 100);
        surface->DrawScene();
        const Vec2 pixel = camera->WorldToScreen(Vec3(point));
        // Screen y grows upwards while the picture's rows count from the top, so the row is
        // flipped: y 50 reads row 49.
        return surface->Read().ColorAt(int(pixel.x), 99 - int(pixel.y));
    }

    Camera* camera;
    std::unique_ptr<Surface> surface;
};

} // namespace

TEST_F(DrawTest, SortsByLayerThenOrderThenDepth) {
    Square(k_red, {0, 0, 5});
    SpriteRenderer* green = Square(k_green, {0, 0, 1});
    EXPECT_EQ(Seen(), k_green) << "smaller z is in front";

    SpriteRenderer* blue = Square(k_blue, {0, 0, 9});
    blue->sortingOrder = 1;
    EXPECT_EQ(Seen(), k_blue) << "order comes before depth";

    green->sortingLayer = "HUD";
    green->sortingOrder = -5;
    // Within one layer the order of -5 would put green behind blue, so only the layer can bring it
    // to the front.
    EXPECT_EQ(Seen(), k_green) << "the layer comes before the order";
}

TEST_F(DrawTest, GroupSortsAsOneItem) {
    Object* top = Object::Create("Group");
    Square(k_red, {0, 0, 0}, 2, top)->sortingOrder = 50;
    Square(k_green, {0, 0, 0}, 2, top)->sortingOrder = 60;
    SpriteRenderer* outside = Square(k_blue, {0, 0, 0});
    outside->sortingOrder = 2;
    // Without a group the orders 50 and 60 compete directly with blue's 2.
    EXPECT_EQ(Seen(), k_green);

    auto* group = top->Add<SortingGroup>();
    group->sortingOrder = 1;
    EXPECT_EQ(Seen(), k_blue) << "orders inside a group don't count outside";
    group->sortingOrder = 3;
    // The group's 3 now beats blue's 2, and inside the group green's 60 still beats red's 50.
    EXPECT_EQ(Seen(), k_green);
}

TEST_F(DrawTest, MaskShowsOnlyWhatIsInside) {
    Square(k_red, {0, 0, 5}, 8);
    Object* slot = Object::Create("Slot");
    slot->Add<SortingGroup>()->sortingOrder = 7;
    SpriteRenderer* masked = Square(k_green, {0, 0, 0}, 8, slot);
    masked->maskInteraction = MaskInteraction::VisibleInsideMask;
    EXPECT_EQ(Seen(), k_red) << "without a mask there is no inside";

    auto* mask = Object::Create("Mask")->Add<SpriteMask>();
    mask->size = {2, 2};
    EXPECT_EQ(Seen(), k_green);
    // A point 3 units out lies on both squares, which reach to 4, but outside the mask, which
    // reaches to 1.
    EXPECT_EQ(Seen({3, 0}), k_red);

    mask->hasRange = true;
    // The range is held against the order of the group around the renderer, and its back end is
    // included: 7 lies within 7 to 8.
    mask->backOrder = 7;
    mask->frontOrder = 8;
    EXPECT_EQ(Seen(), k_green);
    mask->backOrder = 8;
    EXPECT_EQ(Seen(), k_red) << "the group sorts below the mask's range";
}

TEST_F(DrawTest, APictureThatNobodySeesForAWhileIsReadAgain) {
    const auto file = DataFolder() / "picture.png";
    Image(8, 8, k_green).SavePng(file);
    SpriteRenderer* square = Square(k_red, {});
    square->sprite = Sprite::From(Texture::FromFile(file), 4);
    EXPECT_EQ(Seen(), k_green);
    Image(8, 8, k_blue).SavePng(file);
    // The picture is still in memory, so the new contents of the file go unnoticed.
    EXPECT_EQ(Seen(), k_green) << "it is still there";

    square->SetEnabled(false);
    // This is long enough out of sight for the picture to be dropped. The next draw has to read
    // the file again and finds blue.
    Run(30);
    EXPECT_EQ(Seen(), k_nothing);
    square->SetEnabled(true);
    EXPECT_EQ(Seen(), k_blue);
}

TEST_F(DrawTest, MaterialChangesHueSaturationAndValue) {
    SpriteRenderer* square = Square(Color::FromBytes(200, 100, 50), {});
    square->material = Material::Named("HSV");
    const auto seen = [&](float hue, float saturation, float value) {
        // The values go to the square's own material, so the shared one keeps its saturation of 1,
        // as checked below.
        square->OwnMaterial().SetFloat("_Hue", hue);
        square->OwnMaterial().SetFloat("_Saturation", saturation);
        square->OwnMaterial().SetFloat("_Value", value);
        return Seen();
    };
    EXPECT_EQ(seen(0, 1, 1), Color::FromBytes(200, 100, 50));
    // Ten times even the weakest channel, 50 / 255, is above 1, so each channel is cut off at
    // white.
    EXPECT_EQ(seen(0, 1, 10), (Color{1, 1, 1, 1}));
    EXPECT_EQ(seen(0, 1, -1), (Color{0, 0, 0, 1}));
    const Color grey = seen(0, 0, 0.5f);
    EXPECT_EQ(grey.r, grey.b);
    // The grey isn't taken from the strongest channel, since half of 200 / 255 would be 0.39.
    EXPECT_NEAR(grey.r, 0.24f, 0.01f);
    const Color turned = seen(1 / 3.f, 1, 1);
    EXPECT_NEAR(turned.g * 255, 200, 2) << "a third of a turn makes red green";
    EXPECT_EQ(Material::Named("HSV")->saturation, 1) << "others keep the shared material";

    // Dead land is painted with the renderer's colour.
    square->material = Material::Named("Custom/Color to HSV");
    // Here the channels carry the settings: red the hue, green the saturation and blue the value.
    // Saturation 0 and value 0.5 give the grey from above, and without saturation the hue makes no
    // difference.
    square->color = {1, 0, 0.5f, 1};
    EXPECT_EQ(Seen(), grey);
}

TEST_F(DrawTest, BoundsAndPickingNeedNoDriver) {
    SpriteRenderer* wide = Square(k_red, {10, 0, 3});
    wide->sprite = Sprite::From(std::make_shared<Texture>(Image(40, 10)), 10, {0, 0.5f});
    // At 10 pixels per unit, 40 x 10 pixels are 4 x 1 units. The pivot is on the left edge, so
    // they reach from x 10 to 14.
    EXPECT_EQ(wide->WorldBounds(), (Bounds{{10, -0.5f, 3}, {14, 0.5f, 3}}));
    wide->flipX = true;
    // Flipping mirrors the sprite about its pivot, so it now reaches from 10 - 4 = 6 to 10.
    EXPECT_EQ(wide->WorldBounds(), (Bounds{{6, -0.5f, 3}, {10, 0.5f, 3}}));

    wide->Owner()->SetLocalRotation({0, 0, 90});
    SpriteRenderer* child = Square(k_green, {0, 0, 0}, 2, wide->Owner());
    // The quarter turn swings the flipped sprite downwards: it covers x 9.5 to 10.5 and y -4 to 0.
    // The child sits at the world origin and widens the bounds to x -1.
    const Bounds all = BoundsOf(*wide->Owner());
    EXPECT_NEAR(all.min.x, -1, 1e-5f);
    EXPECT_NEAR(all.min.y, -4, 1e-5f);
    EXPECT_NEAR(all.max.x, 10.5f, 1e-5f);
    child->Owner()->SetActive(false);
    // An inactive child drops out, which leaves the parent's own left edge.
    EXPECT_NEAR(BoundsOf(*wide->Owner()).min.x, 9.5f, 1e-5f);
    EXPECT_EQ(BoundsOf(*Object::Create("Empty")), Bounds{});

    camera->Owner()->SetPosition({3, 2, -10});
    camera->viewport = {0.5f, 0, 0.5f, 1};
    // The view fills the right half of a 1280 x 720 screen, so its middle is at x 960. It shows 5
    // units each way from (3, 2): y 7 is the top edge, and the lower left corner at (640, 0) is
    // (-2, -3).
    EXPECT_EQ(camera->WorldToScreen({3, 7, 0}), (Vec2{960, 720}));
    EXPECT_EQ(camera->ScreenToWorld({640, 0}), (Vec3{-2, -3, 0}));
    EXPECT_FALSE(GlContext::Exists());
}

TEST_F(DrawTest, AtlasGivesSpritesAndPlaceholders) {
    Image atlas(64, 32);
    atlas.SavePng(DataFolder() / "objects.png");
    // The temporary stream closes at the end of this statement, so the file is complete before
    // AddFolder runs.
    std::ofstream(DataFolder() / "objects.json")
        << R"({"sprites": {"egg": {"x": 4, "y": 2, "w": 16, "h": 20, "pivot": [0.5, 0], "ppu": 10}}})";
    SpriteLibrary::AddFolder(DataFolder());

    const SpritePtr egg = SpriteLibrary::Get("egg");
    // The JSON counts y from the top and the rect from the bottom: 32 - 2 - 20 = 10.
    EXPECT_EQ(egg->rect, (Rect{4, 10, 16, 20}));
    // At 10 pixels per unit the sprite is 1.6 x 2 units, placed around a pivot in the middle of
    // its lower edge.
    EXPECT_EQ(egg->Area(), (Rect{-0.8f, 0, 1.6f, 2}));

    // Get answers an unknown name with a placeholder, while Find gives null for it. An empty name
    // gets null even from Get.
    EXPECT_TRUE(SpriteLibrary::Get("no such"));
    SpriteLibrary::Get("no such");
    EXPECT_EQ(SpriteLibrary::Find("no such"), nullptr);
    EXPECT_EQ(SpriteLibrary::Get(""), nullptr);
    EXPECT_NE(LogText().find("There is no sprite \"no such\""), std::string::npos);
    // The first and last places where the name is found are the same, though Get was asked twice.
    EXPECT_EQ(LogText().find("no such"), LogText().rfind("no such")) << "said once";
    EXPECT_FALSE(GlContext::Exists());
}

TEST_F(DrawTest, ACoverFadesOutWhatIsBehindIt) {
    Square(k_red, {4, 4, 5});
    Square(k_green, {0, 0, -9});
    auto* cover = Object::Create("Cover")->Add<CameraCover>();
    cover->Owner()->SetPosition({500, 0, 0}); // wherever it stands
    // The cover stands at z 0, between red at 5 and green at -9, so once the fade is complete red
    // is black and green is untouched.
    Tween::FadeTo(cover, 1, 0.5f);
    Run(0.5f);
    EXPECT_EQ(Seen({4, 4}), (Color{0, 0, 0, 1}));
    EXPECT_EQ(Seen({0, 0}), k_green);
}
