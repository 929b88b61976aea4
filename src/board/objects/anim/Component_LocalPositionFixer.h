#pragma once

#include "engine/object/Component.h"

namespace game {

class Component_BaseAnimTween;
class DrawnObject;

// Keeps the picture of a board object within its idle movement, so that other movements can't push it away.
class Component_LocalPositionFixer : public engine::Component {
    COMPONENT(Component_LocalPositionFixer, engine::Component)

public:
    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    engine::Ref<DrawnObject> m_owner;
    engine::Ref<Component_BaseAnimTween> m_baseTween;
    int m_frameDelay = 5; // icons are still being arranged
};

} // namespace game
