/*
 * Shows closed eyelids for a moment, again and again, with pauses of random length. Enabling the
 * component hides the lids and starts the one endless routine afresh.
 */
#include "board/objects/anim/Component_Blinker.h"

#include "data/Range.h"
#include "data/loot/ChanceBag.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Routine.h"
#include "engine/ui/widgets/Picture.h"

namespace game {

REGISTER_COMPONENT(Component_Blinker)

void Component_Blinker::OnEnabled() {
    Show(false); // it may have been switched off in the middle of a blink
    // Otherwise a second loop would blink beside the first after each enabling.
    StopAllRoutines();
    StartRoutine(BlinkNowAndThen());
}

void Component_Blinker::Show(bool closed) {
    // A sprite is switched off, while a picture on a canvas only becomes transparent.
    if (auto* renderer = Get<engine::SpriteRenderer>()) renderer->SetEnabled(closed);
    if (auto* picture = Get<engine::Picture>()) picture->SetAlpha(closed ? 1 : 0);
}

engine::Routine Component_Blinker::BlinkNowAndThen() {
    static const ChanceBag<RangeF> k_blinkChances{
        {{0.1f, 0.2f}, 0.3f}, {{3, 5}, 0.5f}, {{10, 12}, 0.7f}}; // seconds between two
    constexpr float k_blinkDuration = 0.2f;
    for (;;) {
        // The first draw picks a range, the second a time within it. A pause of 0.1 to 0.2 seconds
        // looks like a double blink.
        co_await engine::Seconds{k_blinkChances.Random().Random()};
        Show(true);
        co_await engine::Seconds{k_blinkDuration};
        Show(false);
    }
}

} // namespace game
