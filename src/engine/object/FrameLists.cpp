#include "engine/object/FrameLists.h"

#include "engine/base/Log.h"
#include "engine/object/ComponentType.h"
#include "engine/object/Object.h"

#include <algorithm>

namespace engine {

FrameLists& FrameLists::Instance() {
    static FrameLists lists;
    return lists;
}

void FrameLists::Start(Component& component) {
    if (component.m_begun)
        Enter(component);
    else
        m_new.push_back(&component);
}

void FrameLists::Enter(Component& component) {
    const auto enter = [&](bool wanted, List& list, int& place) {
        if (!wanted || place >= 0) return;
        place = int(list.size());
        list.push_back(&component);
    };
    enter(component.GetType().ticks, m_ticks, component.m_tickPlace);
    enter(component.GetType().ticksAfter, m_afterTicks, component.m_afterTickPlace);
}

void FrameLists::Stop(Component& component) {
    const auto leave = [&](List& list, int& place) {
        if (place >= 0) list[place] = nullptr;
        place = -1;
    };
    leave(m_ticks, component.m_tickPlace);
    leave(m_afterTicks, component.m_afterTickPlace);
    if (!component.m_begun)
        std::replace(m_new.begin(), m_new.end(), &component, static_cast<Component*>(nullptr));
}

void FrameLists::Begin() {
    // Those made by these hooks begin in the next frame.
    List starting;
    starting.swap(m_new);
    // Held, because a hook may stop or destroy one that is still to come.
    const std::vector<Hold<Component>> held(starting.begin(), starting.end());
    for (const auto& component : held) {
        if (!component || !component->m_running || component->m_begun) continue;
        component->m_begun = true;
        try {
            component->BeginOnFirstFrame();
        } catch (const std::exception& error) {
            Log::Exception(error, component->GetType().name + " on " + component->Name());
        }
        if (component->m_running) Enter(*component);
    }
}

void FrameLists::Tick() {
    Run(m_ticks, &Component::m_tickPlace, &Component::Tick, "Tick");
}
void FrameLists::AfterTick() {
    Run(m_afterTicks, &Component::m_afterTickPlace, &Component::AfterTick, "AfterTick");
}

void FrameLists::Run(List& list, int Component::* place, void (Component::*hook)(), const char* name) {
    const std::size_t count = list.size(); // those that come now run from the next frame on
    bool gaps = false;
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = list[i];
        if (!component) {
            gaps = true;
            continue;
        }
        try {
            (component->*hook)();
        } catch (const std::exception& error) {
            Log::Exception(error, component->GetType().name + "." + name + " on " + component->Name());
        }
    }
    if (!gaps) return;
    std::erase(list, nullptr);
    for (std::size_t i = 0; i < list.size(); ++i) list[i]->*place = int(i);
}

} // namespace engine
