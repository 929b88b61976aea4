/*
 * Lays out each page of a tip from a list of places loaded by Fill, measured from an interface
 * piece if the page names one. ShowPage finds the page's place and either flies the speaker there
 * or goes straight to Arrive, which sets the text box, the speech tip and the arrow and starts the
 * step of the piece pointed at. LeavePage undoes that last part and has to come before the next
 * page replaces m_pointedObject.
 */
#include "presentation/tips/UGUI_CustomTomeTip.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/Tween.h"
#include "engine/content/DataAsset.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "presentation/tips/ObjectsRegisterHandler.h"
#include "ui/UIUtils.h"

#include <algorithm>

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

// In the owner's local coordinates; zero when nothing is pointed at, so that places then count
// from the owner itself.
Vec2 UGUI_CustomTomeTip::Origin() const {
    return m_pointedObject ? Owner()->ToLocal(m_pointedObject->Position()).XY() : Vec2{};
}

// An upright one is narrow.
Vec2 UGUI_CustomTomeTip::KeepOnScreen(Vec2 textBox) const {
    constexpr float k_margin = 8;
    // In an owner 400 wide a box of 300 leaves 100 free, so x may go 42 either way and 60 becomes
    // 42. A box too wide for the margins gets x = 0.
    const float free =
        engine::RectTransform::Of(Owner())->Width() - engine::RectTransform::Of(TextBoxPosition)->Width();
    const float most = std::max(0.f, free / 2 - k_margin);
    return {std::clamp(textBox.x, -most, most), textBox.y};
}

void UGUI_CustomTomeTip::ShowPage() {
    UGUI_TomeTip::ShowPage();
    // Page numbers start at 1, the list at 0. Pages beyond its end keep the layout they have.
    const std::size_t page = std::size_t(Tip().PageNumber() - 1);
    if (!m_places || page >= m_places->MovePositions.size()) return;
    const TomeTipPagePlace& place = m_places->MovePositions[page];
    if (!place.HUDIconPivotName.empty()) {
        m_pointedObject = ObjectsRegisterHandler::GetObject(place.HUDIconPivotName);
        if (!m_pointedObject) return; // there is nothing to fly to
    }
    Tween::StopAll(SpeakerPosition);
    // A place of (0,0) means that none is set, here and in Arrive. The first page has no earlier
    // spot to fly from.
    if (page == 0 || place.Dragon == Vec2{}) return Arrive(place);
    TextBoxPosition->SetActive(false);
    // The lambda holds a copy of the place, as it runs only when the flight is over. The text box
    // stays hidden until then.
    Tween::MoveTo(SpeakerPosition, Origin() + place.Dragon, _speakerLerpDuration)
        .With(engine::Ease::InOutQuad)
        .OnComplete([this, place] { Arrive(place); });
}

void UGUI_CustomTomeTip::Arrive(const TomeTipPagePlace& place) {
    TextBoxPosition->SetActive(true);
    if (place.Dragon != Vec2{}) SpeakerPosition->SetLocalPosition(Vec3(Origin() + place.Dragon));
    if (place.Textbox != Vec2{})
        TextBoxPosition->SetLocalPosition(Vec3(KeepOnScreen(Origin() + place.Textbox)));
    UIUtils::SafeSetActive(SpeechTip, place.ShowsSpeechTip);
    if (SpeechTip && place.SpeechTip != Vec2{}) SpeechTip->SetLocalPosition(Vec3(place.SpeechTip));
    UIUtils::SafeSetActive(TooltipArrow, place.ShowsArrow);
    if (!m_pointedObject) return;
    m_pointedObject->ExecuteOnStartStep();
    auto* button = m_pointedObject->Get<engine::Button>();
    // Only on the last page does a tap on the real button count for the tip, too; LeavePage takes
    // the handler off again.
    if (button && Tip().OnLastPage()) button->clicked += {this, &UGUI_CustomTomeTip::Tapped};
    if (!TooltipArrow) return;
    // Measured inside the text box, so the box must have its final position by now. The arrow
    // slides along x only and keeps its height.
    const Vec3 anchor = TextBoxPosition->ToLocal(m_pointedObject->Position());
    TooltipArrow->SetLocalPosition({anchor.x, TooltipArrow->LocalPosition().y, 0});
}

void UGUI_CustomTomeTip::LeavePage() {
    if (!m_pointedObject) return;
    if (auto* button = m_pointedObject->Get<engine::Button>())
        button->clicked -= {this, &UGUI_CustomTomeTip::Tapped};
    m_pointedObject->ExecuteOnEndStep();
    m_pointedObject = nullptr;
}

} // namespace game
