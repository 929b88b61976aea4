#pragma once

#include "engine/ui/widgets/Label.h"
#include "features/social/dens/DensEmblem.h"

namespace game {

// The player's den in a few words: emblem, name, message of the day, and how strong it is.
class DensViewHeader : public engine::Component {
    COMPONENT(DensViewHeader, engine::Component)
public:
    engine::Ref<DensEmblemContainer> Emblem;
    engine::Ref<engine::Label> DenName, Motd, Power, Stars;
    FIELDS(DensViewHeader, Emblem, DenName, Motd, Power, Stars)

    void ShowMyDen();

    void OnEmblem();
    METHODS(DensViewHeader, OnEmblem)
};

} // namespace game
