/*
 * Signs the device in to the backend when the line to it comes up, and keeps the account's ids in
 * the local store. Authenticate keeps the callbacks and listens for changes of the line; a change
 * runs SignIn, and a good reply passes through OnSignedIn before the callbacks and events hear of
 * it. A login also links the account to the player's other id, until a stored flag says that this
 * is done. The module must hold a client first, so Authenticate comes after Awake.
 */
#include "features/social/backend/AuthenticationGBSModule.h"

#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

using engine::Json;

namespace game {

static constexpr char k_deviceIdKey[] = "gamesparksDeviceID";
static constexpr char k_playerIdKey[] = "gamesparksPlayerID";
static constexpr char k_isMappedKey[] = "gamesparksOmbreviaMappingSucceeded";

void AuthenticationGBSModule::Authenticate(OnDone onSuccess, OnError onError) {
    if (!Client()) {
        if (onError)
            onError(GameBackendServiceException("Authentication adapter is not set. Try again later."));
        return;
    }
    m_onSuccess = std::move(onSuccess), m_onError = std::move(onError);
    // The flag goes up on the first call and stays up, so later calls replace the callbacks
    // without adding a second handler, which would run SignIn twice for one change.
    if (!std::exchange(m_isListening, true))
        Client()->AvailabilityChanged += {this, &AuthenticationGBSModule::SignIn};
    // A line that is already up may bring no change to listen for, so the sign-in starts here. If
    // it is down or not known yet, nothing is reported now and the handler takes over.
    if (Client()->IsAvailable()) SignIn(true);
}

void AuthenticationGBSModule::Succeed() {
    // Calls a copy, because the callback may call Authenticate again, which would replace the
    // stored function while it runs. Fail does the same.
    if (const OnDone onSuccess = m_onSuccess) onSuccess();
    GBSAuthenticationSuccess();
}
void AuthenticationGBSModule::Fail(const GameBackendServiceException& error) {
    if (const OnError onError = m_onError) onError(error);
    GBSAuthenticationError();
}

void AuthenticationGBSModule::SignIn(bool isAvailable) {
    if (!Client()) return;
    if (!isAvailable) return Fail(GameBackendServiceException(k_lineIsLost));
    const std::string deviceId = DeviceId();
    // The client stays signed in when the line drops and returns, so this answers the caller again
    // without a second login and without OnSignedIn.
    if (IsAuthenticated()) {
        Log().Debug("The device is already authenticated.");
        return Succeed();
    }
    // The client repeats a refused login with this same handler, so one call may report a failure
    // first and success later.
    Client()->Authenticate(deviceId, [this](const GameBackendReply& reply) {
        if (reply.HasErrors()) {
            Log().Error("Authentication failed! Response Error: {0}", reply.errors);
            return Fail(GameBackendServiceException("Authentication failed! Error details: " + reply.errors,
                                                    reply.errors));
        }
        // Comes before Succeed, so that PlayerId() is up to date when the callbacks ask for it.
        OnSignedIn(reply.body);
        Succeed();
    });
}

// The first one is kept for good: the account stays the same when the platform later reports another. It
// opens the account, so no log names it.
std::string AuthenticationGBSModule::DeviceId() const {
    IPersistencyService& store = *VGServices::GetDB();
    const std::string known = store.GetString(k_deviceIdKey), reported = GameBackendClient::DeviceId();
    if (!known.empty()) {
        if (known != reported) Log().Debug("The device has another id now. The stored one stays in use.");
        return known;
    }
    Log().Debug("Device id is not stored locally, will try to save it now");
    if (reported.empty()) {
        Log().Debug("Current device id is null, which is weird. Won't save it like this");
    } else {
        store.SetString(k_deviceIdKey, reported, true);
        Log().Debug("Saved the device id");
    }
    return reported;
}

void AuthenticationGBSModule::OnSignedIn(const Json& reply) {
    IPersistencyService& store = *VGServices::GetDB();
    const auto id = reply.find("userId"), isNew = reply.find("newPlayer");
    if (id != reply.end() && id->is_string())
        m_playerId = id->get<std::string>();
    else
        Log().Error("Could not read GameSparks Player Id from the response.");
    // Counts as new unless the reply plainly says otherwise: {"newPlayer": false} gives false,
    // while a missing member or the text "false" gives true.
    const bool isNewPlayer = isNew == reply.end() || !isNew->is_boolean() || isNew->get<bool>();
    Log().Debug("Authentication succeeded. Player: {0}, new: {1}", m_playerId, isNewPlayer);
    const std::string known = store.GetString(k_playerIdKey);
    // The first stored id stays: with "p1" stored and "p2" in the reply, m_playerId is "p2" and
    // the store keeps "p1".
    if (known.empty() && !m_playerId.empty()) {
        Log().Debug("Saving GameSparks Player Id to the local database. Player Id is: {0}", m_playerId);
        store.SetString(k_playerIdKey, m_playerId, true);
    } else if (known != m_playerId) {
        Log().Debug(
            "Stored GameSparks Player Id is different from the one found in the response. This is not "
            "normal.");
    }
    // The flag is set when the mapping succeeds, so a failed one is tried again, but not before
    // the next login that reaches the backend.
    if (store.GetBool(k_isMappedKey))
        return Log().Debug("GameSparks Player is already mapped with Ombrevia User");
    MapUser(isNewPlayer);
}

// Tells the backend once which of the player's ids belongs to this account. Signing in doesn't wait for it.
void AuthenticationGBSModule::MapUser(bool isNewPlayer) {
    Log().Debug(
        "GameSparks Player is not mapped with Ombrevia User yet. This will be done now (for the first and "
        "only time).");
    AskAsPlayer(
        "mapUserWithOmbrevia", {{"newUser", isNewPlayer ? "True" : "False"}},
        "Failed to map Ombrevia User Id with the GameSparks Id due to an error from the backend. Response "
        "Error: ",
        [this](const GameBackendReply& reply) {
            Log().Debug("Successfully mapped Ombrevia User Id with the GameSparks Id. Response: {0}",
                        engine::JsonText(reply.body));
            VGServices::GetDB()->SetBool(k_isMappedKey, true, true);
        },
        [this](const GameBackendServiceException& error) { Log().Error("{0}", error.what()); });
}

void AuthenticationGBSModule::IsPlayerActive(std::function<void(bool, const std::string&)> onSuccess,
                                             OnError onError) {
    if (!IsAuthenticated()) {
        if (onError)
            onError(GameBackendServiceException(
                Client() ? "Device must be authenticated before checking whether the user is active or not."
                         : "Authentication adapter is not set. Try again later."));
        return;
    }
    static constexpr char k_failure[] = "Failed to tell whether the player is active or not due to an error "
                                        "from the backend. Error details: ";
    AskAsPlayer(
        "isPlayerActive", {}, k_failure,
        [onSuccess, onError](const GameBackendReply& reply) {
            const Json& data = reply.Data();
            if (!data.is_object()) { // it said nothing: no reason to take the player's safe copy away
                if (onError) onError(GameBackendServiceException(k_failure + engine::JsonText(reply.body)));
                return;
            }
            const auto isActive = data.find("isActive"), reason = data.find("reason");
            // {"isActive": false, "reason": "moved"} is handed on as false and "moved". With true
            // a reason is dropped, and without a textual reason the caller gets "".
            const bool holds = isActive != data.end() && isActive->is_boolean() && isActive->get<bool>();
            const bool hasReason = !holds && reason != data.end() && reason->is_string();
            onSuccess(holds, hasReason ? reason->get<std::string>() : "");
        },
        onError);
}

} // namespace game
