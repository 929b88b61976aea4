#pragma once

#include "features/social/dens/DensEmblem.h"

namespace game {

// What a den has for who is alone: a chest, wishes, an emblem. Each card leads there, or first to a new den.
class DenForOne : public engine::Component {
    COMPONENT(DenForOne, engine::Component)
public:
    engine::Ref<DensEmblemContainer> Emblem;
    FIELDS(DenForOne, Emblem)

    void OnChest();
    void OnWishes();
    void OnEmblem();
    METHODS(DenForOne, OnChest, OnWishes, OnEmblem)

    void OnEnabled() override;
};

} // namespace game
