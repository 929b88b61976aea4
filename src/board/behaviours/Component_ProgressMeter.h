#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <string>

namespace engine {
class Label;
class Slider;
} // namespace engine

namespace game {

// A bar that floats over an object or a tile and follows it.
class Component_ProgressMeter : public engine::Component {
    COMPONENT(Component_ProgressMeter, engine::Component)

public:
    static constexpr float k_NGUItoWorldProgressMeterScale = 1 / 240.f;

    void Init(engine::Object* positionRelativeTo, const std::string& barPrefabName,
              float verticalDisplacement, bool searchForLabelToUpdate);
    void SetProgress(float share); // 1 is full
    float Progress() const;
    void SetText(const std::string& text); // nothing when its bar has no label
    void SetWidth(float width);
    float Width() const;
    engine::Object* ProgressBar() const { return m_progressBar; } // for what else its template shows
    void ShrinkFromAfar() { m_shrinksFromAfar = true; }           // for bars without words
    void DetachProgressBar();                                     // the bar and this component go

    void AfterTick() override;
    void OnDestroyed() override;

private:
    void UpdateScale();
    void UpdatePosition();
    void FadeAtEdges(engine::Vec3 place);

    engine::Ref<engine::Object> m_progressBar, m_positionRelativeTo;
    engine::Ref<engine::Slider> m_slider;
    engine::Ref<engine::Label> m_optionalLabel;
    float m_verticalDisplacement = 0;
    engine::Vec3 m_lastPosition; // where the bar was put
    float m_visibility = 1;
    bool m_shrinksFromAfar = false;
};

} // namespace game
