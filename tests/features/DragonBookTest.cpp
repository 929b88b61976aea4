#include "assembly/StartUp.h"
#include "beings/Monster.h"
#include "game/Game.h"
#include "tests/GameTest.h"
#include "ui/hud/HudFrame.h"

namespace game {
namespace {

class DragonBookTest : public GameTest {
protected:
    DragonBookTest() {
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(3);
    }
    static Monster& Hatch(const std::string& kind) {
        return *DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {})->As<Monster>();
    }
};

TEST_F(DragonBookTest, Look) {
    for (const char* kind : {"Dragon_Violet_1", "Dragon_Violet_1", "Dragon_Violet_1", "Dragon_Violet_4",
                             "Dragon_Crimson_2", "Dragon_Star_3"})
        Hatch(kind);
    Run(4);
    HudFrame::Refresh();
    Run(4);
    Picture("book_hud.png");
    Press("DragonBook");
    Run(2);
    Picture("book.png");
}

} // namespace
} // namespace game
