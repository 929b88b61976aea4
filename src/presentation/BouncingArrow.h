#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

namespace game {

ENUM(HelpArrowTypeID, int, NONE = 0, ExitLevel, LevelWinGoal, InWorld_Generic, TomeTipPointer, MapButton,
     QuestStar, ScrollLock, ShopButton, DragonBook, Friends, RoyalPass, DragonHouseBeacon, GrindingBeacon)

// Points out something in a scene. The tutorial and others switch arrows on and off by what they point at.
class BouncingArrow : public engine::Component {
    COMPONENT(BouncingArrow, engine::Component)
public:
    HelpArrowTypeID ArrowType = HelpArrowTypeID::NONE;
    engine::Ref<engine::Object> ArrowObj;
    FIELDS(BouncingArrow, ArrowType, ArrowObj)

    static void Enable(HelpArrowTypeID type); // the scene's first one
    static void Disable(HelpArrowTypeID type);
    static bool IsAnyShown();

    void SetUpOnCreate() override;
    void OnDestroyed() override;
};

} // namespace game
