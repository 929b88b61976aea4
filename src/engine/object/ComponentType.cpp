#include "engine/object/ComponentType.h"

#include "engine/object/TemplateReader.h"

#include <unordered_map>

namespace engine {
namespace {

std::unordered_map<std::string, const ComponentType*>& Known() {
    static std::unordered_map<std::string, const ComponentType*> known;
    return known;
}

} // namespace

bool ComponentType::IsA(const ComponentType& other) const {
    for (const ComponentType* type = this; type; type = type->base)
        if (type == &other) return true;
    return false;
}

const ComponentType* ComponentType::Find(const std::string& name) {
    const auto found = Known().find(name);
    return found == Known().end() ? nullptr : found->second;
}

void ComponentType::Register(const ComponentType& type) {
    if (!Known().emplace(type.name, &type).second)
        throw InvalidOperation("Two component classes are named " + type.name);
}

} // namespace engine
