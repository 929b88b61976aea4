#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Label;
}

namespace game {

// The mood of the house, counted up and down.
class Component_MoodPointsBar_UGUI : public engine::Component {
    COMPONENT(Component_MoodPointsBar_UGUI, engine::Component)
public:
    engine::Ref<engine::Label> m_valueLabel;
    engine::Ref<engine::Object> m_iconSprite;
    FIELDS(Component_MoodPointsBar_UGUI, m_valueLabel, m_iconSprite)

    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    int m_currentDisplayAmount = 0;
};

} // namespace game
