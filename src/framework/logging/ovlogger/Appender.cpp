/*
 * Builds one text from a message, with the error on a line of its own, and writes it to the
 * standard output.
 */
#include "framework/logging/ovlogger/Appender.h"

#include "engine/base/Errors.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"

#include <cstdio>

namespace OvLogger {

void ConsoleAppender::WriteMessage(const LogMessage& message) {
    std::string line =
        engine::FormatText("{0:yyyy-MM-dd HH:mm:sszzz} [{1}] {2}: {3}", message.timeOccurred, message.name,
                           engine::ToUpper(engine::EnumName(message.level)), message.message);
    if (message.exception) line += "\n  Exception: " + engine::ErrorDetails(*message.exception);
    // Adds the final line break itself.
    std::puts(line.c_str());
}

} // namespace OvLogger
