#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/object/Component.h"

#include <nlohmann/json_fwd.hpp>

#include <functional>
#include <string>
#include <string_view>

namespace engine {

class TemplateReader;

// What templates and messages know of a component class.
class ComponentType {
public:
    struct Field {
        std::function<void(Component&, const nlohmann::ordered_json&, TemplateReader&)> read;
        // For a reference to one component; else null.
        const ComponentType& (*refersTo)() = nullptr;
        std::function<bool(Component&)> isEmpty;
        std::function<void(Component&, Object*)> pointTo; // at the object's component of that type
    };
    using Method = std::function<void(Component&, const Value&)>;

    std::string name;
    const ComponentType* base = nullptr;
    std::function<Component*()> create; // empty for abstract classes
    bool ticks = false, ticksAfter = false;
    OrderedMap<std::string, Field> fields; // the base's too, first
    OrderedMap<std::string, Method> methods;

    bool IsA(const ComponentType& other) const;

    static const ComponentType* Find(const std::string& name);
    static void Register(const ComponentType& type);
};

} // namespace engine
