/*
 * Switches sprites on and off to match the spawn charges that the parent object has left. The
 * first tick looks up the object and the sprites, and the whole owner is destroyed if there is
 * nothing finite to count or once the charges run out.
 */
#include "board/behaviours/SpawnVisualizer.h"

#include "board/behaviours/SpawnBehaviorDefinition.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(SpawnVisualizer)

bool SpawnVisualizer::Begin() {
    const engine::Object* object = Owner()->Parent();
    m_drawnObject = object ? object->Get<DrawnObject>() : nullptr;
    m_visualizers = Owner()->GetAllInChildren<engine::SpriteRenderer>();
    return m_drawnObject && !m_visualizers.empty() && !m_drawnObject->IsIcon &&
           m_drawnObject->Definition->SpawnsObjects() &&
           !m_drawnObject->Definition->SpawnDefinition->HasInfiniteSpawns();
}

void SpawnVisualizer::Tick() {
    // Begin runs again only while the reference to the object is empty. Its checks on the kind
    // therefore count once, at the start.
    if (!m_drawnObject && !Begin()) return Destroy(Owner());
    if (!m_drawnObject->IsInitialized()) return;
    const int left = m_drawnObject->m_spawnChargesLeft;
    if (left < 1) return Destroy(Owner());
    // With five sprites and 3 charges, indices 0 to 2 are on. More charges than sprites just leave
    // all of them on.
    for (std::size_t i = 0; i < m_visualizers.size(); ++i) m_visualizers[i]->SetEnabled(int(i) < left);
}

} // namespace game
