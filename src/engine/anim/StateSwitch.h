#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/object/Component.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {

class Object;

// Shows the objects of one named state and hides those of the others. The empty name is a state like any
// other.
class StateSwitch final : public Component {
    COMPONENT(StateSwitch, Component)
public:
    // Without any, each child is shown in the state of its name.
    OrderedMap<std::string, std::vector<Ref<Object>>> states;
    std::string start;
    FIELDS(StateSwitch, states, start)

    const std::string& State() const { return m_state ? *m_state : start; }
    void SetState(const std::string& name); // one that doesn't exist changes nothing
    METHODS(StateSwitch, SetState)

    void SetUpOnCreate() override;

private:
    std::optional<std::string> m_state;
};

} // namespace engine
