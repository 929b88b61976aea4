// Hit points of board objects that can be fought: damage, the health bar, and what a broken one leaves.

#include "board/GameActionHandler.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Looks.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/ObjectMarks.h"
#include "data/loot/LootTable.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "presentation/Flasher.h"
#include "presentation/HoldStill.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"

#include <fmt/format.h>

namespace game {

bool DrawnObject::DoDamage(float damage) {
    Flasher::FlashWhite(m_root);
    return UpdateHP(-damage);
}

bool DrawnObject::UpdateHP(float delta) {
    constexpr float k_noChange = 0.001f, k_dead = 0.01f;
    // What merges already counts for the result: its pieces would come besides.
    const bool isMerging = m_matchState == MatchStateID::Matching;
    if (Killed || isMerging || std::fabs(delta) < k_noChange) return false;
    HP += delta;
    if (HP <= k_dead) {
        HP = 0;
        DieFromNoHP();
        return true;
    }
    m_marks->ShowHealth();
    return false;
}

// --- The bar ---

Component_ProgressMeter* DrawnObject::AttachProgressBar(const std::string& barPrefabName,
                                                        bool searchForLabelToUpdate, float verticalOffset) {
    // The picture of a being comes after it.
    const float height = IsABeing() ? DrawnBounds().max.y - Y() : m_looks->height;
    return m_marks->AttachBar(barPrefabName, searchForLabelToUpdate, height + verticalOffset);
}

void DrawnObject::DetachProgressBar() {
    m_marks->DetachBar();
}
Component_ProgressMeter* DrawnObject::GetProgressBar() const {
    return m_marks->Bar();
}

// --- The end ---

void DrawnObject::DieFromNoHP() {
    Killed = true;
    GameActionHandler::RegisterAction(GameActionTypeID::DestroyFromNoHP, this, 1);
    const ItemSource source = ItemSource::FromLoot(GetOriginalPrefabName());
    if (LootTable* pieces = Definition->BreaksInto())
        for (int left = Definition->BreakIntoCountRange.Random(); left > 0; --left)
            CreateAtPointAndSwoopToFreeCell(pieces->DropPrefab(), Position2D(), source);
    const auto dropNearby = [&](LootTable* loot, int count) {
        for (; loot && count > 0; --count) loot->TryDropWithinRadius(*this, -1, true, source);
    };
    dropNearby(Definition->OnDefeated_Loot1.LootTable(), 1);
    dropNearby(Definition->OnDefeated_Loot2.LootTable(), Definition->OnDefeated_Loot2CountRange.Random());

    if (IsABeing()) HoldStill(0.03f);
    const engine::Vec3 place = DrawnObjectPosition();
    if (!Definition->DieVFXPrefabName.empty())
        engine::Template::CreateAt(Definition->DieVFXPrefabName, place);
    if (!Definition->SFX_Bundle_Destroyed.empty())
        AudioManager::PlayByName(Definition->SFX_Bundle_Destroyed, nullptr, place);
    if (!TrySetToSetToDying(DeathReasonID::NoHPLeft)) DestroyDrawnObject(DeathReasonID::NoHPLeft);
}

} // namespace game
