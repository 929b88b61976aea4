/*
 * Puts a small question over an object whose tap needs confirming. ShowFor creates the bubble and
 * remembers the object, Clicked passes the confirmed tap on to it, and OnHide removes the bubble,
 * with or without a click.
 */
#include "board/behaviours/Component_ConfirmButton.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"

namespace game {

REGISTER_COMPONENT(Component_ConfirmButton)

void Component_ConfirmButton::ShowFor(DrawnObject& object) {
    constexpr float k_NGUItoWorldScale = 0.004166667f;
    engine::Object* bubble = engine::Template::Create("NGUI_InWorld_Confirmation", Board::InWorldUIRoot());
    auto* button = bubble ? bubble->Get<Component_ConfirmButton>() : nullptr;
    // Without a button nobody could agree, so the tap counts as confirmed at once.
    if (!button) return object.ConfirmedTap();
    button->forObject = &object;
    bubble->SetLocalScale({k_NGUItoWorldScale, k_NGUItoWorldScale, 1});
    bubble->SetPosition({object.X(), engine::BoundsOf(*object.Root()).max.y, 0});
    engine::Tween::PunchScale(bubble, {0.00025f, 0.00025f}, 1).Named("PunchConfirmPopup");
}

void Component_ConfirmButton::Clicked() {
    // The object may be gone by now; then the bubble just closes.
    if (forObject) forObject->ConfirmedTap();
    OnHide();
}
void Component_ConfirmButton::OnHide() {
    Destroy(Owner());
}

} // namespace game
