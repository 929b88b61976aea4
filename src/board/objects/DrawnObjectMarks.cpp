// What a board object shows of itself: lock, arrows and label, and the gate its light.

#include "board/PlaceRules.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/Component_ObjectLabel.h"
#include "board/objects/marks/ObjectMarks.h"
#include "board/view/CameraManager.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_FogArea.h"
#include "presentation/HoldStill.h"
#include "ui/hud/HudFrame.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace game {

using engine::Template::CreateAt;

// --- Lock and arrow ---

void DrawnObject::TryAddLock() {
    if (OnTapRequiresPayment() || BoardHooks::MustBeBought(*Definition)) m_marks->AddLock();
}
void DrawnObject::TryRemoveLock(bool playUnlockVFXandAudio) {
    m_marks->RemoveLock(playUnlockVFXandAudio);
}

// One of a kind teaches what a tap does. In the camp the next kind waits for that.
static bool IsAnotherPointedAt(const MatchObjectDefinition& kind) {
    return std::ranges::any_of(Game::InHomeCampArea() ? DrawnObject::All() : DrawnObject::ObjectsOfKind(kind),
                               std::mem_fn(&DrawnObject::HasTapArrow));
}

void DrawnObject::TryAddTapArrow(bool showEvenIfItemTypeHadArrowBefore) {
    if (m_marks->HasTapArrow() || !Definition->TapBehavior || !HasTapsAvailable() || Dead() ||
        m_matchState == MatchStateID::BeingCarried || !PlaceRules::Here().showsTapArrows)
        return;
    if (!showEvenIfItemTypeHadArrowBefore &&
        (!Definition->ShowTapArrowBeforeFirstTap || Definition->EverTapped ||
         Component_FogArea::AnyCallsForTap() || IsAnotherPointedAt(*Definition)))
        return;
    m_marks->PutTapArrow("TapArrow_Root");
}
bool DrawnObject::TryAddDoubleTapArrow() {
    if (Dead() || m_matchState == MatchStateID::BeingCarried) return false;
    TryRemoveTapArrow();
    return m_marks->PutTapArrow("DoubleTapArrow_Root");
}
void DrawnObject::TryRemoveTapArrow() {
    m_marks->RemoveTapArrow();
}
bool DrawnObject::HasTapArrow() const {
    return m_marks->HasTapArrow();
}

// On an upright screen or a large land it may stand far outside, and the headline of the victory hangs in the
// upper middle.
static void GlideIntoView(const DrawnObject& gate) {
    constexpr float k_headlineReachesDown = 0.35f, k_headlineReachesOut = 0.45f; // of the screen's height
    CameraManager& camera = *CameraManager::Instance();
    const engine::Vec2 place = camera.Camera()->WorldToScreen(gate.DrawnCenter());
    const auto width = float(engine::Screen::Width()), height = float(engine::Screen::Height());
    const bool isCovered = place.y > height * (1 - k_headlineReachesDown) &&
                           std::abs(place.x - width / 2) < height * k_headlineReachesOut;
    if (isCovered || HudFrame::SignVisibility(place) < 1) camera.SwoopTo(gate.DrawnCenter().XY());
}

// Light gathers in the gate, and a beam rises.
void DrawnObject::WakeWinObjects() {
    const MatchObjectDefinition* gate =
        MatchObjectDefinition::Find(Game::CurrentLevel()->Data->LevelCompletion_PrefabName);
    if (!gate) return;
    for (DrawnObject* object : ObjectsOfKind(*gate)) {
        CreateAt("ParticleRoot_GateWakes", object->DrawnObjectPosition());
        object->Owner()->GetOrAdd<engine::ClipPlayer>()->Play("swells");
        ObjectAnim::ShakeCamera_VerticalImpact();
    }
    if (!ObjectsOfKind(*gate).empty()) GlideIntoView(*ObjectsOfKind(*gate).front());
    HoldStill(0.08f);
}

void DrawnObject::SetLabel(const std::string& termOrText) {
    m_marks->SetLabel(termOrText);
}
Component_ObjectLabel* DrawnObject::ObjectLabel() const {
    return m_marks->Label();
}

} // namespace game
