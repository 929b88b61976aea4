#include "board/objects/marks/Decorations.h"

#include "board/objects/DrawnObject.h"
#include "data/Globals.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "ui/GuiManager.h"

namespace game {

using engine::SpriteRenderer;

REGISTER_COMPONENT(Component_ObjectContainer)
REGISTER_COMPONENT(ChristmasHat)
REGISTER_COMPONENT(ShadowCompanion)
REGISTER_COMPONENT(Component_RandomizedSprite)
REGISTER_COMPONENT(Component_Detachable)
REGISTER_COMPONENT(LockedChestTestGraphicSwap)
REGISTER_COMPONENT(Component_LifeAppointment)
REGISTER_COMPONENT(DrawnObjectDebugTool)
REGISTER_COMPONENT(InnerSprite)
REGISTER_COMPONENT(SceneObjectContainer)

void Component_ObjectContainer::SetUpOnCreate() {
    const engine::Object* parent = Owner()->Parent();
    m_owner = parent ? parent->Get<DrawnObject>() : nullptr;
    if (m_owner)
        m_owner->ObjContainer = this;
    else
        GuiManager::ErrorMessage("Component_ObjectContainer is trying to find its DrawnObject but it cannot "
                                 "find it. Make sure this is "
                                 "exactly one step below the DrawnObject in the hierarchy, or update the "
                                 "functionality of how we search "
                                 "for the DrawnObject.");
}
void Component_ObjectContainer::SetActive(bool active) {
    if (m_object) m_object->SetActive(active);
}

void ChristmasHat::SetUpOnCreate() {
    constexpr int DECEMBER = 12;
    const auto today = VGDate::FromUnixTime(VGDate::CurrentUnixTimeInS_Synced());
    Owner()->SetActive((today.Month() == DECEMBER) != IsForOtherMonths);
}

void ShadowCompanion::SetUpOnCreate() {
    m_caster = Owner()->GetInParents<DrawnObject>();
}
void ShadowCompanion::AfterTick() {
    if (!m_caster || m_caster->IsIcon || !m_caster->Root()) return;
    const engine::Vec3 place = Owner()->Parent()->Position();
    Owner()->SetPosition({place.x, m_caster->Y(), place.z});
    Owner()->SetRotation({});
}
void ShadowCompanion::TurnOffShadow() {
    Owner()->SetActive(false);
}
void ShadowCompanion::TurnOnShadow() {
    Owner()->SetActive(true);
}

void Component_RandomizedSprite::SetUpOnCreate() {
    if (spriteRenderer && !sprites.empty()) spriteRenderer->sprite = Globals::RandomElement(sprites);
}

void Component_Detachable::Detach() {
    Destroy(Owner());
}

void LockedChestTestGraphicSwap::Init() {
    const engine::Object* chest = Owner()->Parent();
    originalArt = chest ? chest->Get<SpriteRenderer>() : nullptr;
    newArt = Get<SpriteRenderer>();
    if (!newArt)
        GuiManager::ErrorMessage(
            "Could not get new chest art! We need it set, as this is the new default! chest: " +
            (chest ? chest->Name() : ""));
    SetChestGraphic();
}

void LockedChestTestGraphicSwap::SetChestGraphic() {
    if (originalArt) originalArt->SetEnabled(false);
    if (newArt) newArt->SetEnabled(true);
}

// Once more in the first frames, after everything else that dresses the chest.
void LockedChestTestGraphicSwap::Tick() {
    SetChestGraphic();
    if (++m_updatedFrames == 2) SetEnabled(false);
}

void Component_LifeAppointment::SetUpOnCreate() {
    engine::Log::Error("Component_LifeAppointment is deprecated: " + Name());
}

} // namespace game
