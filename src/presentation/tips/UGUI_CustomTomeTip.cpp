#include "presentation/tips/UGUI_CustomTomeTip.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/Tween.h"
#include "engine/content/DataAsset.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "presentation/tips/ObjectsRegisterHandler.h"
#include "ui/UIUtils.h"

namespace game {

using engine::Tween;
using engine::Vec2;
using engine::Vec3;

REGISTER_COMPONENT(UGUI_CustomTomeTip)

void UGUI_CustomTomeTip::Fill(const TomeTipDefinition& definition) {
    const std::string& places = definition.Data->CinematicsID;
    if (!places.empty()) m_places = engine::LoadDataAsset<UGUI_CustomTomeTip_MovePositions>(places);
    UGUI_TomeTip::Fill(definition);
}

static void Place(engine::Object* object, Vec2 place) {
    if (place != Vec2{}) object->SetLocalPosition(Vec3(place));
}

void UGUI_CustomTomeTip::ShowPage() {
    UGUI_TomeTip::ShowPage();
    const std::size_t page = std::size_t(Tip().PageNumber() - 1);
    if (!m_places || page >= m_places->MovePositions.size()) return;
    const TomeTipPagePlace& place = m_places->MovePositions[page];
    if (!place.HUDIconPivotName.empty())
        m_pointedObject = ObjectsRegisterHandler::GetObject(place.HUDIconPivotName);
    Tween::StopAll(SpeakerPosition);
    if (page == 0 || place.Dragon == Vec2{}) return Arrive(place);
    TextBoxPosition->SetActive(false);
    Tween::MoveTo(SpeakerPosition, place.Dragon, _speakerLerpDuration)
        .With(engine::Ease::InOutQuad)
        .OnComplete([this, place] { Arrive(place); });
}

void UGUI_CustomTomeTip::Arrive(const TomeTipPagePlace& place) {
    TextBoxPosition->SetActive(true);
    Place(SpeakerPosition, place.Dragon);
    Place(TextBoxPosition, place.Textbox);
    UIUtils::SafeSetActive(SpeechTip, place.ShowsSpeechTip);
    if (SpeechTip) Place(SpeechTip, place.SpeechTip);
    UIUtils::SafeSetActive(TooltipArrow, place.ShowsArrow);
    if (!m_pointedObject) return;
    m_pointedObject->ExecuteOnStartStep();
    if (!TooltipArrow) return;
    const Vec3 anchor = TextBoxPosition->ToLocal(m_pointedObject->Position());
    TooltipArrow->SetLocalPosition({anchor.x, TooltipArrow->LocalPosition().y, 0});
}

void UGUI_CustomTomeTip::LeavePage() {
    if (m_pointedObject) m_pointedObject->ExecuteOnEndStep();
    m_pointedObject = nullptr;
}

} // namespace game
