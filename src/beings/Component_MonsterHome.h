#pragma once

#include "beings/HomeEnterReasonID.h"
#include "board/objects/ObjectPart.h"
#include "engine/object/Component.h"

#include <cstdint>

namespace game {

class Monster;

// Makes a board object a home for dragons.
class Component_MonsterHome : public engine::Component, public ObjectPart {
    COMPONENT(Component_MonsterHome, engine::Component)

public:
    float SleepSeconds() const; // of one dragon, whatever shortens it

    // The dragon stands at the door, or was inside when it was saved. From now on it is off the board.
    void EnterHome(Monster& dragon, HomeEnterReasonID reason, bool loadedFromSave);
    // A dragon that is being restored: into the home in which it was saved, if there is one.
    static void TryGoBackInside(Monster& dragon, std::uint64_t guid);

    void BeginOnFirstFrame() override;
    void OnDestroyed() override;

    void Describe(std::string& text) const override;
    void OnSelected() override;
};

} // namespace game
