#pragma once

#include "beings/AutonomyLevelID.h"
#include "beings/actions/BeingAction.h"
#include "board/objects/DrawnObject.h"

#include <memory>

namespace game {

class BeingDefinition;
class Component_MonsterHome;
class Component_RotatesWithMovement;

// A board object that moves and acts by itself: a dragon or a zomblin. It flies straight to where it wants to
// be, over everything that lies between.
//
// It thinks for a while, then it does one thing at a time: a BeingAction (beings/actions/).
class Being : public DrawnObject {
    COMPONENT(Being, DrawnObject)

public:
    const BeingDefinition* BeingDef() const; // null while it has none
    void WakeUp(bool = false) override {}    // it never sleeps as other objects do
    void Sleep() override {}

    // --- What it does ---

    AutonomyLevelID AutonomyLevel = AutonomyLevelID::Autonomous; // who wanted that
    template <class Action> Action* Doing() const { return dynamic_cast<Action*>(m_action.get()); }
    BeingAction* CurrentAction() const { return m_action.get(); } // null while it thinks
    DrawnObject* ActionTarget() const { return m_action ? m_action->Target() : nullptr; }

    // Ends what it did.
    template <class Action, class... Arguments> Action& Start(Arguments&&... arguments) {
        auto action = std::make_shared<Action>(std::forward<Arguments>(arguments)...);
        Take(action);
        return *action;
    }
    virtual void SetToIdle(); // it thinks anew
    void SetToWander();
    bool SetToIdleIfInterruptible(bool allowForceDropOfItem);

    virtual bool IsTired() const { return false; } // it can't work any more, and shows it

    // --- Carrying ---

    DrawnObject* CarriedObject() const;
    virtual void CarryAndDrop(DrawnObject& item); // to a good free cell
    virtual void JustDroppedCarryItem(DrawnObject&, bool /*wasForcedByPlayerInteraction*/) {}

    // --- Moving. All return true on arrival ---

    bool GoNear(const DrawnObject& target, float speed, float range = k_routeTargetDistanceTolerance);
    bool GoNear(const Cell& target, float speed, float range);
    bool GoTo(engine::Vec2 place, float speed); // exactly there
    virtual float GetWanderSpeed() const;
    // Beside something so wide and a little before it, on the side from which it comes, so that both can be
    // seen.
    engine::Vec2 PlaceBeside(engine::Vec2 center, int widthInTiles) const;
    engine::Vec2 PickWanderDestination() const;

    // Where it stands in a fight: a little beside its target.
    void ChooseDesiredAttackPosition(const DrawnObject& target);
    bool GetIntoAttackPosition(const DrawnObject& target, float speed);
    void MaintainAttackPosition(const DrawnObject& target, float maxSpeed); // as the target moves

    // To where it looks: at the target, or, without one, to where it moves.
    void SetFlipTarget(DrawnObject* target);
    Component_RotatesWithMovement* FlipController() const; // null: it always looks to the same side

    bool IsOverDeadTile() const;
    // It is gone, or merges and would be used up.
    static bool IsBadTarget(const DrawnObject* target);

    Timer m_idleTimer{RangeF(1.5f, 3)};                     // thinking
    engine::Ref<DrawnObject> m_beingHomeObject;             // near which it rather wanders
    engine::Ref<Component_MonsterHome> HomeCurrentlyInside; // none: it is on the board
    int ZoneIndex = 0;                                      // of the dragon house, in which it wanders

    void Tick() override;
    void DestroyDrawnObject(DeathReasonID reason) override;
    void OnDestroyed() override;

protected:
    virtual void Think() {} // each frame in which it does nothing
    bool MayAct() const;    // neither player nor game holds it

private:
    static constexpr float k_routeTargetDistanceTolerance = 0.4f;

    void Take(std::shared_ptr<BeingAction> action);
    void StopAction();

    std::shared_ptr<BeingAction> m_action;
    engine::Vec2 m_attackPositionOffsetFromTarget{-2, 0};
};

} // namespace game
