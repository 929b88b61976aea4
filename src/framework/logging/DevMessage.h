#pragma once

#include <exception>
#include <string>

namespace game {

// The text of a message to developers, with the stack where it was made.
class DevMessage {
public:
    explicit DevMessage(std::string message, bool showTrace = false);
    explicit DevMessage(const std::exception& error, const std::string& message = {}, bool showTrace = true);

    const std::string& Message() const { return m_message; }
    bool operator==(const DevMessage&) const = default;

private:
    std::string m_message;
};

} // namespace game
