#pragma once

#include "engine/base/Errors.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TextFormat.h"

#include <exception>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>

namespace game {

// The framework's own error codes.
namespace VGCoreErrors {
enum Code : int {
    GenericException = 60400001,
    ServiceParametersAreNotSetInContext,
    ServiceNotInitializedOrNotFound,
    ServiceDependencyNotInitializedOrNotFound,
    SdkNotConfiguredProperlyToRun,
    SdkSubContextCannotBeValidated,
    ParametersNullOrCannotBeValidated,
    ResponseNullOrCannotBeValidated,
    ServiceSdkCommAdapterIsNotReady,
    ServiceSdkCommAdapterError,
    ServiceSdkCommAdapterRemoteError,
    HttpAdapterException,
    ServiceInternalError,
    ErrorRepositoryCannotRegister,
    ServiceCircularDependencyError,
    ServiceDeclarationError,
    JsonParseError,
    RestApiUrlUndefinedError,
    RestApiInvalidPathError,
};
} // namespace VGCoreErrors

using ErrorMessageMap = engine::OrderedMap<int, std::string>;

// The message texts of all error codes. Services add their own; a text is never replaced.
namespace VGErrorRepository {
void RegisterError(int errorCode, const std::string& errorMessage);
void RegisterError(const ErrorMessageMap& errorMap);
std::optional<std::string> GetErrorMessage(int errorCode);
} // namespace VGErrorRepository

struct VGError {
    int errorCode = 0;
    int subErrorCode = 0; // a finer code of the raising service
    std::string errorMessage;
    std::optional<std::string> detailMessage;
    std::exception_ptr rootException;

    std::string ToString() const; // JSON
};

// A framework failure with its code.
class VGException : public engine::Error {
public:
    VGException(int errorCode, const std::string& message, std::exception_ptr rootException = nullptr)
        : VGException(VGError{errorCode, 0, message, {}, rootException}) {}
    explicit VGException(VGError error)
        : Error("VGException", error.errorMessage), m_error(std::move(error)) {}

    int ErrorCode() const { return m_error.errorCode; }
    std::exception_ptr RootException() const { return m_error.rootException; }
    const VGError& Details() const { return m_error; }

private:
    VGError m_error;
};

// Makes the errors to throw, and their messages:
//
//   (code, typeid(Shop), a, b)   "[60400003] <registered text with a and b in place> [source:game.Shop]"
//   (code, "Text {0}", a)        "[60400016] Text a"
//   (code, exceptionPtr, a)      "[60400017]  [args:a], <the cause's type, message and stack>"
namespace VGExceptionHelper {

using Arguments = std::span<const engine::TextArgument>;
std::string BuildMessage(int errorCode, std::type_index source, Arguments arguments);
std::string BuildMessage(int errorCode, std::string_view message, Arguments arguments);
std::string BuildMessage(int errorCode, const std::exception_ptr& cause, Arguments arguments);

template <class About, class... A>
std::string CreateErrorMessage(int errorCode, const About& about, const A&... arguments) {
    return BuildMessage(errorCode, about, std::initializer_list<engine::TextArgument>{arguments...});
}
std::string CreateErrorMessage(int errorCode); // "[60400008] <registered text> [source:undefined_source]"

template <class About, class... A>
VGException CreateException(int errorCode, const About& about, const A&... arguments) {
    std::exception_ptr cause;
    if constexpr (std::same_as<About, std::exception_ptr>) cause = about;
    return VGException(errorCode, CreateErrorMessage(errorCode, about, arguments...), cause);
}

} // namespace VGExceptionHelper
} // namespace game
