// The merging of a board object, as others see it.

#include "board/PlaceRules.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Looks.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "board/objects/merge/Merging.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "sound/AudioManager.h"

namespace game {

using engine::Template::CreateAt;

// --- Who merges with whom ---

bool DrawnObject::IsValidInputCategoryMatch(const DrawnObject& occupant) const {
    // Looks one way only: this object's recipe names the category, and the occupant's own recipe
    // isn't asked.
    const MatchRecipe* recipe = Definition->MatchRecipe.get();
    return recipe && recipe->HasInputCategory() && occupant.IsAlive() &&
           occupant.HasCategory(recipe->InputCategory());
}

// Reserves this object for the requester's merge. The match state itself is the claim: once it is
// ReservedForMatch, the state check refuses any further requester, so an object is promised to one
// merge at a time.
bool DrawnObject::TryClaimForMatch(DrawnObject& requester) {
    constexpr float k_swoopForceCompleteTolerance = 0.15f;
    if (this == &requester) return false;
    // One that the player has just dropped may land first. It may merge itself then.
    if (m_matchState == MatchStateID::SwoopingToCell && m_userDirectedOnGridSwoop && m_targetMetaCell &&
        Distance(Position2D(), m_targetMetaCell.Center()) <= k_swoopForceCompleteTolerance) {
        // Landing can change both cell and state. If the cell differs afterwards, the object was
        // on its way out of the place where it was found, so it can't be a partner there.
        // Otherwise the state that the landing left is judged below like any other.
        const MetaCell foundAt = m_metaCell;
        SwoopToCell_ForceComplete();
        if (m_metaCell != foundAt) return false; // it was leaving
    }
    // Only a resting object, or one held for a recheck, can be claimed. One in motion or already
    // claimed is refused without changing its state.
    if (m_matchState != MatchStateID::Idle && m_matchState != MatchStateID::ReservedForMatchRecheck)
        return false;
    if (WasUnlockedWithGems()) return false;
    SetMatchState(MatchStateID::ReservedForMatch);
    return true;
}

// --- Partners and the merge ---

void DrawnObject::CheckForMatchPartners() {
    m_merging->FindPartners();
}
void DrawnObject::CheckForMatchPartners_OffGrid() {
    m_merging->FindPartnersOffGrid();
}
bool DrawnObject::HasMatchPartners() const {
    return m_merging->HasPartners();
}
bool DrawnObject::EnoughMatchPartners() {
    return m_merging->HasEnoughPartners();
}
void DrawnObject::ClearMatchPartners() {
    m_merging->ReleasePartners();
}
bool DrawnObject::TryActivateMatch() {
    return m_merging->TryBegin();
}
bool DrawnObject::TryMergeWith(const std::vector<DrawnObject*>& partners) {
    return m_merging->TryBeginWith(partners);
}
bool DrawnObject::IsMatchLeader() const {
    return m_merging->IsLeader();
}

// --- Outputs appear ---

void DrawnObject::CreateMatchParticlesFor() const {
    const int level = Definition->ItemLevel;
    // Either the burst or its particle system may be missing. Then the colours, size and count are
    // skipped, but the dragon effect below still gets its turn.
    engine::Object* burst =
        CreateAt("ParticleRoot_MatchLow", DrawnObjectPosition() + engine::Vec3(0, 0, -0.5f));
    if (auto* particles = burst ? burst->GetInChildren<engine::ParticleSystem>() : nullptr) {
        if (m_looks->picture && m_looks->picture->sprite) {
            // The picture's colours are added to those that the burst already has, and don't
            // replace them.
            const std::vector<engine::Color>& own = m_looks->picture->sprite->colors;
            particles->colors.insert(particles->colors.end(), own.begin(), own.end());
        }
        // Size grows by a fifth per level: level 1 keeps 1.0, and level 6 gets 2.0.
        particles->ScaleBy(1 + float(level - 1) * 0.2f);
        // The count grows with the square of the level: level 1 adds none, level 3 adds 8 and
        // level 6 adds 35.
        particles->Emit(level * level - 1);
    }
    if (IsAMonster() && PlaceRules::Here().celebratesNewDragons)
        CreateAt("ParticleRoot_ShopBuyImpact", DrawnObjectPosition(), m_localPositionAnimTarget);
}

void DrawnObject::PlayMatchCreatedSound() const {
    // A sound of the kind's own wins. Without one, the shared bundle picks by item level.
    if (!Definition->SFX_UniqueAppearByMatchingSound.empty())
        AudioManager::PlayByName(Definition->SFX_UniqueAppearByMatchingSound, nullptr, DrawnObjectPosition());
    else
        AudioManager::PlayAt(SoundBundleId::SFX_Bundle_Match3_Object, SoundBundleMode::BasedOnItemLevel,
                             nullptr, DrawnObjectPosition(), Definition->ItemLevel);
}

} // namespace game
