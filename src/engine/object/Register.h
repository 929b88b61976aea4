/*
 * Builds the run-time description of a component class: a factory, whether it ticks, and readers
 * and callers for its fields and methods. The macro's StaticType makes it on first use through
 * DescribeComponent, and a static flag registers it during static initialisation.
 * DescribeComponent copies the Super's description and adds the class's own members, wrapped in
 * lambdas that take a plain Component and cast it unchecked, so they must only be given objects of
 * that class.
 */
#pragma once

#include "engine/object/ComponentType.h"
#include "engine/object/Routine.h"
#include "engine/object/TemplateReader.h"

#include <type_traits>

// Describes a component class from its FIELDS and METHODS and makes it known by name. Once, in the class's
// .cpp.
#define REGISTER_COMPONENT(Class)                                                                            \
    const ::engine::ComponentType& Class::StaticType() {                                                     \
        static const ::engine::ComponentType type = ::engine::DescribeComponent<Class>(#Class);              \
        return type;                                                                                         \
    }                                                                                                        \
    static const bool s_registered_##Class = (::engine::ComponentType::Register(Class::StaticType()), true);

namespace engine {

namespace detail {

// Void for a field that isn't a Ref, which makes the StaticType test in DescribeField fail: such a
// field can only be read.
template <class T> struct PointeeOf {
    using Type = void;
};
template <class T> struct PointeeOf<Ref<T>> {
    using Type = T;
};

template <class Class, class Field> ComponentType::Field DescribeField(Field Class::* member) {
    ComponentType::Field field;
    field.read = [member](Component& c, const TemplateJson& json, TemplateReader& reader) {
        reader.Read(json, static_cast<Class&>(c).*member);
    };
    using Pointee = typename PointeeOf<Field>::Type;
    if constexpr (requires { Pointee::StaticType(); }) {
        field.refersTo = &Pointee::StaticType;
        field.isEmpty = [member](Component& c) { return !(static_cast<Class&>(c).*member); };
        field.pointTo = [member](Component& c, Object* object) {
            static_cast<Class&>(c).*member = object ? object->template Get<Pointee>() : nullptr;
        };
    }
    return field;
}

template <class T> T Argument(const Value& value) {
    if constexpr (std::is_same_v<T, Value>)
        return value;
    else if constexpr (std::is_same_v<T, float>) {
        // A whole number sent to a method that takes a float still arrives: int 2 becomes 2.0f.
        if (value.Is<int>()) return float(value.As<int>());
        if (value.Is<double>()) return float(value.As<double>());
        return value.As<float>();
    } else
        return value.As<T>();
}

template <class Class, class R, class... A> ComponentType::Method DescribeMethod(R (Class::*method)(A...)) {
    static_assert(sizeof...(A) <= 1, "methods called by name take one argument at most");
    return [method](Component& component, [[maybe_unused]] const Value& value) {
        auto& self = static_cast<Class&>(component);
        // A Routine is created suspended and would be destroyed unrun if the result were dropped,
        // so the component starts it.
        if constexpr (std::is_same_v<R, Routine>)
            self.StartRoutine((self.*method)(Argument<std::remove_cvref_t<A>>(value)...));
        else
            (void)(self.*method)(Argument<std::remove_cvref_t<A>>(value)...);
    };
}

} // namespace detail

template <class T> ComponentType DescribeComponent(const char* name) {
    ComponentType type;
    if constexpr (requires { &T::Super::StaticType; }) {
        // Made on demand if need be, so the order in which the .cpp files initialise doesn't
        // matter.
        type = T::Super::StaticType();
        type.base = &T::Super::StaticType();
    }
    type.name = name;
    // Clears the factory copied from the Super, which would make a Super in place of an abstract
    // class.
    type.create = nullptr;
    if constexpr (!std::is_abstract_v<T>) type.create = []() -> Component* { return new T; };
    // The type of &T::Tick names the class that declares it. It is Component's when nobody below
    // redeclares Tick, giving false; a Tick in T or in a Super between gives another type, hence
    // true.
    type.ticks = !std::is_same_v<decltype(&T::Tick), void (Component::*)()>;
    type.ticksAfter = !std::is_same_v<decltype(&T::AfterTick), void (Component::*)()>;
    if constexpr (HasFields<T>)
        T::DescribeFields(
            [&](const char* key, auto member) { type.fields.Set(key, detail::DescribeField(member)); });
    if constexpr (requires { T::DescribeMethods([](const char*, auto) {}); })
        T::DescribeMethods(
            [&](const char* key, auto method) { type.methods.Set(key, detail::DescribeMethod(method)); });
    return type;
}

} // namespace engine
