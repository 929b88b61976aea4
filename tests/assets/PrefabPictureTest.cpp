/*
 * Checks the pictures that are made of prefabs. One with a single visible sprite gives that very
 * sprite, one with several is drawn into a texture by a temporary camera. The tests define small
 * prefabs from JSON, let a frame be drawn and then read single pixels back. They also check that
 * asking again gives the same picture, even after a missing drawing came later.
 */
#include "assets/PrefabDB.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "tests/GameTest.h"

namespace game {
namespace {

using engine::Color;

class PrefabPictureTest : public GameTest {};

TEST_F(PrefabPictureTest, ShowsAllPartsOfAThing) {
    const auto define = [](const char* name, const char* description) {
        engine::Template::Define(name, nlohmann::ordered_json::parse(description));
    };
    // A red square with a blue one on its upper right quarter; what is hidden, and shadows, don't count.
    define("Single", R"({"components": {"SpriteRenderer": {"sprite": "ui_white", "size": [2, 2]}},
        "children": [{"name": "Shadow", "components": {"SpriteRenderer": {"sprite": "ui_white", "size": [9, 9]}}}]})");
    // The red square reaches from -1 to 1, the blue one from 0 to 1 on both axes. The hidden child
    // is 9 wide and would show in the picture's size if it were counted.
    define("Pair",
           R"({"components": {"SpriteRenderer": {"sprite": "ui_white", "size": [2, 2], "color": "#ff0000"}},
        "children": [{"position": [0.5, 0.5], "components": {"SpriteRenderer": {"sprite": "ui_white", "size": [1, 1],
            "color": "#0000ff", "sortingOrder": 1}}},
            {"active": false, "components": {"SpriteRenderer": {"sprite": "ui_white", "size": [9, 9]}}}]})");
    EXPECT_EQ(PrefabDB::GetSpriteFromPrefab("Single")->name, "ui_white");
    const engine::SpritePtr pair = PrefabDB::GetSpriteFromPrefab("Pair");
    EXPECT_EQ(PrefabDB::GetSpriteFromPrefab("Pair"), pair);
    EXPECT_NEAR(pair->Size().x, 2, 0.02);
    EXPECT_NEAR(pair->pivot.y, 0.5, 0.02);
    // Has to come before Read, since the prefab is photographed when a frame is drawn.
    Picture("prefab_picture.png");
    const engine::Image image = pair->texture->Read();
    EXPECT_EQ(image.ColorAt(image.Width() / 4, image.Height() / 4), (Color{1, 0, 0, 1}));
    // Blue lies at the upper right and is found at a quarter of the height, so rows count from the
    // top.
    EXPECT_EQ(image.ColorAt(image.Width() * 3 / 4, image.Height() / 4), (Color{0, 0, 1, 1}));
    Frames(2);
    // The camera and the copy of the prefab serve for one photograph and must be gone from the
    // scene afterwards.
    EXPECT_FALSE(engine::Scene::Find("RenderCamera"));
    EXPECT_FALSE(engine::Scene::Find("Snapshot"));
}

TEST_F(PrefabPictureTest, WhoGotItTooEarlySeesItLater) {
    // Answers for any name that its drawing is still to come.
    engine::SpriteLibrary::SetLateSource([](const std::string&) { return true; });
    // Two parts, so that a picture has to be drawn and the sprite can't simply be handed on.
    engine::Template::Define("Late", nlohmann::ordered_json::parse(R"({"children": [
        {"components": {"SpriteRenderer": {"sprite": "from_afar", "size": [2, 2]}}},
        {"position": [0.5, 0.5], "components": {"SpriteRenderer": {"sprite": "from_afar", "size": [1, 1]}}}]})"));
    const engine::SpritePtr picture = PrefabDB::GetSpriteFromPrefab("Late");
    const auto middle = [&] {
        Picture("prefab_picture_late.png"); // takes the photograph
        const engine::Image image = picture->texture->Read();
        return image.ColorAt(image.Width() / 2, image.Height() / 2);
    };
    // Nothing has arrived yet, so the middle is fully transparent.
    EXPECT_EQ(middle().a, 0);
    // A copy, as renaming the library's own sprite would change "ui_white" for everyone.
    auto drawing = std::make_shared<engine::Sprite>(*engine::SpriteLibrary::Get("ui_white"));
    drawing->name = "from_afar";
    engine::SpriteLibrary::Add(drawing);
    Run(0.5f);
    EXPECT_EQ(middle().a, 1);
    // The picture was drawn anew in place: whoever took it early holds the same pointer that a
    // later call gives.
    EXPECT_EQ(PrefabDB::GetSpriteFromPrefab("Late"), picture);
}

} // namespace
} // namespace game
