#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <string>
#include <string_view>

namespace engine {

ENUM(LogKind, int, Error = 0, Assert, Warning, Log, Exception)

// The engine's console. Texts are written as they are; format them before.
namespace Log {

void Info(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);
// Reports an error that nobody handled, with its stack; `where` says what was being done.
void Exception(const std::exception& error, std::string_view where = {});

struct Entry {
    std::string message, stack;
    LogKind kind;
};
// Called on whichever thread logged. Listeners that log don't hear themselves.
void AddListener(Delegate<void(const Entry&)> listener);
// Another thread that is calling it ends that first.
void RemoveListener(const Delegate<void(const Entry&)>& listener);

// Standard output on or off (tests are quiet).
void SetPrinted(bool printed);

} // namespace Log
} // namespace engine
