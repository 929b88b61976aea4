// How board objects leave the board, and what takes their place.

#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObject.h"

#include "board/grid/Board.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/Movement.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "data/LootTable.h"
#include "engine/anim/Tween.h"
#include "engine/object/Frame.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "game/Game.h"
#include "levels/GameActionHandler.h"
#include "presentation/AudioManager.h"
#include "ui/GuiManager.h"

namespace game {

using engine::Vec2;

void DrawnObject::TriggerDeathLootTableAndKillMe() {
    if (m_deathReason == DeathReasonID::LifeTimedOut)
        GameActionHandler::RegisterAction(GameActionTypeID::DieFromTimeout, this, 1);
    const bool leavesSomething = m_deathReason == DeathReasonID::LifeTimedOut ||
                                 m_deathReason == DeathReasonID::HarvestedAway ||
                                 m_deathReason == DeathReasonID::Tapped;
    LootTable* loot = leavesSomething ? Definition->DeathLootTable() : nullptr;
    const std::string drop = loot ? loot->DropPrefab() : "";
    const Vec2 place = Position2D();
    const ItemSource source = ItemSource::FromLoot(GetOriginalPrefabName());
    DestroyDrawnObject(m_deathReason); // first, so that its cells are free again
    if (drop.empty()) return;
    CreateAtPointAndSwoopToFreeCell(drop, place, source);
    AudioManager::PlayAt(SoundClipId::SFX_ObjectGrowsOrMiscAppears, nullptr, engine::Vec3(place));
}

void DrawnObject::DestroyDrawnObject(DeathReasonID reason) {
    if (m_destroyedProperly) return;
    m_destroyedProperly = true;
    if (!m_initialized) m_destroyedImmediately = true;
    m_deathReason = reason;
    if (!IsIcon) {
        OnObjectDestroy(this);
        if (ShouldCountDragonPower() && m_dragonPowerTallied) BoardObjects::Here().AddDragonPower(-Definition->DragonPower);
    }
    m_matchState = MatchStateID::Death;
    if (reason != DeathReasonID::MasterMatched) ChainMatchInfo::ObjectFailedToChain(*this);
    if (!IsIcon && Definition && Definition->Event_DestroyedFunction)
        Definition->Event_DestroyedFunction(this, reason);

    StopBeingDropTarget();
    RemoveGreenArrow();
    m_targetMetaCell.UnhighlightAnyRedCells();
    VacateMetaCell();
    ClearMatchPartners();
    m_movement->ReleasePushed();
    RemoveHighlight();
    DetachProgressBar();
    RemoveFromCategoryLists();
    engine::Tween::StopAll(Owner());
    engine::Tween::StopAll(m_localPositionAnimTarget);
    Destroy(m_root.Get());
}

void DrawnObject::DestroyDrawnObject_Immediate(DeathReasonID reason) {
    m_destroyedImmediately = true;
    DestroyDrawnObject(reason);
}

void DrawnObject::DestroyComponent() {
    m_destroyedProperly = true;
    VacateMetaCell();
    RemoveFromCategoryLists();
    Destroy(this);
}

void DrawnObject::OnDestroyed() {
    if (m_destroyedProperly || engine::Scene::IsChanging() || engine::Frame::IsQuitting()) return;
    // Its node went without it being told. The lists must not keep it.
    if (!IsIcon)
        GuiManager::ErrorMessage(
            "DrawnObject has been destroyed, but somehow DestroyDrawnObject() was never called on "
            "it: " +
            ToString() + " " + std::to_string(m_guid));
    m_destroyedImmediately = true;
    VacateMetaCell();
    RemoveFromCategoryLists();
}

DrawnObject* DrawnObject::DestroyAndReplaceWith(MatchObjectDefinition& kind, bool wasConstructed,
                                                const ItemSource& source, bool playSound) {
    if (kind.WidthInTiles > Definition->WidthInTiles || kind.HeightInTiles > Definition->HeightInTiles) {
        GuiManager::ErrorMessage("A drawn object (" + ToString() + ") can't be replaced by a larger one (" +
                                 kind.PrefabName + ")");
        return nullptr;
    }
    DrawnObject* created = Create(kind.PrefabName, source);
    if (!created) return nullptr;
    Vec2 place = Position2D();
    MetaCell cells;
    if (created->RequiresCellPlacement()) {
        cells =
            m_targetMetaCell && m_targetMetaCell.CanBeOccupiedBy(*created) ? m_targetMetaCell : m_metaCell;
        if (!kind.IsSameSize(*Definition))
            cells = Board::Instance()->GetMetaCell_CenteredOn(cells ? cells.Center() : place, *created, true);
    }
    DestroyDrawnObject(DeathReasonID::Replaced);
    if (cells) {
        place = cells.Center();
        created->OccupyMetaCell(cells);
    }
    created->SetRootPosition(place);
    if (wasConstructed) GameActionHandler::RegisterAction(GameActionTypeID::Build, created, 1);
    if (playSound) {
        ObjectAnim::PlayNewObjectAppear(*created);
        created->CreateMatchParticlesFor();
        created->PlayMatchCreatedSound();
    }
    return created;
}

} // namespace game
