/*
 * Plays the presets on a bare object, lets time pass with Run and reads the outcome from the x
 * part of its local scale.
 */
#include "presentation/TweenPresets.h"

#include "engine/object/Object.h"
#include "tests/GameTest.h"

namespace game {
namespace {

class TweenPresetsTest : public GameTest {
protected:
    engine::Object* icon = engine::Object::Create("icon");
    float Scale() const { return icon->LocalScale().x; }
};

TEST_F(TweenPresetsTest, ShowGrowsToFullSizeWhateverItWas) {
    icon->SetLocalScale(3);
    TweenPresets::GetPreset(TweenPresetEnum::Show, icon);
    // GetPreset has already set the small starting size, before any time has run.
    EXPECT_EQ(Scale(), 0.01f);
    Run(TweenPresets::SHORT_TIME);
    EXPECT_EQ(Scale(), 1);
}

TEST_F(TweenPresetsTest, AFilledBarStaysLargeForAWhile) {
    const engine::Tween pulse = TweenPresets::GetPreset(TweenPresetEnum::FillBarAnimation, icon);
    Run(1.9f);
    EXPECT_FLOAT_EQ(Scale(), 1.2f);
    // 1.9 + 0.2 = 2.1 seconds: by now the object is back at its own size and the tween has ended.
    Run(0.2f);
    EXPECT_EQ(Scale(), 1);
    EXPECT_FALSE(pulse.IsRunning());
}

TEST_F(TweenPresetsTest, AnUnknownPresetIsNoTween) {
    EXPECT_EQ(TweenPresets::GetPreset(TweenPresetEnum(5), icon).Id(), 0);
    Run(0.1f);
    EXPECT_EQ(Scale(), 1);
}

} // namespace
} // namespace game
