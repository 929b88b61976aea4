#include "levels/goals/Component_TomeTipObj.h"

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_TomeTipObj)

static const bool s_tipTap = CustomCalls::OnObject("CustomCall_TomeTipTapped", [](DrawnObject* object) {
    if (auto* tipObject = object->Get<Component_TomeTipObj>()) tipObject->DrawnObjectTapped();
});

void Component_TomeTipObj::BeginOnFirstFrame() {
    const Level* level = Game::CurrentLevel();
    if (!level) return; // an icon in a menu
    if (level->Data->TomeTipID.empty())
        return GuiManager::ErrorMessage(
            "TomeTipObj is reporting that there is no TomeTip set for this level in Level Data!");
    m_tomeTip = TomeTipManager::Tips[level->Data->TomeTipID];
    if (!m_tomeTip) return;
    UIUtils::SafeSetActive(m_bouncingArrow, level->Data->ShowArrowOnTomeTip && m_tomeTip->IsFresh());
    UpdateQuestionMarkAndEffectsState();
}

void Component_TomeTipObj::UpdateQuestionMarkAndEffectsState() {
    const bool isFresh = m_tomeTip->IsFresh();
    UIUtils::SafeSetActive(QuestionMark, isFresh);
    UIUtils::SafeSetActive(m_blockAllInputObject, isFresh && m_tomeTip->LockInput);
}

void Component_TomeTipObj::StopBlockingInput() {
    UIUtils::SafeSetActive(m_blockAllInputObject, false);
}

void Component_TomeTipObj::DrawnObjectTapped() {
    if (!m_tomeTip) return;
    m_tomeTip->Show(this);
    UIUtils::SafeSetActive(m_bouncingArrow, false);
    BouncingArrow::Disable(HelpArrowTypeID::TomeTipPointer);
}

void Component_TomeTipObj::CompletedTheTip() {
    auto* object = Get<DrawnObject>();
    object->Deselect();
    if (m_tomeTip->DeleteOnDone) object->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

} // namespace game
