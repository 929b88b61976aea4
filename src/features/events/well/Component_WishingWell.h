#pragma once

#include "board/behaviours/TakesObjects.h"
#include "engine/base/Enum.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/object/Routine.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// The well of a live event. Coins that the player throws in bring a wish, and a frog lets him choose it. A
// bubble over it shows what it waits for, or how long the wish lasts.
class Component_WishingWell : public engine::Component, public TakesObjects {
    COMPONENT(Component_WishingWell, engine::Component)
public:
    ENUM_IN_CLASS(WWState, int, OFF = 0, THROW, NO_COIN, WAITING_FOR_TRANSACTION, ANIMATING, GOAL_ACTIVE)
    engine::Ref<engine::Object> exclamation; // until the player has looked at the wish
    FIELDS(Component_WishingWell, exclamation)

    static Component_WishingWell* Instance(); // the one on the board, or null
    WWState State() const { return m_state; }

    bool CanTake(const DrawnObject& object) const override;
    bool TryTake(DrawnObject& object) override;

    void GiveNow();                         // coins, or else a frog, that lie on the board
    void PayToRefresh();                    // in gems; asks first
    void Choose(const std::string& goalId); // costs a frog
    void ShowWish();                        // to who taps it

    void BeginOnFirstFrame() override;

private:
    engine::Routine Watch();
    WWState FindState();
    void SetState(WWState state);
    void TellOfPastWish();
    void BuyWish();
    using Things = std::vector<DrawnObject*>;
    void TakeCoins(const Things& coins, int most, int worth); // of each
    DrawnObject& Object() const;

    WWState m_state = WWState::OFF;
    std::string m_goalId;    // of the wish that it shows
    int m_flying = 0;        // coins on their way into it
    double m_glowsUntil = 0; // before it tells a new wish
};

} // namespace game
