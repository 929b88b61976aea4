/*
 * Plays a short feast on a reward's cell: a chain of scalings, and an effect created inside the
 * cell a moment later.
 */
#include "ui/widgets/MilestoneBurst.h"

#include "engine/anim/Tween.h"
#include "engine/object/Template.h"
#include "ui/UIUtils.h"

namespace game {

using namespace engine;

void PlayMilestoneBurst(Object& rewardCell, bool isTaken) {
    const Ref<Object> cell = &rewardCell;
    // A repeated call starts the scaling anew instead of letting two sequences pull at one cell.
    Tween::StopNamed(cell, "Milestone");
    Sequence(cell)
        .Append(Tween::ScaleTo(cell, Vec2{1.08f, 0.86f}, 0.1f).With(Ease::OutQuad))
        .Append(Tween::ScaleTo(cell, Vec2{1.16f, 1.16f}, 0.2f).With(Ease::OutBack))
        .Wait(0.3f)
        .Append(Tween::ScaleTo(cell, Vec2{1, 1}, 0.3f).With(Ease::InOutQuad))
        .OnComplete([cell, isTaken] {
            // Reached after 0.1 + 0.2 + 0.3 + 0.3 = 0.9 seconds.
            if (cell && isTaken) UIUtils::SafeSetActive(cell->Find("Taken"), true);
        })
        .Named("Milestone");
    // Waits for the 0.1 seconds of the squash, so the effect comes with the spring.
    Tween::Delay(cell, 0.1f, [cell] {
        Object* effect = Template::Create("Effect_Milestone", cell);
        if (const Object* prize = cell->Find("Object"); effect && prize)
            effect->SetSiblingIndex(prize->SiblingIndex());
    });
}

} // namespace game
