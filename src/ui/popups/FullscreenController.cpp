/*
 * Counts the full-screen markers that are enabled and tells listeners when the screen becomes
 * covered and when it is free again. Opening is told at once, closing not before the layout phase.
 * s_isCovered holds what listeners were last told, s_open what is true now, and the two may differ
 * until then.
 */
#include "ui/popups/FullscreenController.h"

#include "engine/object/Frame.h"
#include "engine/object/Register.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(FullscreenMarker)

namespace {

struct Listener {
    Action onEnabled, onDisabled;
    bool operator==(const Listener&) const = default;
};
std::vector<Listener> s_listeners;
int s_open = 0;
bool s_isCovered = false;

} // namespace

void FullscreenController::ListenForFullscreen(const Action& onEnabled, const Action& onDisabled) {
    s_listeners.push_back({onEnabled, onDisabled});
    if (s_isCovered && onEnabled) onEnabled();
}

void FullscreenController::StopListeningForFullscreen(const Action& onEnabled, const Action& onDisabled) {
    const auto found = std::ranges::find(s_listeners, Listener{onEnabled, onDisabled});
    if (found != s_listeners.end()) s_listeners.erase(found);
}

void FullscreenController::Opened() {
    static const bool registered = (Frame::On(FramePhase::Layout, &TellWhenGone), true);
    (void)registered;
    if (std::exchange(s_isCovered, true)) return;
    // A copy, since a listener may add or remove listeners while it runs.
    for (const Listener& listener : std::vector(s_listeners))
        if (listener.onEnabled) listener.onEnabled();
}

void FullscreenController::TellWhenGone() {
    // When one popup closes and the next opens before this phase, s_open goes 1, 0, 1 and no one
    // is told.
    if (s_open > 0 || !std::exchange(s_isCovered, false)) return;
    for (const Listener& listener : std::vector(s_listeners))
        if (listener.onDisabled) listener.onDisabled();
}

void FullscreenMarker::OnEnabled() {
    ++s_open;
    FullscreenController::Opened();
}
void FullscreenMarker::OnDisabled() {
    --s_open;
}

} // namespace game
