#include "engine/object/TemplateReader.h"

#include "engine/base/ColorText.h"
#include "engine/object/ComponentType.h"

namespace engine {
namespace {

std::vector<float> Numbers(const TemplateJson& json, std::size_t least, std::size_t most) {
    const auto numbers = json.is_array() ? json.get<std::vector<float>>() : std::vector<float>{};
    if (numbers.size() < least || numbers.size() > most)
        throw FormatError("expected " + std::to_string(most) + " numbers, not " + json.dump());
    return numbers;
}

} // namespace

Value HandlerArgument(const TemplateJson& json) {
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_number_integer()) return json.get<std::int32_t>();
    if (json.is_number()) return json.get<float>();
    if (json.is_string()) return json.get<std::string>();
    throw FormatError("A handler can't take " + json.dump());
}

void TemplateReader::ReadOne(const TemplateJson& json, Vec2& field) {
    const auto n = Numbers(json, 2, 2);
    field = {n[0], n[1]};
}
void TemplateReader::ReadOne(const TemplateJson& json, Vec3& field) {
    const auto n = Numbers(json, 2, 3);
    field = {n[0], n[1], n.size() > 2 ? n[2] : 0};
}
void TemplateReader::ReadOne(const TemplateJson& json, Rect& field) {
    const auto n = Numbers(json, 4, 4);
    field = {n[0], n[1], n[2], n[3]};
}

void TemplateReader::ReadOne(const TemplateJson& json, Color& field) {
    if (json.is_array()) {
        const auto n = Numbers(json, 3, 4);
        field = {n[0], n[1], n[2], n.size() > 3 ? n[3] : 1};
        return;
    }
    const auto color = ParseColor(json.get<std::string>());
    if (!color) throw FormatError(json.dump() + " isn't a colour like #ffd75e");
    field = *color;
}

Object* TemplateReader::Find(const TemplateJson& path) const {
    if (!path.is_string()) throw FormatError("expected a child's path, not " + path.dump());
    if (Object* found = m_top.Find(path.get<std::string>())) return found;
    throw KeyNotFound("there is no child " + path.dump());
}

Delegate<void()> TemplateReader::Handler(const TemplateJson& json) const {
    const TemplateJson& text = json.is_array() ? json.at(0) : json;
    if (!text.is_string())
        throw FormatError("expected a handler like \"Component.Method\", not " + json.dump());
    std::string name = text.get<std::string>();

    Object* target = &m_top;
    if (const auto colon = name.find(':'); colon != std::string::npos) {
        target = Find(name.substr(0, colon));
        name = name.substr(colon + 1);
    }
    const auto dot = name.find('.');
    const std::string className = dot == std::string::npos ? "" : name.substr(0, dot);
    const std::string methodName = dot == std::string::npos ? name : name.substr(dot + 1);
    for (const auto& component : target->Components()) {
        const ComponentType* type = &component->GetType();
        while (type && !className.empty() && type->name != className) type = type->base;
        if (!type) continue;
        const auto* method = component->GetType().methods.Find(methodName);
        if (!method) continue;
        if (m_bound) m_bound->emplace(component.Get(), methodName);
        const Value argument = json.is_array() && json.size() > 1 ? HandlerArgument(json[1]) : Value();
        return [component, method, argument] { (*method)(*component, argument); };
    }
    throw KeyNotFound("\"" + target->Name() + "\" has no handler " + text.dump());
}

} // namespace engine
