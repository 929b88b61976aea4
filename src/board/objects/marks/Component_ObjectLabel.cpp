#include "board/objects/marks/Component_ObjectLabel.h"

#include "board/objects/DrawnObject.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "presentation/FloatingText.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_ObjectLabel)

Component_ObjectLabel* Component_ObjectLabel::Create(DrawnObject& owner, const std::string& termOrText) {
    auto* label = owner.Owner()->Add<Component_ObjectLabel>();
    label->m_text = engine::Template::Create("FloatingTextPro_ObjectLabel1");
    label->SetLabel(termOrText);
    label->SetPosition(owner);
    return label;
}

void Component_ObjectLabel::SetLabel(const std::string& termOrText) {
    m_localeKey = termOrText;
    if (auto* text = m_text ? m_text->GetInChildren<engine::TextRenderer>() : nullptr)
        text->text = Localization::Translate(termOrText);
}

std::string Component_ObjectLabel::Text() const {
    const auto* text = m_text ? m_text->GetInChildren<engine::TextRenderer>() : nullptr;
    return text ? text->text : "";
}

void Component_ObjectLabel::SetPosition(const DrawnObject& owner) {
    constexpr float k_verticalSpacer = 0.05f;
    if (!m_text) return;
    m_text->SetPosition({owner.X(), engine::BoundsOf(*owner.Root()).max.y + k_verticalSpacer, owner.Z()});
    m_text->SetParent(owner.LocalPositionAnimTarget()); // moves with the object's animations
    m_place = m_text->LocalPosition();
    m_scale = m_text->LocalScale();
}

// From afar it grows upwards, but not from where the whole land is seen: it would hide that. Below the upper
// bar it can still be read.
void Component_ObjectLabel::AfterTick() {
    constexpr float k_leastSize = 24, k_most = 2;
    auto* text = m_text ? m_text->GetInChildren<engine::TextRenderer>() : nullptr;
    if (!text) return;
    if (text->text.empty()) return FloatingText::LeaveFree(*m_text, {});
    m_text->SetLocalScale(m_scale);
    const float growth = std::min(FloatingText::GrowthToBeRead(*text, k_leastSize), k_most);
    m_text->SetLocalScale(m_scale * growth);
    m_text->SetLocalPosition(m_place +
                             engine::Vec3{0, (growth - 1) * text->WorldBounds().Size().y / growth / 2, 0});
    const engine::Rect place = FloatingText::KeepInView(*m_text, Owner()->Position().XY());
    // Where others speak it waits until they are gone.
    const bool isFree = FloatingText::IsFree(place, *m_text);
    text->SetEnabled(isFree);
    FloatingText::LeaveFree(*m_text, isFree ? std::optional(place) : std::nullopt);
}

void Component_ObjectLabel::OnDestroyed() {
    Destroy(m_text.Get());
}

} // namespace game
