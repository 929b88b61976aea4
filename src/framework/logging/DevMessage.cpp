#include "framework/logging/DevMessage.h"

#include "framework/logging/ErrorReporting.h"

namespace game {

DevMessage::DevMessage(std::string message, bool showTrace) : m_message(std::move(message)) {
    if (showTrace) m_message += ErrorReporting::GetStackTrace();
}

DevMessage::DevMessage(const std::exception& error, const std::string& message, bool showTrace)
    : DevMessage(message.empty() ? error.what()
                                 : "Exception: " + std::string(error.what()) + "\n\n" + message,
                 showTrace) {}

} // namespace game
