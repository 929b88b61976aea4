#include "engine/app/App.h"

#include "engine/base/Errors.h"
#include "engine/draw/gpu/Image.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "tests/GameTest.h"

#include <nlohmann/json.hpp>

namespace engine {
namespace {

class AppTest : public GameTest {};

TEST_F(AppTest, TakesAPictureWithoutADisplay) {
    const std::string file = (DataFolder() / "demo.png").string();
    const char* arguments[] = {"halcyra", "--picture", file.c_str(), "--size", "320x480", "--frames", "2"};
    App::Options options;
    options.Read(std::size(arguments), arguments);
    App::Run(options, [] {
        Template::Define("Egg",
                         {{"children",
                           {{{"tag", "MainCamera"},
                             {"position", {0, 0.4, -10}},
                             {"components", {{"Camera", {{"orthographicSize", 1}, {"clears", true}}}}}},
                            {{"components", {{"SpriteRenderer", {{"sprite", "egg_crimson"}}}}}}}}});
        Scene::Load("Egg");
    });
    const Image image = Image::Load(file);
    EXPECT_EQ(image.Width(), 320);
    EXPECT_EQ(image.Height(), 480);
    EXPECT_NE(image.ColorAt(160, 240), image.ColorAt(5, 5)); // the egg stands before the background
}

TEST_F(AppTest, RefusesOptionsThatMakeNoSense) {
    for (const std::vector<const char*>& arguments : std::vector<std::vector<const char*>>{
             {"", "--picture"}, {"", "--frames", "none"}, {"", "--size", "640"}, {"", "--help"}})
        EXPECT_THROW(App::Options().Read(int(arguments.size()), arguments.data()), ArgumentError);
}

} // namespace
} // namespace engine
