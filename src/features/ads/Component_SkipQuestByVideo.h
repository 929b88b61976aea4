#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace game {

class Component_W2E_Toggler;
class Goal;

// In the panel of a goal: a video in place of the gems that skip it.
class Component_SkipQuestByVideo : public engine::Component {
    COMPONENT(Component_SkipQuestByVideo, engine::Component)
public:
    engine::Ref<Component_W2E_Toggler> Toggler;
    FIELDS(Component_SkipQuestByVideo, Toggler)

    void OnClick_W2ESkipQuest();
    METHODS(Component_SkipQuestByVideo, OnClick_W2ESkipQuest)

    void Tick() override;

private:
    Goal* ShownGoal() const; // that can be skipped; or null

    const Goal* m_offeredFor = nullptr;
};

} // namespace game
