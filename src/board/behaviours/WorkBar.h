#pragma once

#include "engine/object/Ref.h"

#include <functional>

namespace game {

class Component_ProgressMeter;
class DrawnObject;

// The bar over an object on which dragons work. It shows only while somebody does.
class WorkBar {
public:
    void Worked(DrawnObject& object); // in this frame
    void Update(float shareDone);     // each frame
    void Remove();

    std::function<void()> speedUp; // for those who don't want to wait; empty: isn't offered

private:
    engine::Ref<Component_ProgressMeter> m_meter;
    int m_framesSinceWork = 0;
};

} // namespace game
