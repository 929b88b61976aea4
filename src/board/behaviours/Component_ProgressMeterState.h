#pragma once

#include "ui/lists/UI_HorisontalList.h"

namespace game {

// One of several steps in a row, each done or not: true and false are its values.
class Component_ProgressMeterState : public engine::Component, public IListData {
    COMPONENT(Component_ProgressMeterState, engine::Component)
public:
    engine::Ref<engine::Object> ActiveMarker;
    FIELDS(Component_ProgressMeterState, ActiveMarker)

    void SetData(const std::any& value) override;
};

// Marks the buttons of spells in a template.
class Component_SpellButtonData : public engine::Component {
    COMPONENT(Component_SpellButtonData, engine::Component)
};

} // namespace game
