#include "levels/fog/Component_DeadFogDecoration.h"

#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"

namespace game {

REGISTER_COMPONENT(Component_DeadFogDecoration)

void Component_DeadFogDecoration::Show(bool show) {
    for (const auto& part : Owner()->Children()) part->SetActive(show);
}

engine::Routine
Component_DeadFogDecoration::PlayFxRoutine(engine::Ref<Component_DeadFogDecoration> decoration) {
    decoration->Show(true);
    if (decoration->DelaySeconds > 0) co_await engine::Seconds{decoration->DelaySeconds};
    if (!decoration || Game::GameState() != GameStateID::InLevel) co_return;
    if (!decoration->FogClearedEffect.empty())
        engine::Template::CreateAt(decoration->FogClearedEffect, decoration->Owner()->Position());
    decoration->Owner()->SetActive(false);
}

} // namespace game
