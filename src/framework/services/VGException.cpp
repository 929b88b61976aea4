#include "framework/services/VGException.h"

#include "engine/base/TypeName.h"
#include "engine/json/Json.h"

namespace game {
namespace {

ErrorMessageMap& Messages() {
    using namespace VGCoreErrors;
    static ErrorMessageMap messages = {
        {GenericException, "An error occured! Details: {0}"},
        {ServiceParametersAreNotSetInContext,
         "Context parameters are not configured properly for service \"{0}\"."},
        {ServiceNotInitializedOrNotFound,
         "Somebody is trying to access \"{0}\" but service key not found or service is not ready yet."},
        {ServiceDependencyNotInitializedOrNotFound,
         "Service has dependency to \"{0}\" but cannot dependent service is null or not initialized."},
        {SdkNotConfiguredProperlyToRun,
         "Service SDK \"{0}\" is not properly configured. Breaking the service initialization."},
        {SdkSubContextCannotBeValidated, "Service SDK sub context cannot be validated. Details: {0}"},
        {ParametersNullOrCannotBeValidated, "Cannot validate parameters passed. Details: {0}"},
        {ResponseNullOrCannotBeValidated, "Cannot validate response received."},
        {ServiceSdkCommAdapterIsNotReady,
         "Service communication adapter is not ready yet for service \"{0}\""},
        {ServiceSdkCommAdapterError, "An error occured during service adapter call. (details: \"{0}\")"},
        {ServiceSdkCommAdapterRemoteError,
         "An error occured during service adapter remote call. (details: \"{0}\")"},
        {HttpAdapterException, "Error occured during http adapter remote call. (details: \"{0}\")"},
        {ServiceInternalError, "An internal error occured in the service execution."},
        {JsonParseError, "Error trying to parse JSON data"},
        {RestApiUrlUndefinedError, "API url is not available for the current environment"},
        {RestApiInvalidPathError, "API path is null or empty"},
    };
    return messages;
}

std::string Details(const std::exception_ptr& error) {
    if (!error) return {};
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return engine::ErrorDetails(e);
    } catch (...) {
        return "unknown error";
    }
}

std::string ListArguments(VGExceptionHelper::Arguments arguments) {
    std::string list;
    for (const auto& argument : arguments) list += (list.empty() ? "" : ", ") + argument.Write({});
    return arguments.empty() ? "" : " [args:" + list + "]";
}

std::string InPlace(const std::string& text, VGExceptionHelper::Arguments arguments) {
    return arguments.empty() ? text : engine::FormatTextWith(text, arguments);
}

std::string RegisteredMessage(int errorCode, const std::string& source,
                              VGExceptionHelper::Arguments arguments) {
    const std::string code = "[" + std::to_string(errorCode) + "] ";
    const auto text = VGErrorRepository::GetErrorMessage(errorCode);
    return text ? InPlace(code + *text + " [source:" + source + "]", arguments)
                : code + "[message_not_defined]";
}

[[noreturn]] void RefuseToRegister(const char* reason) {
    throw VGExceptionHelper::CreateException(VGCoreErrors::ErrorRepositoryCannotRegister,
                                             std::string("Cannot register error to repository. Reason: ") +
                                                 reason);
}

} // namespace

void VGErrorRepository::RegisterError(int errorCode, const std::string& errorMessage) {
    if (errorCode < 1 || errorMessage.empty()) RefuseToRegister("Invalid parameters...");
    if (errorCode == VGCoreErrors::ErrorRepositoryCannotRegister || !Messages().Add(errorCode, errorMessage))
        RefuseToRegister("Error code already registered...");
}

void VGErrorRepository::RegisterError(const ErrorMessageMap& errorMap) {
    if (errorMap.IsEmpty()) RefuseToRegister("Invalid parameters...");
    for (const auto& [code, message] : errorMap) RegisterError(code, message);
}

std::optional<std::string> VGErrorRepository::GetErrorMessage(int errorCode) {
    const std::string* message = Messages().Find(errorCode);
    return message ? std::optional(*message) : std::nullopt;
}

std::string VGError::ToString() const {
    return engine::JsonText(
        {{"ErrorCode", errorCode},
         {"SubErrorCode", subErrorCode},
         {"ErrorMessage", errorMessage},
         {"DetailMessage", detailMessage ? engine::Json(*detailMessage) : engine::Json()},
         {"RootException", rootException ? engine::Json(Details(rootException)) : engine::Json()}});
}

std::string VGExceptionHelper::BuildMessage(int errorCode, std::type_index source, Arguments arguments) {
    return RegisteredMessage(errorCode, engine::ReadableName(source.name()), arguments);
}
std::string VGExceptionHelper::CreateErrorMessage(int errorCode) {
    return RegisteredMessage(errorCode, "undefined_source", {});
}
std::string VGExceptionHelper::BuildMessage(int errorCode, std::string_view message, Arguments arguments) {
    return "[" + std::to_string(errorCode) + "] " +
           (message.empty() ? "[message_not_defined]" + ListArguments(arguments)
                            : InPlace(std::string(message), arguments));
}
std::string VGExceptionHelper::BuildMessage(int errorCode, const std::exception_ptr& cause,
                                            Arguments arguments) {
    return "[" + std::to_string(errorCode) + "] " + ListArguments(arguments) + ", " + Details(cause);
}

} // namespace game
