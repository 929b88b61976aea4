/*
 * Stores and fetches the player's texts on the game backend and turns the replies into callbacks.
 * Each operation first checks CanAsk and gives up if it says no, then goes through AskAsPlayer
 * with an event name, its attributes and the opening of the error text. Set and Sync hold what
 * their two public callers share, which differ in the event and the texts they pass. The GetData
 * that takes a namespace only builds the full key and leads to the plain one.
 */
#include "features/social/backend/PersistencyGBSModule.h"

#include "engine/json/PlainText.h"
#include "features/social/signin/IAppleSignInService.h"
#include "framework/services/VGServices.h"

using engine::Json;

namespace game {

// The operation's own namespace wins over the module's. With the module's at "levels", the key
// "progress" gives "levels_progress"; with "events" passed in as well it gives "events_progress";
// with neither it stays "progress".
std::string PersistencyGBSModule::NamespacedKey(const std::string& dataKey,
                                                const OptionalNamespace& dataNamespace) const {
    const OptionalNamespace& used = dataNamespace ? dataNamespace : Namespace;
    return used ? *used + "_" + dataKey : dataKey;
}

void PersistencyGBSModule::Set(const char* event, const std::string& dataKey, const std::string& dataValue,
                               OnDone onSuccess, OnError onError) {
    if (!CanAsk(onError)) return;
    AskAsPlayer(
        event, {{"dataKey", dataKey}, {"dataValue", dataValue}},
        "Could not set game data for " + dataKey + ". Error details: ",
        [onSuccess](const GameBackendReply&) {
            // Those who write may leave out onSuccess, so it is checked here; those who read must
            // give one, as it is called unchecked there.
            if (onSuccess) onSuccess();
        },
        std::move(onError));
}
void PersistencyGBSModule::SetData(const std::string& dataKey, const std::string& dataValue, OnDone onSuccess,
                                   OnError onError) {
    Set("setGameData", dataKey, dataValue, std::move(onSuccess), std::move(onError));
}
void PersistencyGBSModule::SetDataPartially(const std::string& dataKey, const std::string& dataValue,
                                            OnDone onSuccess, OnError onError) {
    Set("setGameDataPartially", dataKey, dataValue, std::move(onSuccess), std::move(onError));
}

// Having no value is a success with nullopt, so a caller can tell it from a failed call. onSuccess
// must hold a function; onError may be empty.
void PersistencyGBSModule::GetData(const std::string& dataKey, OnData onSuccess, OnError onError) {
    if (!CanAsk(onError)) return;
    AskAsPlayer(
        "getGameData", {{"dataKey", dataKey}}, "Could not get game data for " + dataKey + ". Error details: ",
        [dataKey, onSuccess, onError](const GameBackendReply& reply) {
            const Json& data = reply.Data();
            if (data.is_object()) {
                const auto value = data.find(dataKey);
                // The value lies under the key that was asked for. A missing member and a null
                // both mean that nothing is stored.
                const bool isStored = value != data.end() && !value->is_null();
                return onSuccess(dataKey, isStored ? std::optional(engine::PlainText(*value)) : std::nullopt);
            }
            if (onError)
                onError(GameBackendServiceException(
                    "Could not read response of GetData. Error details: it has no data"));
        },
        onError);
}
void PersistencyGBSModule::GetData(const std::string& dataKey, const OptionalNamespace& dataNamespace,
                                   OnNamespacedData onSuccess, OnError onError) {
    GetData(
        NamespacedKey(dataKey, dataNamespace),
        [dataKey, dataNamespace, onSuccess](const std::string&, const std::optional<std::string>& value) {
            // The caller gets back the namespace and key it passed in, not the joined key. If the
            // module's namespace was used, the one heard here is still none.
            onSuccess(dataNamespace, dataKey, value);
        },
        std::move(onError));
}

void PersistencyGBSModule::Sync(const char* event, const Attributes& proof, const std::string& failure,
                                OnAccountData onSuccess, OnError onError) {
    if (!CanAsk(onError)) return;
    AskAsPlayer(
        event, proof, failure,
        [onSuccess, onError](const GameBackendReply& reply) {
            const Json& data = reply.Data();
            // An empty object passes and gives an empty map, while a null or a bare text ends here
            // as an error.
            if (!data.is_object()) {
                if (onError) onError(GameBackendServiceException("Could not parse response data."));
                return;
            }
            AccountData found;
            // Each member is handed on under its own name, with no check for the expected ones.
            for (const auto& [name, value] : data.items()) found.Set(name, engine::PlainText(value));
            onSuccess(found);
        },
        onError);
}
// What proves the account stays out of every message: those go to crash reports.
void PersistencyGBSModule::SyncDataWithFacebookAuth(const std::string& accessToken, OnAccountData onSuccess,
                                                    OnError onError) {
    Sync("syncDataWithFacebookAuth", {{"accessToken", accessToken}},
         "Could not sync game data with Facebook authentication. Error details: ", std::move(onSuccess),
         std::move(onError));
}
void PersistencyGBSModule::SyncDataWithAppleAuth(const std::string& userId, OnAccountData onSuccess,
                                                 OnError onError) {
    const IAppleSignInService* apple = VGServices::GetAppleAdapter();
    // The token comes from the sign-in service, not from the caller. With no service or no
    // signed-in user it goes as an empty text, and the backend is asked all the same.
    const std::string proof = apple && apple->GetMe() ? apple->GetMe()->IdentityToken : "";
    Sync("syncDataWithAppleAuth", {{"appleUserID", userId}, {"identityToken", proof}},
         "Could not sync game data with Apple authentication. Error details: ", std::move(onSuccess),
         std::move(onError));
}

} // namespace game
