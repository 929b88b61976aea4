#pragma once

#include "engine/object/Component.h"

#include <string>

namespace game {

// A bar over an object or a tile.
class Component_ProgressMeter : public engine::Component {
    COMPONENT(Component_ProgressMeter, engine::Component)

public:
    void Init(engine::Object* positionRelativeTo, const std::string& barPrefabName,
              float verticalDisplacement, bool searchForLabelToUpdate);
    void SetProgress(float share); // 1 is full
    float Progress() const { return m_progress; }
    void DetachProgressBar(); // the bar and this component go

private:
    float m_progress = 0;
};

} // namespace game
