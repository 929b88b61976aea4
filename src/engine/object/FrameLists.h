#pragma once

#include <vector>

namespace engine {

class Component;

// The components that have something to do each frame. Sleeping ones aren't in here, so they cost nothing.
class FrameLists {
public:
    static FrameLists& Instance();

    void Start(Component& component);
    void Stop(Component& component);

    void Begin(); // first-frame hooks
    void Tick();
    void AfterTick();

private:
    using List = std::vector<Component*>;
    void Enter(Component& component);
    void Run(List& list, int Component::* place, void (Component::*hook)(), const char* name);

    List m_new, m_ticks, m_afterTicks; // null where one left
};

} // namespace engine
