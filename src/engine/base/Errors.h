#pragma once

#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

// Base of the errors that the engine and the game throw. Remembers where it was thrown.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message) : Error("Error", message) {}

    const std::string& TypeName() const { return m_typeName; }
    // One frame a line, innermost first, as "Class.Method".
    std::string StackText() const;

protected:
    Error(const char* typeName, const std::string& message);

private:
    std::string m_typeName;
    std::vector<void*> m_frames;
};

#define ENGINE_ERROR(Name, defaultText)                                                                      \
    struct Name : Error {                                                                                    \
        explicit Name(const std::string& message = defaultText) : Error(#Name, message) {}                   \
    }

ENGINE_ERROR(NullReference, "Object reference not set to an instance of an object");
ENGINE_ERROR(CastError, "Specified cast is not valid.");
ENGINE_ERROR(OutOfRange, "Index was out of range.");
ENGINE_ERROR(FormatError, "Input string was not in a correct format.");
ENGINE_ERROR(InvalidOperation, "Operation is not valid due to the current state of the object.");
ENGINE_ERROR(KeyNotFound, "The given key was not present in the dictionary.");
ENGINE_ERROR(NotImplemented, "The method or operation is not implemented.");
ENGINE_ERROR(ArgumentError, "Value does not fall within the expected range.");
#undef ENGINE_ERROR

// The name of its type, for reports.
std::string ErrorTypeName(const std::exception& error);
// Type, message and stack.
std::string ErrorDetails(const std::exception& error);

// The calling code's stack, leaving out the innermost frames.
std::string CurrentStackText(int leaveOut = 0);

} // namespace engine
