#include "board/behaviours/LootOrb.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "presentation/AudioManager.h"

#include <utility>

namespace game {

REGISTER_COMPONENT(LootOrb)

DrawnObject* LootOrb::Create(std::vector<std::string> kindsInside, const ItemSource& source) {
    DrawnObject* orb = DrawnObject::Create("Loot_Orb_1_Root", source);
    if (orb) orb->Owner()->GetOrAdd<LootOrb>()->m_inside = std::move(kindsInside);
    return orb;
}

DrawnObject* LootOrb::CreateFromInstance(DrawnObject& object, bool playSound) {
    DrawnObject* orb = Create({object.GetOriginalPrefabName()}, object.Source());
    if (!orb) return nullptr;
    orb->SetRootPosition(object.Position2D());
    ObjectAnim::PlayNewObjectAppear(*orb);
    if (playSound)
        AudioManager::PlayAt(SoundClipId::SFX_ObjectGrowsOrMiscAppears, orb->Owner(),
                             orb->DrawnObjectPosition());
    return orb;
}

void LootOrb::Open() {
    auto* orb = Get<DrawnObject>();
    for (const std::string& kind : std::exchange(m_inside, {}))
        DrawnObject::CreateAtPointAndSwoopToFreeCell(kind, orb->Position2D(), orb->Source());
    orb->TrySetToSetToDying(DeathReasonID::Tapped);
}

} // namespace game
