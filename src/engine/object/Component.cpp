#include "engine/object/Component.h"

#include "engine/base/Log.h"
#include "engine/object/ComponentType.h"
#include "engine/object/FrameLists.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"

namespace engine {

bool Component::IsA(const ComponentType& type) const {
    return GetType().IsA(type);
}

const std::string& Component::Name() const {
    return m_owner->Name();
}

void Component::SetEnabled(bool enabled) {
    if (m_enabled == enabled) return;
    m_enabled = enabled;
    UpdateActivity();
}

void Component::UpdateActivity() {
    const bool objectActive = IsAlive() && m_owner->IsActiveInScene();
    if (objectActive && !m_awake) {
        m_awake = true;
        SetUpOnCreate();
        // The hook may have switched or destroyed anything, this component included.
        if (!IsAlive() || !m_owner->IsActiveInScene()) return;
    }
    const bool run = objectActive && m_enabled;
    if (run == m_running) return;
    m_running = run;
    if (run) {
        FrameLists::Instance().Start(*this);
        OnEnabled();
    } else {
        FrameLists::Instance().Stop(*this);
        OnDisabled();
    }
}

void Component::Stop() {
    SetEnabled(false);
    StopAllRoutines();
    SetLifeState(State::Doomed);
}

void Component::Bury() {
    if (m_awake) {
        try {
            OnDestroyed();
        } catch (const std::exception& error) {
            Log::Exception(error, "destroying " + GetType().name + " on " + Name());
        }
    }
    SetLifeState(State::Gone);
    m_formerOwner = m_owner;
}

RoutineHandle Component::StartRoutine(Routine routine, std::string name) {
    m_hasRoutines = true;
    return Routines::Start(std::move(routine), this, std::move(name));
}
void Component::StopRoutine(const RoutineHandle& routine) {
    Routines::Stop(routine);
}
void Component::StopRoutine(std::string_view name) {
    Routines::StopOf(*this, name);
}
void Component::StopAllRoutines() {
    if (m_hasRoutines) Routines::StopOf(*this);
    m_hasRoutines = false;
}

bool Component::CallByName(std::string_view method, const Value& argument) {
    const auto* found = GetType().methods.Find(std::string(method));
    if (!found) return false;
    (*found)(*this, argument);
    return true;
}

} // namespace engine
