#include "config/switches/DebugCommand.h"

#include <algorithm>
#include <string_view>

namespace game {

static std::vector<const DebugCommand*>& KnownCommands() {
    static std::vector<const DebugCommand*> commands;
    return commands;
}

DebugCommand::DebugCommand(const char* name, Function run, std::source_location place)
    : name(name), run(std::move(run)), m_place(place) {
    KnownCommands().push_back(this);
}

const std::vector<const DebugCommand*>& DebugCommand::All() {
    std::ranges::sort(KnownCommands(), {},
                      [](const DebugCommand* one) { return std::string_view(one->name); });
    return KnownCommands();
}

std::string DebugCommand::File() const {
    const std::string_view file = m_place.file_name();
    const std::size_t start = file.find("/src/");
    return std::string(start == file.npos ? file : file.substr(start + 1));
}

} // namespace game
