#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <string>

namespace engine {
class Object;
}

namespace game {

class DrawnObject;

// A short text over a board object: its name, an amount, a caption. Saved as the term, so that it shows in
// whatever language is chosen later.
class Component_ObjectLabel : public engine::Component {
    COMPONENT(Component_ObjectLabel, engine::Component)

public:
    static Component_ObjectLabel* Create(DrawnObject& owner, const std::string& termOrText);
    void SetLabel(const std::string& termOrText);
    const std::string& LocaleKey() const { return m_localeKey; }
    std::string Text() const;

    void AfterTick() override;
    void OnDestroyed() override;

private:
    void SetPosition(const DrawnObject& owner);

    std::string m_localeKey;
    engine::Ref<engine::Object> m_text;
    engine::Vec3 m_place, m_scale; // of the text, from near
};

} // namespace game
