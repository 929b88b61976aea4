#pragma once

#include "engine/object/Component.h"

namespace game {

// Stands on everything that counts as an open popup. The back key, the board's input and popups that open by
// themselves ask it.
class ModalDialogCounter : public engine::Component {
    COMPONENT(ModalDialogCounter, engine::Component)
public:
    static bool AreAnyPopupsShowing() { return s_count > 0; }

    void OnEnabled() override { ++s_count; }
    void OnDisabled() override { --s_count; }

private:
    static inline int s_count = 0;
};

} // namespace game
