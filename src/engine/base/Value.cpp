/*
 * Gives a Value its text, the name of its kind and its equality, each chosen by the kind that is
 * stored.
 */
#include "engine/base/Value.h"

#include "engine/base/NumberText.h"
#include "engine/base/TypeName.h"

namespace engine {

std::string Value::ToText() const {
    // The engine:: is needed, since a plain ToText would find this member function instead.
    if (Is<bool>()) return engine::ToText(As<bool>());
    if (Is<std::int32_t>()) return engine::ToText(As<std::int32_t>());
    if (Is<std::int64_t>()) return engine::ToText(As<std::int64_t>());
    if (Is<float>()) return engine::ToText(As<float>());
    if (Is<double>()) return engine::ToText(As<double>());
    if (Is<std::string>()) return As<std::string>();
    // Lists, maps and shared objects have no text of their own, so even an empty list gives
    // "List".
    return IsNone() ? "" : KindName();
}

std::string Value::KindName() const {
    // The names stand in the order of the variant's alternatives, so a new alternative needs its
    // name at the same position. Shared comes last, at index 9, just past these nine names, and is
    // named by its object's type.
    static constexpr const char* names[] = {"",
                                            "System.Boolean",
                                            "System.Int32",
                                            "System.Int64",
                                            "System.Single",
                                            "System.Double",
                                            "System.String",
                                            "List",
                                            "Map"};
    if (m_value.index() < std::size(names)) return names[m_value.index()];
    return ReadableName(std::get<Shared>(m_value).type.name());
}

bool Value::operator==(const Value& other) const {
    // Lists and maps are held by pointer, so the variant's own comparison would only tell whether
    // both are the same object. Here their contents are compared.
    if (Is<ValueList>() && other.Is<ValueList>()) return As<ValueList>() == other.As<ValueList>();
    if (Is<ValueMap>() && other.Is<ValueMap>()) return As<ValueMap>() == other.As<ValueMap>();
    return m_value == other.m_value;
}

} // namespace engine
