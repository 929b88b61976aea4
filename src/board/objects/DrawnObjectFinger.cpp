// What the player's finger does with a board object: selecting, tapping, dragging and dropping it.

#include "analytics/Track.h"
#include "beings/dragons/Monster.h"
#include "board/GameActionHandler.h"
#include "board/PlaceRules.h"
#include "board/behaviours/Component_ConfirmButton.h"
#include "board/behaviours/Component_ObjectInfoBar.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/BoardEvents.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/HCUtils.h"
#include "board/objects/Lifetime.h"
#include "board/objects/Looks.h"
#include "board/objects/Movement.h"
#include "board/objects/ObjectPart.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/DropTargetInfo.h"
#include "board/objects/marks/ObjectMarks.h"
#include "board/touch/Component_DragMomentum.h"
#include "board/touch/InputManager.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "levels/fog/Component_KeyIndicator.h"
#include "levels/fog/Component_KeyObject.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

#include <utility>

namespace game {

using engine::Vec2;

// --- Selecting ---

static void ShowTipAboutKind(const DrawnObject& object) {
    const MatchObjectDefinition& kind = *object.Definition;
    const bool isUsedUp = object.m_tapsLeft < 1 && !kind.InfiniteTaps;
    if (!kind.Draggable && !object.IsAnEnemy() && !kind.InfiniteTaps) // those answer the tap themselves
        TomeTipManager::ShowGameTip(GameTipTypeID::Tip_ImmovableObjects);
    else if (kind.Draggable && !kind.Matchable() && isUsedUp && DrawnObject::GetObjectCountOfType(kind) >= 3)
        TomeTipManager::ShowGameTip(GameTipTypeID::Tip_NonMatchingObjects);
}

void DrawnObject::Select() {
    if (CameraManager* camera = CameraManager::Instance()) camera->ClearFollowTarget();
    if (!BoardHooks::MayBeSelected(*this)) return;
    m_selected = true;
    GameActionHandler::RegisterAction(GameActionTypeID::Select, this, 1);
    ObjectAnim::PlayGrabbed(*this);
    AudioManager::PlayAt(SoundClipId::SFX_SelectObject1, Owner(), DrawnObjectPosition());
    if (!Definition->HideInfoAndHighlight) {
        HighlightGreen();
        Component_ObjectInfoBar::ShowFor(*this);
        if (PlaceRules::Here().explainsImmovableKinds) ShowTipAboutKind(*this);
    }
    if (!Definition->Selected_GameTip.empty()) TomeTipManager::ShowDialog(Definition->Selected_GameTip);
    for (ObjectPart* part : Owner()->GetAll<ObjectPart>()) part->OnSelected();
}

static void TellWhyKeyholeTakesNoKey(const MetaCell& target) {
    if (!target || !target.Anchor()->IsLockedKeyhole()) return;
    const Component_KeyObject* silhouette = target.Anchor()->KeyObjectSilhoutte;
    if (!silhouette || !silhouette->keyIndicator) return;
    if (target.Dead())
        silhouette->keyIndicator->ShowDeadInfoPopup();
    else
        silhouette->keyIndicator->ShowInfoPopup();
}

void DrawnObject::Deselect() {
    MasterObjectMover::Instance().DeselectIfActiveObject(this, true);
    m_selected = false;
    Component_ObjectInfoBar::ObjectDeselected(*this);
    RemoveHighlight();
    m_targetMetaCell.UnhighlightAnyRedCells();
    if (IsFlyingToUI() || IsDying()) return;
    if (m_targetMetaCell != m_metaCell && !m_targetMetaCell.CanBeOccupiedBy(*this)) {
        TellWhyKeyholeTakesNoKey(m_targetMetaCell);
        if (!m_cloudIsleTarget && !m_movement->TryPushOthersAway()) m_movement->ReturnFromBadPlace();
        return;
    }
    // One that others hold or that is on its way comes to rest by itself.
    if (m_matchState == MatchStateID::Idle || m_matchState == MatchStateID::PostSwoopStillSelected)
        m_movement->Settle();
}

// --- Highlights ---

void DrawnObject::HighlightGreen() {
    m_marks->Highlight();
}
void DrawnObject::RemoveHighlight() {
    m_marks->RemoveHighlight();
}

// --- Tapping ---

void DrawnObject::Tapped() {
    const char* onlyKind = PlaceRules::Here().onlyTappedKind;
    const bool held =
        onlyKind && GetOriginalPrefabName() != onlyKind && m_metaCell && m_metaCell.Anchor()->IsSticky;
    if (!InTappableState() || held) return;
    if (Definition->ConfirmOnTap && Game::TapConfirmSettingOn)
        Component_ConfirmButton::ShowFor(*this);
    else
        ConfirmedTap();
}

void DrawnObject::ConfirmedTap() {
    TriggerTapBehavior();
    if (Definition->DragonBreakable && AvailableForGeneralUse())
        Monster::TrySendAttackerToTarget(*this);
    else if (Definition->DragonBreakable && Dead())
        FloatingText::CreateInfoText(Localization::Translate("Script/Info_DeadLand"), InfoTextColorID::Red,
                                     *this);
    TryRemoveTapArrow();
    if (!Definition->ShowTapArrowBeforeFirstTap || std::exchange(Definition->EverTapped, true)) return;
    for (DrawnObject* waiting : All()) waiting->TryAddTapArrow(false);
}

void DrawnObject::DoubleTapped() {
    constexpr int k_secondsTimeoutAfterTapToActivateBeforeDoubleTapSendsDragon = 2;
    if (Definition->ConfirmOnTap && Game::TapConfirmSettingOn) return;
    TriggerTapBehavior();
    if (m_life->lastActivation && m_life->lastActivation->GetElapsedSecondsSince() <=
                                      k_secondsTimeoutAfterTapToActivateBeforeDoubleTapSendsDragon)
        return;
    Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(*this);
}

void DrawnObject::TapPaymentConfirmed() {
    if (!OnTapRequiresPayment()) return;
    const int cost = Definition->OnTapGemCost();
    const Price price{CurrencyID::Premium, cost, EnumEconSpendType::UNLOCK, Definition, std::int64_t(m_guid)};
    if (!price.TryPay())
        return GuiManager::ErrorMessage(fmt::format(
            "Somehow confirmed a tap unlock payment when it wasn't affordable. Cost: {} Premium", cost));
    if (HCUtils::IsGemLockedChest(*this))
        VGAnalyticsHelper::SendChestEvent("unlock", Game::CurrentLevel()->ID, *this);
    BoardHooks::UnlockedForGems()(*this, cost);
    Track::SpendGems_UnlockChest(cost);
    m_onTapCostPaid = true;
    TryRemoveLock(true);
}

std::string DrawnObject::GetDescriptionForInfoBar() const {
    std::string text = Definition->DescriptionShort_Base();
    for (const ObjectPart* part : Owner()->GetAll<ObjectPart>()) part->Describe(text);
    return text;
}

// --- Dragging ---

bool DrawnObject::Dragging_CanBeMovedMOM(bool inBoard) const {
    if (!m_movement->isDragEnabled) return false;
    if (m_matchState == MatchStateID::Idle) return true;
    // One that is on its way to the cloud isle.
    return m_matchState == MatchStateID::PostSwoopStillSelected && !inBoard && BoardHooks::MayLeaveBoard();
}

void DrawnObject::ToggleDragEnabled(bool enabled) {
    if (auto* momentum = Get<Component_DragMomentum>()) momentum->ToggleDragEnabled(enabled);
    m_movement->isDragEnabled = enabled;
}

void DrawnObject::OnDrag(Vec2 delta) {
    WakeUp(true);
    if (auto* momentum = Get<Component_DragMomentum>()) momentum->OnDrag(delta.x, delta.y);
    if (!RequiresCellPlacement()) CheckForMatchPartners_OffGrid();
    if (EnoughMatchPartners()) return; // a merge comes before anything else
    DrawnObject* target = GetDropTarget();
    if (!target || !UpdateDragTargetFeedback(target)) HideDropTargetHighlightAndInfo();
}

void DrawnObject::PlayerDroppedFromDrag() {
    ++LevelUtils::levelStats.movesCount;
    m_movement->fallsFromHand = true;
    if (auto* momentum = Get<Component_DragMomentum>()) momentum->DragReleased();
    const Board& board = *Board::Instance();
    if (RequiresCellPlacement()) {
        if (m_targetMetaCell && !board.InBounds_WorldSpace(Position2D(), true)) {
            SetMatchState(MatchStateID::SwoopingToCell);
            m_userDirectedOnGridSwoop = true;
        }
    } else if (!Definition->CanDropFarOutOfBounds && !board.InWideBounds_WorldSpace(m_root->Position())) {
        SwoopToFreeMetaCell();
    }
    m_targetMetaCell.TryOccupantConsume(*this);
    if (!EnoughMatchPartners()) CheckForDropOnMonsterActionTarget();
    HideDropTargetHighlightAndInfo();
}

// --- What it is dropped on ---

static engine::Ref<engine::Object> s_dropTargetHighlight; // named as its template
static engine::Ref<DrawnObject> s_dropTargetMostRecentTarget;

static DrawnObject* FindDropTarget(const DrawnObject& dropped, Vec2 point) {
    DrawnObject* front = nullptr;
    for (DrawnObject* object : Globals::GetObjectsUnderWorldPoint(point.x, point.y))
        if (object != &dropped && !object->IsAMonster() && (!front || object->Z() < front->Z()))
            front = object;
    if (front) return front;
    const Cell* cell = Board::Instance()->GetCell(point);
    return cell ? cell->Occupant() : nullptr;
}

DrawnObject* DrawnObject::GetDropTarget() const {
    DrawnObject* underFinger = FindDropTarget(*this, InputManager::MouseFingerPositionWorldSpace().XY());
    if (underFinger && underFinger->HasActionsAvailable(AutonomyLevelID::UserDirected)) return underFinger;
    DrawnObject* above = FindDropTarget(*this, Position2D() + Vec2{0, m_looks->height});
    // On dead land nothing has work, and he is told so.
    return underFinger && underFinger->Dead() && (!above || above->Dead()) ? underFinger : above;
}

void DrawnObject::CheckForDropOnMonsterActionTarget() {
    if (!IsAMonster() || m_matchState != MatchStateID::Idle) return;
    if (DrawnObject* target = GetDropTarget()) DroppedOnPotentialActionObject(*target);
}

void DrawnObject::ShowDropTargetHighlight(DrawnObject& dropTarget, const std::string& infoText) {
    const std::string prefab = ObjectMarks::HighlightPrefabFor(dropTarget, "Blue");
    if (!s_dropTargetHighlight || s_dropTargetHighlight->Name() != prefab) {
        Destroy(s_dropTargetHighlight.Get());
        s_dropTargetHighlight = engine::Template::Create(prefab);
    }
    if (s_dropTargetHighlight) {
        s_dropTargetHighlight->SetActive(true);
        s_dropTargetHighlight->SetPosition(dropTarget.Root()->Position());
    }
    s_dropTargetMostRecentTarget = &dropTarget;
    const engine::Bounds bounds = dropTarget.DrawnBounds();
    DropTargetInfo::Show({bounds.Center().x, bounds.max.y, dropTarget.Z()}, infoText);
}

void DrawnObject::HideDropTargetHighlightAndInfo() {
    if (s_dropTargetHighlight) s_dropTargetHighlight->SetActive(false);
    DropTargetInfo::Hide();
    s_dropTargetMostRecentTarget = nullptr;
}
void DrawnObject::StopBeingDropTarget() {
    if (s_dropTargetMostRecentTarget.Get() == this) HideDropTargetHighlightAndInfo();
}

} // namespace game
