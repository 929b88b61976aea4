#pragma once

#include "engine/object/Component.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// Tells who wants to know when popups cover the screen: parts of the heads-up display hide meanwhile.
class FullscreenController {
public:
    // The first runs when the first full-screen popup opens, and at once when one is open already; the second
    // when the last one has gone.
    static void ListenForFullscreen(const Action& onEnabled, const Action& onDisabled);
    // Unknown ones are harmless.
    static void StopListeningForFullscreen(const Action& onEnabled, const Action& onDisabled);

private:
    friend class FullscreenMarker;
    static void Opened();
    static void TellWhenGone(); // at the end of the frame, so that one popup may follow another
};

// On a popup: it covers the screen.
class FullscreenMarker : public engine::Component {
    COMPONENT(FullscreenMarker, engine::Component)
public:
    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace game
