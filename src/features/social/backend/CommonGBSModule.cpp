/*
 * Fetches the server's clock, the application's settings and the client's address from the
 * backend. The requests go through AskForData, which sends the event, insists on a data object in
 * the reply and hands it to a reader that picks out its members. A JsonError on that way ends in
 * onError, so a reader may throw instead of reporting. The device must be signed in first, or
 * onError is called at once.
 */
#include "features/social/backend/CommonGBSModule.h"

#include "engine/json/JsonMapping.h"

using engine::Json;

namespace game {

void CommonGBSModule::AskForData(const std::string& event, const Attributes& attributes,
                                 std::function<void(const Json& data)> onData, OnError onError) {
    if (!CanAsk(onError)) return;
    const std::string failure = "Error received from GameSparks event \"" + event + "\". Error details: ";
    Ask(
        event, attributes, failure,
        [failure, onData, onError](const GameBackendReply& reply) {
            // The try covers onData as well, so a JsonError from the caller's own callback is also
            // caught here.
            try {
                if (!reply.Data().is_object()) throw engine::JsonError("it has no data");
                onData(reply.Data());
            } catch (const engine::JsonError& error) {
                if (onError) onError(GameBackendServiceException(failure + error.what()));
            }
        },
        onError);
}

template <class T> static std::optional<T> CommonMember(const Json& data, const char* name) {
    // A missing member and a null one look alike: {} and {"clientIP": null} both give no value,
    // which value_or then turns into "".
    const auto found = data.find(name);
    return found == data.end() || found->is_null() ? std::nullopt
                                                   : std::optional(engine::FromJson<T>(*found));
}

void CommonGBSModule::GetCurrentServerUTC(const std::string& callbackPayload, OnTime onSuccess,
                                          OnError onError) {
    AskForData(
        "getCurrentServerUTC", {{"callbackPayload", callbackPayload}},
        [onSuccess](const Json& data) {
            // The times stay optional, so the caller can tell a time that wasn't sent from 0.
            onSuccess(CommonMember<std::string>(data, "callbackPayload").value_or(""),
                      CommonMember<double>(data, "serverUTCAsS"),
                      CommonMember<double>(data, "serverUTCAsMS"));
        },
        std::move(onError));
}

void CommonGBSModule::GetApplicationSettings(const std::string& applicationId, OnSettings onSuccess,
                                             OnError onError) {
    AskForData(
        "commonGetApplicationSettings", {{"appID", applicationId}},
        [onSuccess](const Json& data) {
            const auto settings = CommonMember<RemoteApplicationSettings>(data, "settings");
            if (!settings) throw engine::JsonError("it has no settings");
            onSuccess(*settings);
        },
        std::move(onError));
}

void CommonGBSModule::GetClientIp(OnIp onSuccess, OnError onError) {
    AskForData(
        "getClientIP", {},
        [onSuccess](const Json& data) {
            onSuccess(CommonMember<std::string>(data, "callbackPayload").value_or(""),
                      CommonMember<std::string>(data, "clientIP").value_or(""));
        },
        std::move(onError));
}

} // namespace game
