/*
 * Gives a board object another sprite once it has no taps left. The check runs at the tap call and
 * on the first frame, and nothing here changes the sprite back.
 */
#include "beings/projectiles/Component_RAMShip.h"

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_RAMShip)

static const bool s_shipTap = CustomCalls::OnObject("CustomCall_TapRAMShip", [](DrawnObject* object) {
    if (auto* ship = object->Get<Component_RAMShip>()) ship->UpdateSprite();
});

void Component_RAMShip::UpdateSprite() {
    if (Renderer && !Get<DrawnObject>()->HasTapsAvailable()) Renderer->sprite = Sprite;
}

} // namespace game
