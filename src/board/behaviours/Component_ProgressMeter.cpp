#include "board/behaviours/Component_ProgressMeter.h"

#include "board/grid/Board.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "presentation/FloatingText.h"
#include "ui/hud/HudFrame.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_ProgressMeter)

void Component_ProgressMeter::Init(engine::Object* positionRelativeTo, const std::string& barPrefabName,
                                   float verticalDisplacement, bool searchForLabelToUpdate) {
    m_positionRelativeTo = positionRelativeTo;
    m_verticalDisplacement = verticalDisplacement;
    m_progressBar = engine::Template::Create(barPrefabName, Board::InWorldUIRoot());
    if (!m_progressBar) return Destroy(this);
    UpdateScale();
    m_slider = m_progressBar->GetInChildren<engine::Slider>();
    if (searchForLabelToUpdate) m_optionalLabel = m_progressBar->GetInChildren<engine::Label>();
    UpdatePosition();
}

void Component_ProgressMeter::SetProgress(float share) {
    if (m_slider) m_slider->SetValue(share);
}
float Component_ProgressMeter::Progress() const {
    return m_slider ? m_slider->Value() : 0;
}
void Component_ProgressMeter::SetText(const std::string& text) {
    if (m_optionalLabel) m_optionalLabel->SetText(text);
}
void Component_ProgressMeter::SetWidth(float width) {
    if (m_progressBar) engine::RectTransform::Of(m_progressBar)->SetWidth(width);
}
float Component_ProgressMeter::Width() const {
    return m_progressBar ? engine::RectTransform::Of(m_progressBar)->Width() : 0;
}

// As large on the screen from afar as from near, so that it stays readable. Where there is nothing to read, a
// camp full of busy dragons would lie under bars.
void Component_ProgressMeter::UpdateScale() {
    constexpr float k_share = 0.45f; // of the template's size, whose words are 62 high
    constexpr float k_near = 5, k_smallest = 0.5f;
    const engine::Camera* board = CameraManager::Camera();
    const float pixels = engine::Canvas::UiCamera().orthographicSize * engine::Canvas::k_unitsPerWorldUnit;
    float scale = board ? k_share * board->orthographicSize / pixels : k_NGUItoWorldProgressMeterScale;
    if (board && m_shrinksFromAfar) { // an upright screen shows more of the board, but isn't farther away
        const float seen =
            board->orthographicSize * std::min(engine::Screen::Size().x / engine::Screen::Size().y, 1.f);
        scale *= std::clamp(k_near / seen, k_smallest, 1.f);
    }
    m_progressBar->SetLocalScale({scale, scale, 1});
}

// It goes where nobody could read all of it.
void Component_ProgressMeter::FadeAtEdges(engine::Vec3 place) {
    const engine::Camera* board = CameraManager::Camera();
    const engine::Vec3 half{Width() * m_progressBar->LocalScale().x / 2, 0, 0};
    const auto visibilityAt = [&](engine::Vec3 end) {
        return HudFrame::SignVisibility(board->WorldToScreen(end));
    };
    const float visibility = board ? std::min(visibilityAt(place - half), visibilityAt(place + half)) : 1;
    if (visibility == std::exchange(m_visibility, visibility)) return;
    m_progressBar->GetOrAdd<engine::CanvasGroup>()->SetAlpha(visibility);
}

void Component_ProgressMeter::UpdatePosition() {
    constexpr float k_gap = 0.3f, k_meterZAddition = -1;
    const engine::Vec3 place =
        m_positionRelativeTo->Position() + engine::Vec3{0, m_verticalDisplacement + k_gap, k_meterZAddition};
    FadeAtEdges(place);
    if (place == m_lastPosition) return;
    m_lastPosition = place;
    m_progressBar->SetPosition(place);
}

void Component_ProgressMeter::AfterTick() {
    if (!m_progressBar || !m_positionRelativeTo) return Destroy(this); // somebody else took the bar away
    UpdateScale();
    UpdatePosition();
    if (!m_optionalLabel) return;
    // Words that would lie over others wait until those are gone.
    engine::Object& words = *m_optionalLabel->Owner();
    const engine::Rect place = m_optionalLabel->GetRect().WorldArea();
    m_optionalLabel->SetEnabled(FloatingText::IsFree(place, words));
    const bool speaks = m_optionalLabel->IsActiveAndEnabled() && !m_optionalLabel->Text().empty();
    FloatingText::LeaveFree(words, speaks ? std::optional(place) : std::nullopt);
}

void Component_ProgressMeter::DetachProgressBar() {
    engine::Destroy(this);
}
void Component_ProgressMeter::OnDestroyed() {
    Destroy(m_progressBar.Get());
}

} // namespace game
