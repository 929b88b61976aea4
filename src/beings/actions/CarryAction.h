#pragma once

#include "beings/actions/BeingAction.h"
#include "board/grid/MetaCell.h"

namespace game {

// Carries an object to a good free place, rather beside others of its kind. The object is never lost: it is
// put down wherever there is room when the action ends early, or into a loot orb.
class CarryAction : public BeingAction {
public:
    // The object may have been made just now.
    CarryAction(Being& being, DrawnObject& item);

    bool Step() override;
    void Stop() override;
    bool TryInterrupt(bool allowForceDropOfItem) override;
    MonsterStateID MonsterState() const override { return MonsterStateID::DropItem; }

    const char* Clip() const override { return IsOnTheWay() ? "Dragon_Carry" : nullptr; }

    DrawnObject* Item() const { return m_item; }
    bool IsOnTheWay() const { return bool(m_destination); }

private:
    void BalanceOnHead();
    void ChooseDestination();
    MetaCell PlaceNearOthersOfItsKind() const;
    MetaCell PlaceNear(engine::Vec2 place) const;
    void Drop(const MetaCell& place, bool forced);
    bool TryForceDrop();
    bool TryDropIntoLootOrb();

    Being& m_being;
    engine::Ref<DrawnObject> m_item; // null once it is put down
    MetaCell m_destination;          // none: it thinks
};

} // namespace game
