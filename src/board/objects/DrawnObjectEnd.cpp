// How board objects leave the board, and what takes their place.

#include "board/objects/DrawnObject.h"

#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "board/objects/Lifetime.h"
#include "board/objects/Movement.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/object/Frame.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

namespace game {

using engine::Vec2;

void DrawnObject::DestroyDrawnObject(DeathReasonID reason) {
    if (m_life->hasLeftBoard) return;
    m_life->hasLeftBoard = true;
    if (!m_initialized) m_life->wasNeverOnBoard = true;
    m_deathReason = reason;
    if (DebugSwitches::PrintObjectDestruction)
        Globals::LogEngineMessage(fmt::format("Destroying{}: {} [GUID: {}] (Reason: {})",
                                              IsIcon ? " DrawnObject as Icon" : "", ToString(), m_guid,
                                              engine::EnumName(reason)));
    if (!IsIcon) {
        OnObjectDestroy(this);
        m_life->UntallyDragonPower();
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
    m_life->LeaveLists();
    engine::Tween::StopAll(Owner());
    engine::Tween::StopAll(m_localPositionAnimTarget);
    const bool wasPointedAt = HasTapArrow();
    Destroy(m_root.Get());
    if (!wasPointedAt) return;
    for (DrawnObject* waiting : All()) waiting->TryAddTapArrow(false);
}

void DrawnObject::DestroyDrawnObject_Immediate(DeathReasonID reason) {
    m_life->wasNeverOnBoard = true;
    DestroyDrawnObject(reason);
}

void DrawnObject::DestroyComponent() {
    m_life->hasLeftBoard = true;
    m_life->wasNeverOnBoard = !m_initialized;
    VacateMetaCell();
    m_life->LeaveLists();
    Destroy(this);
}

void DrawnObject::OnDestroyed() {
    if (m_life->hasLeftBoard || engine::Scene::IsChanging() || engine::Frame::IsQuitting()) return;
    // Its node went without it being told. The lists must not keep it.
    if (!IsIcon)
        GuiManager::ErrorMessage(
            "DrawnObject has been destroyed, but somehow DestroyDrawnObject() was never called on "
            "it: " +
            ToString() + " " + std::to_string(m_guid));
    m_life->wasNeverOnBoard = true;
    VacateMetaCell();
    m_life->LeaveLists();
}

DrawnObject* DrawnObject::DestroyAndReplaceWith(MatchObjectDefinition& kind, bool wasConstructed,
                                                const ItemSource& source, bool playSound) {
    if (IsDying()) return nullptr; // it was sold or used up
    if (kind.WidthInTiles > Definition->WidthInTiles || kind.HeightInTiles > Definition->HeightInTiles) {
        GuiManager::ErrorMessage("A drawn object (" + ToString() + ") can't be replaced by a larger one (" +
                                 kind.PrefabName + ")");
        return nullptr;
    }
    DrawnObject* created = Create(kind.PrefabName, source);
    if (!created) return nullptr;
    const Vec2 place = Position2D();
    MetaCell cells;
    if (created->RequiresCellPlacement()) {
        cells =
            m_targetMetaCell && m_targetMetaCell.CanBeOccupiedBy(*created) ? m_targetMetaCell : m_metaCell;
        if (!kind.IsSameSize(*Definition))
            cells = Board::Instance()->GetMetaCell_CenteredOn(cells ? cells.Center() : place, *created, true);
    }
    DestroyDrawnObject(DeathReasonID::Replaced);
    created->SetRootPosition(cells ? cells.Center() : place);
    if (cells && !cells.Occupied())
        created->OccupyMetaCell(cells);
    else if (created->RequiresCellPlacement()) // it was carried, or held over others
        created =
            Globals::MoveDropToFreeMetaCell_OrShoveIntoOrb(*created, true, ObjectPlacementMoveTypeID::Swoop);
    if (wasConstructed) GameActionHandler::RegisterAction(GameActionTypeID::Build, created, 1);
    if (!playSound) return created;
    try {
        ObjectAnim::PlayNewObjectAppear(*created);
        created->CreateMatchParticlesFor();
        created->PlayMatchCreatedSound();
    } catch (const std::exception& error) { // it is there all the same
        ErrorReporting::RecordException("DestroyAndReplace",
                                        std::string("A tween, particle, or sound threw an exception: ") +
                                            error.what());
    }
    return created;
}

} // namespace game
