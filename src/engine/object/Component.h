#pragma once

#include "engine/base/Fields.h"
#include "engine/object/Ref.h"

#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

class ComponentType;
class Object;
class Routine;
class RoutineHandle;
class Value;

// Names the class for templates and messages. Put REGISTER_COMPONENT(Class) into the .cpp.
#define COMPONENT(Class, Base)                                                                               \
public:                                                                                                      \
    using Super = Base;                                                                                      \
    using DescribedType = Class;                                                                             \
    static const ::engine::ComponentType& StaticType();                                                      \
    const ::engine::ComponentType& GetType() const override {                                                \
        return StaticType();                                                                                 \
    }

// Lists the methods that templates, tweens and animations call by name. They take nothing or one int, float,
// bool or text; one that returns a Routine is started.
#define METHODS(Class, ...)                                                                                  \
public:                                                                                                      \
    template <class Visitor> static void DescribeMethods([[maybe_unused]] Visitor&& visit) {                 \
        using Self = Class;                                                                                  \
        ENGINE_FOR_EACH(ENGINE_FIELD, __VA_ARGS__)                                                           \
    }

// A piece of behaviour on an object. Override the hooks that you need; those you leave out cost nothing.
class Component : public Counted {
public:
    // The first two run inside the creating call, with template fields already set.
    virtual void SetUpOnCreate() {} // once, when its object is first active in the scene
    virtual void OnEnabled() {}
    virtual void BeginOnFirstFrame() {} // once, before its first Tick
    virtual void Tick() {}              // every frame
    virtual void AfterTick() {}         // every frame, after all Ticks, routines and tweens
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {} // at the end of the frame in which it was destroyed

    virtual void OnAppPaused(bool) {} // disabled ones hear it too
    virtual void OnAppQuit() {}

    Object* Owner() const { return m_owner; }
    const std::string& Name() const; // the owner's
    virtual const ComponentType& GetType() const = 0;

    // Switches Tick and AfterTick off and on; routines and tweens go on.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return m_enabled; }
    bool IsActiveAndEnabled() const { return m_running; }

    // Runs up to the routine's first wait now, then once a frame. Ends with the component, and when its
    // object is deactivated.
    RoutineHandle StartRoutine(Routine routine, std::string name = {});
    void StopRoutine(const RoutineHandle& routine);
    void StopRoutine(std::string_view name);
    void StopAllRoutines();

    // Calls a method from METHODS. False when there is none of that name.
    bool CallByName(std::string_view method, const Value& argument);

    template <class T> T* Get() const; // another component of the same object

    // Itself as a T, or null. T may also be an interface.
    template <class T> T* As() {
        if constexpr (requires { requires std::is_same_v<typename T::DescribedType, T>; })
            return IsA(T::StaticType()) ? static_cast<T*>(this) : nullptr; // much faster
        else
            return dynamic_cast<T*>(this);
    }
    template <class T> const T* As() const {
        return const_cast<Component*>(this)->As<std::remove_const_t<T>>();
    }
    bool IsA(const ComponentType& type) const;

private:
    friend class Object;
    friend class FrameLists;
    friend void Destroy(Component*);
    friend void RemoveDestroyed();

    void UpdateActivity(); // brings the running state in line with the switches
    void Stop();
    void Bury();

    Object* m_owner = nullptr;
    Hold<Counted> m_formerOwner; // so that a late callback can still ask for its owner
    bool m_enabled = true;
    bool m_awake = false;
    bool m_running = false;
    bool m_begun = false;
    bool m_hasRoutines = false;
    int m_tickPlace = -1, m_afterTickPlace = -1; // in the frame's lists
};

void Destroy(Component* component); // off at once, removed at the end of the frame; null is harmless

} // namespace engine
