#include "assembly/StartUp.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "game/Game.h"
#include "tests/GameTest.h"
#include "ui/popups/PopupManager.h"

#include <gmock/gmock.h>

namespace game {
namespace {

class EveryTap : public GameTest {
protected:
    static void CleanUp() {
        for (DrawnObject* object : DrawnObject::All())
            if (object->Source().Type != SourceType::Untracked && !object->IsDying() &&
                !object->IsFlyingToUI())
                object->DestroyDrawnObject(DeathReasonID::CheatUsed);
    }
};

TEST_F(EveryTap, OfAShippedKindGoesWell) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(3);
    int tapped = 0;
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions()) {
        if (!kind->TapBehavior || kind->IsFog) continue;
        const engine::Ref<DrawnObject> object(
            DrawnObject::CreateInFreeCell(name, ItemSource::FromRedeem(), {}));
        ASSERT_TRUE(object) << name;
        Frames(3);
        for (int tap = 0; tap < 3 && object && object->InTappableState(); ++tap) {
            object->ConfirmedTap();
            ++tapped;
            Frames(2);
        }
        Run(0.5f);
        PopupManager::CloseAll();
        CleanUp();
        Frames(2);
        for (const char* fault : {"failed", "Failed", "Exception", "no template"})
            ASSERT_THAT(LogText(), testing::Not(testing::HasSubstr(fault))) << name;
    }
    EXPECT_GT(tapped, 150);
}

} // namespace
} // namespace game
