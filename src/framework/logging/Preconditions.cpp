/*
 * Sends failed checks to the log and to one process-wide callback, and joins the texts of several
 * failures under a limit on their number and length.
 */
#include "framework/logging/Preconditions.h"

#include "engine/base/Text.h"
#include "framework/logging/ovlogger/Logger.h"

namespace game {
namespace {
std::function<void(const std::string&)> s_failCallback;
}

class PreconditionsFail {}; // the category of the log lines

void Preconditions::EnablePreconditionFailCallback(std::function<void(const std::string&)> callback) {
    s_failCallback = std::move(callback);
}

PreconditionsResult Preconditions::Fail(std::string_view problem, const std::string& custom) {
    const std::string message = "Precondition Failed! " + std::string(problem) + " " + custom;
    OvLogger::Log<PreconditionsFail>::Error(message);
    if (s_failCallback) s_failCallback(message);
    return {message};
}

PreconditionsResult MultiPreconditions::Add(PreconditionsResult result) {
    // A passed result returns before the count goes up. The 17th failure is still counted, but its
    // text is left out.
    if (result || ++m_failCount > MaxNumberMessages) return result;
    if (!m_messages.empty()) m_messages += ";\n";
    // The three dots count towards the limit, so a cut text has at most 8192 UTF-16 units.
    const bool isTooLong = engine::Utf16Length(*result.ErrorMessage) > MaxErrorMessageLength;
    m_messages += isTooLong
                      ? engine::CutToUtf16Length(*result.ErrorMessage, MaxErrorMessageLength - 3) + "..."
                      : *result.ErrorMessage;
    return result;
}

std::string MultiPreconditions::ErrorMessage() const {
    // With 20 failures, the 16 texts are followed by a line that speaks of 4 more.
    if (m_failCount <= MaxNumberMessages) return m_messages;
    return m_messages + "\n" + std::to_string(m_failCount - MaxNumberMessages) +
           " additional error messages not included";
}

} // namespace game
