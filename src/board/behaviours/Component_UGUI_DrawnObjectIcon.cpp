#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"

#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/IdleAnim.h"
#include "data/Globals.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_DrawnObjectIcon)

void Component_UGUI_DrawnObjectIcon::SetUpOnCreate() {
    CanvasPart::SetUpOnCreate();
    if (!PrefabName.empty()) CreateLayeredObject(PrefabName);
}

DrawnObject* Component_UGUI_DrawnObjectIcon::Shown() const {
    const auto* holder = Get<Component_NGUI_DrawnObjectIcon>();
    return holder ? holder->DrawnObj() : nullptr;
}

DrawnObject* Component_UGUI_DrawnObjectIcon::CreateLayeredObject(const std::string& prefabName,
                                                                 const Look& look) {
    auto* holder = Owner()->GetOrAdd<Component_NGUI_DrawnObjectIcon>();
    DrawnObject* icon =
        DrawnObject::CreateIcon_ForNGUI(prefabName, {.container = holder,
                                                     .anchorToBottomOfBounds = false,
                                                     .removeParticleSystems = look.removeParticleSystems});
    if (!icon) return nullptr;
    if (holder->m_scale != look.scale) holder->SetIconScale(look.scale);
    if (look.removeShadows) Globals::RemoveShadows(*icon->Root());
    if (look.killTweens)
        for (IdleAnim* anim : icon->Root()->GetAllInChildren<IdleAnim>()) anim->DisableAnim();
    return icon;
}

void Component_UGUI_DrawnObjectIcon::Unload() {
    if (auto* holder = Get<Component_NGUI_DrawnObjectIcon>()) holder->ClearDrawnObject();
}

template <class Change> static void ChangeSprites(DrawnObject* shown, Change change) {
    if (!shown) return;
    for (engine::SpriteRenderer* sprite : shown->Root()->GetAllInChildren<engine::SpriteRenderer>())
        change(*sprite);
}
void Component_UGUI_DrawnObjectIcon::SetColor(engine::Color color) {
    ChangeSprites(Shown(), [&](engine::SpriteRenderer& sprite) { sprite.color = color; });
}
void Component_UGUI_DrawnObjectIcon::SetAlpha(float alpha) {
    ChangeSprites(Shown(), [&](engine::SpriteRenderer& sprite) { sprite.SetAlpha(alpha); });
}
void Component_UGUI_DrawnObjectIcon::SetMaterial(const engine::MaterialPtr& material) {
    ChangeSprites(Shown(), [&](engine::SpriteRenderer& sprite) { sprite.material = material; });
}

} // namespace game
