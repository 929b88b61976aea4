#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// "game::Shop" as "game.Shop": how types and functions are named in logs, reports and error texts.
std::string ReadableName(const char* compilerName);

inline std::string TypeName(const std::type_info& type) {
    return ReadableName(type.name());
}
template <class T> std::string TypeName() {
    return TypeName(typeid(T));
}

} // namespace engine
