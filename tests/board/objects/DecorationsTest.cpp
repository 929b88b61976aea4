#include "board/objects/marks/Decorations.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

using engine::Object;
using engine::SpriteRenderer;

TEST_F(ObjectFixture, PartsDressTheObjectAboveThem) {
    Open(4, 4);
    DrawnObject* chest = Put("Chest_1", 1, 1);
    Frames(2);
    auto* mark = Object::Create("Question mark", chest->Owner())->Add<Component_ObjectContainer>();
    EXPECT_EQ(chest->ObjContainer.Get(), mark);
    EXPECT_EQ(Object::Create("Too deep", mark->Owner())->Add<Component_ObjectContainer>()->OwningObject(),
              nullptr);

    Object* lock = Object::Create("Locked art", chest->Owner());
    lock->Add<SpriteRenderer>()->SetEnabled(false);
    lock->Add<LockedChestTestGraphicSwap>();
    Frames(3);
    EXPECT_FALSE(chest->Get<SpriteRenderer>()->IsEnabled());
    EXPECT_TRUE(lock->Get<SpriteRenderer>()->IsEnabled());

    // No hat: it is June.
    EXPECT_FALSE(Object::Create("Hat", chest->Owner())->Add<ChristmasHat>()->Owner()->IsActive());
}

} // namespace
} // namespace game
