#include "board/objects/marks/Component_ObjectLabel.h"

#include "board/objects/DrawnObject.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "texts/Localization.h"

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
}

void Component_ObjectLabel::OnDestroyed() {
    Destroy(m_text.Get());
}

} // namespace game
