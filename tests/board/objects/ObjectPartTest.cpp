/*
 * Attaches a behaviour made up for this test to an ordinary object and checks that the object asks
 * it about its text, price, selection and work. The object reaches it through the ObjectPart
 * interface alone, so new behaviours need no change in DrawnObject.
 */
#include "board/objects/ObjectPart.h"

#include "beings/dragons/Monster.h"
#include "engine/object/Register.h"
#include "levels/data/LevelData.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

// A behaviour that nobody else knows.
struct Beacon : engine::Component, ObjectPart {
    COMPONENT(Beacon, engine::Component)
    bool isHidden = false;
    int timesSelected = 0;
    float workLeft = 1;

    void Describe(std::string& text) const override { text = "It shines."; }
    std::optional<int> SellValue() const override { return 77; }
    bool AllowsSelection() const override { return !isHidden; }
    void OnSelected() override { ++timesSelected; }
    // Work is offered until the rest is used up. With steps of 0.4 seconds it goes from 1 to 0.6,
    // 0.2 and -0.2, and the third step ends it.
    bool OffersWork() const override { return workLeft > 0; }
    void AddWork(float seconds) override { workLeft -= seconds; }
};
REGISTER_COMPONENT(Beacon)

using ObjectPartTest = ObjectFixture;

TEST_F(ObjectPartTest, ABehaviourSpeaksForItself) {
    Open(8, 8);
    auto camp = std::make_shared<LevelData>(*Game::CurrentLevel()->Data);
    camp->IsAHomeArea = true;
    Game::CurrentLevel()->Data = camp;
    DrawnObject* object = Put("Dreamflower_3", 4, 4);
    auto* beacon = object->Owner()->Add<Beacon>();
    Frames(2);
    EXPECT_EQ(object->GetDescriptionForInfoBar(), "It shines.");
    EXPECT_EQ(object->SellValue(), 77);

    beacon->isHidden = true;
    // A part that doesn't allow selection must keep the tap from counting. The same tap after the
    // change proves that it hits the object.
    Tap(OnScreen(4, 4));
    Frames(2);
    EXPECT_EQ(beacon->timesSelected, 0);
    beacon->isHidden = false;
    Tap(OnScreen(4, 4));
    Frames(2);
    EXPECT_EQ(beacon->timesSelected, 1);
    object->Deselect();

    auto* dragon = DrawnObject::Create("Dragon_Crimson_1", ItemSource::Untracked)->As<Monster>();
    dragon->SetRootPosition(Board::MapGridToWorld({2, 2}));
    Frames(2);
    dragon->SetToIdle();
    object->DoubleTapped();
    EXPECT_EQ(dragon->ActionTarget(), object);
    // Long enough for the dragon to fly there and do one second of work, after which it has to
    // leave the building state by itself.
    Run(10);
    EXPECT_FALSE(beacon->OffersWork());
    EXPECT_NE(dragon->MonsterState(), MonsterStateID::Build);
}

} // namespace
} // namespace game
