#include "assets/VideoBooth.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Picture.h"
#include "tests/GameTest.h"

namespace game {
namespace {

using engine::Color;
using engine::Object;

class VideoBoothTest : public GameTest {
protected:
    static Object* Square(const char* color) {
        const std::string name = std::string("Square") + color;
        engine::Template::Define(
            name, {{"components",
                    {{"SpriteRenderer", {{"sprite", "ui_white"}, {"size", {2, 2}}, {"color", color}}}}}});
        return engine::Template::Create(name);
    }
    static VideoBooth::Request Film(Object* object, engine::Picture* picture) {
        return VideoBooth::Open()->CreateVideo(object, picture, VideoBooth::SettingsType::UGUI_BestFit,
                                               {.Width = 64, .Height = 64});
    }
    static engine::Picture* NewPicture() { return Object::Create("Picture")->Add<engine::Picture>(); }
    static Color Middle(const engine::Picture& picture) { return picture.texture->Read().ColorAt(32, 32); }
};

TEST_F(VideoBoothTest, EachPictureShowsItsOwnThingAsItIsNow) {
    constexpr Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, green{0, 1, 0, 1};
    engine::Picture *first = NewPicture(), *second = NewPicture();
    Object* changing = Square("#ff0000");
    const auto film = Film(changing, first);
    Film(Square("#0000ff"), second);
    Frames(2);
    EXPECT_EQ(Middle(*first), red);
    EXPECT_EQ(Middle(*second), blue);
    EXPECT_EQ(first->texture->Read().ColorAt(1, 1).a, 0) << "room for its movements";

    changing->Get<engine::SpriteRenderer>()->color = green;
    Frames(2);
    EXPECT_EQ(Middle(*first), green);

    VideoBooth::Open()->StopVideo(film);
    EXPECT_FALSE(first->texture) << "others may get it";
    VideoBooth::Open()->PlayVideo(film);
    EXPECT_EQ(Middle(*first), green);
    VideoBooth::Open()->Cleanup();
    Run(4);
    EXPECT_FALSE(VideoBooth::Open()->IsEnabled());
}

} // namespace
} // namespace game
