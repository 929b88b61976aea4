#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/object/Object.h"

#include <nlohmann/json.hpp>

#include <array>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace engine {

using TemplateJson = nlohmann::ordered_json;

// What a handler bound by name is called with: a number, text or truth value.
Value HandlerArgument(const TemplateJson& json);

// Reads component fields from a template. A type that isn't known here brings its own
// `void FromTemplate(const nlohmann::ordered_json&, T&)` beside it.
class TemplateReader {
public:
    using BoundMethods = std::set<std::pair<const Component*, std::string>>;
    // Notes the methods that handlers call, when asked to.
    explicit TemplateReader(Object& top, BoundMethods* bound = nullptr) : m_top(top), m_bound(bound) {}

    template <class T> void Read(const TemplateJson& json, T& field);

private:
    template <class T> void ReadOne(const TemplateJson& json, Ref<T>& field);
    template <class T> void ReadOne(const TemplateJson& json, std::vector<T>& field);
    template <class T, std::size_t N> void ReadOne(const TemplateJson& json, std::array<T, N>& field);
    template <class T> void ReadOne(const TemplateJson& json, std::optional<T>& field);
    template <class T> void ReadOne(const TemplateJson& json, OrderedMap<std::string, T>& field);
    template <class... A> void ReadOne(const TemplateJson& json, Event<A...>& field);
    void ReadOne(const TemplateJson& json, Delegate<void()>& field) { field = Handler(json); }
    void ReadOne(const TemplateJson& json, Vec2& field);
    void ReadOne(const TemplateJson& json, Vec3& field);
    void ReadOne(const TemplateJson& json, Rect& field);
    void ReadOne(const TemplateJson& json, Color& field); // "#rrggbb", "#rrggbbaa" or [r, g, b, a]

    Object* Find(const TemplateJson& path) const; // throws KeyNotFound
    Delegate<void()> Handler(const TemplateJson& json) const;

    Object& m_top;
    BoundMethods* m_bound;
};

template <class T> void TemplateReader::Read(const TemplateJson& json, T& field) {
    if constexpr (requires { FromTemplate(json, field); })
        FromTemplate(json, field);
    else if constexpr (requires { ReadOne(json, field); })
        ReadOne(json, field);
    else if constexpr (NamedEnum<T>) {
        const std::string text = json.is_string() ? json.get<std::string>() : json.dump();
        const auto value = EnumParse<T>(text);
        if (!value) throw FormatError("\"" + text + "\" isn't a " + EnumTableOf(T{}).TypeName());
        field = *value;
    } else if constexpr (HasFields<T>) {
        if (!json.is_object()) throw FormatError("expected an object, not " + json.dump());
        VisitFields(field, [&](const char* key, auto& member) {
            if (const auto found = json.find(key); found != json.end()) Read(*found, member);
        });
    } else
        field = json.get<T>();
}

template <class T> void TemplateReader::ReadOne(const TemplateJson& json, Ref<T>& field) {
    if (json.is_null()) {
        field = nullptr;
        return;
    }
    Object* object = Find(json);
    if constexpr (std::is_same_v<T, Object>)
        field = object;
    else {
        field = object->Get<T>();
        if (!field) throw KeyNotFound("\"" + object->Name() + "\" has no " + T::StaticType().name);
    }
}

template <class T> void TemplateReader::ReadOne(const TemplateJson& json, std::vector<T>& field) {
    if (!json.is_array()) throw FormatError("expected a list, not " + json.dump());
    field.clear();
    for (const auto& element : json) {
        T value{};
        Read(element, value);
        field.push_back(std::move(value));
    }
}

template <class T, std::size_t N>
void TemplateReader::ReadOne(const TemplateJson& json, std::array<T, N>& field) {
    if (!json.is_array() || json.size() > N)
        throw FormatError("expected a list of at most " + std::to_string(N) + ", not " + json.dump());
    for (std::size_t i = 0; i < json.size(); ++i) Read(json[i], field[i]);
}

template <class T> void TemplateReader::ReadOne(const TemplateJson& json, std::optional<T>& field) {
    if (json.is_null())
        field.reset();
    else
        Read(json, field.emplace());
}

template <class T> void TemplateReader::ReadOne(const TemplateJson& json, OrderedMap<std::string, T>& field) {
    field.Clear();
    for (const auto& [key, element] : json.items()) Read(element, field[key]);
}

template <class... A> void TemplateReader::ReadOne(const TemplateJson& json, Event<A...>& field) {
    const bool several = json.is_array() && (json.empty() || json[0].is_array());
    const auto add = [&](const TemplateJson& one) {
        if constexpr (sizeof...(A) == 0)
            field += Handler(one);
        else
            field += [handler = Handler(one)](A...) { handler(); };
    };
    if (several)
        for (const auto& one : json) add(one);
    else
        add(json);
}

} // namespace engine
