/*
 * Turns a condition into a result that is either empty or holds an error text. The public checks
 * differ only in the condition and the fixed problem text they hand to Check, which returns at
 * once on success and otherwise passes the texts to Fail for logging. The collector takes such
 * results one by one, counts the failed ones and can hand them on as a single result, so a
 * function can return it just as it would return one check.
 */
#pragma once

#include "engine/base/TextFormat.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// True when the check passed.
struct PreconditionsResult {
    std::optional<std::string> ErrorMessage;
    explicit operator bool() const { return !ErrorMessage; }
};

// Checks that report and never throw: a failed one is logged, and the caller decides what to do. After the
// value may come a message of its own, with values for its places.
class Preconditions {
public:
    template <class... A> static PreconditionsResult True(bool statement, const A&... custom) {
        return Check(statement, "Statement is not true.", custom...);
    }
    template <class... A> static PreconditionsResult False(bool statement, const A&... custom) {
        return Check(!statement, "Statement is not false.", custom...);
    }
    // For pointers and the like.
    template <class T, class... A> static PreconditionsResult Null(const T& object, const A&... custom) {
        return Check(!object, "Object is not null when it's supposed to be null.", custom...);
    }
    template <class T, class... A> static PreconditionsResult NotNull(const T& object, const A&... custom) {
        // The cast admits types whose conversion to bool is explicit, such as smart pointers.
        return Check(bool(object), "Object is null when it's supposed to be not null.", custom...);
    }
    template <class T, class... A>
    static PreconditionsResult NullStruct(const std::optional<T>& value, const A&... custom) {
        return Check(!value, "Nullable struct is not null when it's supposed to be null.", custom...);
    }
    template <class T, class... A>
    static PreconditionsResult NotNullStruct(const std::optional<T>& value, const A&... custom) {
        return Check(value.has_value(), "Nullable struct is null when it's supposed to be not null.",
                     custom...);
    }
    template <class T, class... A> static PreconditionsResult NullOrEmpty(const T& text, const A&... custom) {
        return Check(IsEmpty(text), "String is not null or empty when it's supposed to be null or empty.",
                     custom...);
    }
    template <class T, class... A>
    static PreconditionsResult NotNullOrEmpty(const T& text, const A&... custom) {
        return Check(!IsEmpty(text), "String is null or empty when it's supposed to be not null or empty.",
                     custom...);
    }

    static void EnablePreconditionFailCallback(std::function<void(const std::string&)> callback);
    // Leaves an empty function behind, which Fail tests for before it calls.
    static void DisablePreconditionFailCallback() { EnablePreconditionFailCallback(nullptr); }

private:
    static bool IsEmpty(std::string_view text) { return text.empty(); }
    // Takes literals and C strings, which may be null here; a string_view made from a null pointer
    // would be undefined behavior.
    static bool IsEmpty(const char* text) { return !text || !*text; }
    static PreconditionsResult Check(bool holds, std::string_view problem) {
        return holds ? PreconditionsResult() : Fail(problem, {});
    }
    // Chosen as soon as the caller gives a message. The text is put together only when the check
    // fails, so a passing check costs no formatting.
    template <class... A>
    static PreconditionsResult Check(bool holds, std::string_view problem, std::string_view message,
                                     const A&... values) {
        if (holds) return {};
        // Without values the message is taken literally, so braces in it stay as they are.
        return Fail(problem,
                    sizeof...(A) > 0 ? engine::FormatText(message, values...) : std::string(message));
    }
    static PreconditionsResult Fail(std::string_view problem, const std::string& custom);
};

// Gathers the failures of several checks in one message of bounded length:
//
//   MultiPreconditions checks;
//   checks.Add(Preconditions::NotNull(writer));
//   checks.Add(Preconditions::NotNullOrEmpty(key, "No key for {0}", value));
//   if (!checks.IsSuccessful()) return checks.AsPreconditionsResult();
class MultiPreconditions {
public:
    // Hands the result back unchanged, so the caller can still branch on this one check.
    PreconditionsResult Add(PreconditionsResult result);

    bool IsSuccessful() const { return m_failCount == 0; }
    std::string ErrorMessage() const;
    PreconditionsResult AsPreconditionsResult() const {
        return IsSuccessful() ? PreconditionsResult() : PreconditionsResult{ErrorMessage()};
    }

private:
    static constexpr std::uint32_t MaxNumberMessages = 16;
    // For each text, in UTF-16 units, not for the whole.
    static constexpr std::size_t MaxErrorMessageLength = 8192;

    // Also counts the failures whose text was left out; ErrorMessage derives their number from it.
    std::uint32_t m_failCount = 0;
    std::string m_messages;
};

} // namespace game
