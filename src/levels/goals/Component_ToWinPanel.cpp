#include "levels/goals/Component_ToWinPanel.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "game/Game.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/ends/LastStars.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/widgets/Component_NGUI_UITransition.h"

#include <algorithm>
#include <utility>

namespace game {

REGISTER_COMPONENT(Component_ToWinPanel)
REGISTER_COMPONENT(HUD_Button_LevelObjective)

static const HudButton
    s_objectiveButton({.look = "hud/Objective",
                       .group = HudGroup::Goals,
                       .order = 1,
                       .places = {HudButtonInfo::InNormalLevel, HudButtonInfo::InChallengeLevel}});

// So that the back key closes the panel before it offers to leave the level.
void Component_ToWinPanel::SetUpOnCreate() {
    Owner()->GetOrAdd<CloseWithBackButton>()->HideCallback = {this, &Component_ToWinPanel::Hide};
}

// It may stand far outside. Of several, the nearest that still sleeps counts. In the middle of the screen the
// panel doesn't cover it.
static void LookFor(const MatchObjectDefinition& kind) {
    CameraManager& camera = *CameraManager::Instance();
    const DrawnObjectLists::Objects& all = DrawnObject::ObjectsOfKind(kind);
    if (all.empty() || camera.isLocked) return;
    const engine::Vec3 place =
        std::ranges::min(all, {}, [&](const DrawnObject* object) {
            return std::pair(!object->Dead(), Distance(object->Position2D(), camera.Position2D()));
        })->DrawnCenter();
    if (!camera.Sees(place)) camera.SwoopTo(place.XY());
}

void Component_ToWinPanel::Show() {
    const Level* level = Game::CurrentLevel();
    const MatchObjectDefinition* object =
        level ? MatchObjectDefinition::Find(level->Data->LevelCompletion_PrefabName) : nullptr;
    if (!object) return;
    if (m_drawnIcon_winObject) m_drawnIcon_winObject->CreateLayeredObject(object->PrefabName, true);
    const char* title =
        object->HasChain ? "Script/ToWin_Make_Title" : "Script/ToWin_Title"; // it isn't there yet
    UIUtils::SafeSetText(m_label_title, Localization::Translate(title));
    UIUtils::SafeSetText(m_label_count, std::to_string(level->Data->LevelCompletion_PrefabAmount));
    UIUtils::SafeSetText(m_label_objectName, object->Name());
    Get<Component_NGUI_UITransition>()->Show(true);
    LookFor(*object);
}
void Component_ToWinPanel::Hide() {
    Get<Component_NGUI_UITransition>()->Hide();
}
// Whoever plays on has read it.
void Component_ToWinPanel::Tick() {
    if (MasterObjectMover::IsDraggingObject()) Hide();
}

// The first level explains itself.
void HUD_Button_LevelObjective::OnLevelLoaded() {
    const LevelData& level = *Game::CurrentLevel()->Data;
    if (Icon && level.HasWinCondition()) Icon->CreateLayeredObject(level.LevelCompletion_PrefabName, true);
    Owner()->SetActive(level.HasWinCondition() && level.LevelID != Globals::k_firstLevelID &&
                       !level.IsEventLevel());
}
void HUD_Button_LevelObjective::OnLevelWin() {
    HUD_ContainerItem::OnLevelWin();
    InLevel_UIEventHandler::HideToWinInfoPanel();
}
void HUD_Button_LevelObjective::Tick() {
    UIUtils::SafeSetActive(ToWinGoalStar_GlowRays, VictoryWaits());
}
void HUD_Button_LevelObjective::OnClick_ToWinButton() {
    InLevel_UIEventHandler::ToWinGoal_InfoPanelToggle();
}

} // namespace game
