#pragma once

#include <functional>
#include <source_location>
#include <string>
#include <vector>

namespace game {

// What developers can call from their menu. Write it beside its function:
//
//   static const DebugCommand s_addWishes("DragonShrine: AddWishes", [](const std::string& amount) { ... });
class DebugCommand {
public:
    using Function = std::function<void(const std::string& argument)>;
    DebugCommand(const char* name, Function run,
                 std::source_location place = std::source_location::current());
    static const std::vector<const DebugCommand*>& All(); // by name

    const char* const name;
    const Function run;
    std::string File() const; // from "src/" on
    int Line() const { return int(m_place.line()); }

private:
    std::source_location m_place;
};

} // namespace game
