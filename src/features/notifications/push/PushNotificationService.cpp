/*
 * Gets messages from a server by polling. Register starts one long routine that first makes the
 * device known and stores the returned token, then asks for the next message until the permission
 * goes. Messages without a trigger become desktop notifications; those with one wait in a list
 * until the game sets the matching trigger, and then appear as popups. Tags and the player's
 * external id are sent directly, apart from that routine.
 */
#include "features/notifications/push/PushNotificationService.h"

#include "engine/base/Log.h"
#include "engine/json/JsonMapping.h"
#include "features/notifications/VGNotifications.h"
#include "platform/attribution/InstallAttribution.h"
#include "platform/reminders/DesktopMessages.h"
#include "platform/reminders/Reminders.h"
#include "platform/server/LocalServer.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace game {

static constexpr char k_deviceToken[] = "key_device_token", k_pushUserId[] = "key_push_user_id";

static std::string PushAddress(const char* path) {
    return platform::LocalServer::AddressOf("PUSH", "/push") + path;
}

// What the provider tells of a device.
struct PushDevice {
    std::string token, user_id;
    FIELDS(PushDevice, token, user_id)
};

// None when it is a refusal, or comes from somebody else, such as a network that wants a sign-in first.
template <class T> static std::optional<T> ReadPushAnswer(const ResponseData& answer) {
    // Callers get one kind of failure, nullopt, for a transport error, an empty body and
    // unreadable JSON alike, so none of them has to catch JsonError.
    if (answer.ErrorType != HttpError::None || answer.Body.empty()) return std::nullopt;
    try {
        return FromJson<T>(ParseJson(answer.Body));
    } catch (const JsonError& error) {
        Log::Warning(std::string("An answer about messages can't be read: ") + error.what());
        return std::nullopt;
    }
}

void PushNotificationService::Start() {
    if (HasPermission()) Register();
}
void PushNotificationService::Destroy() {
    // The routine uses this object's members, so it must not outlive the service.
    Routines::Stop(m_listening);
}

bool PushNotificationService::IsAvailable() const {
    return platform::Reminders::AreAvailable();
}
bool PushNotificationService::HasPermission() const {
    return VGNotifications::isFeatureEnabled() && VGNotifications::isLocalNotificationsOn();
}

std::optional<std::string> PushNotificationService::Kept(const char* key) const {
    // An empty text counts as none, so a device stored without a user id gives nullopt from
    // GetUserId.
    const std::string text = m_db->GetString(key);
    return text.empty() ? std::nullopt : std::optional(text);
}
std::optional<std::string> PushNotificationService::GetToken() const {
    return Kept(k_deviceToken);
}
std::optional<std::string> PushNotificationService::GetUserId() const {
    return Kept(k_pushUserId);
}

void PushNotificationService::Register() {
    // IsRegistered means that the routine is running, so a second call starts no second loop.
    // After the loop has ended for want of permission, a new call begins again with the device
    // step.
    if (!IsRegistered() && IsAvailable()) m_listening = Routines::StartPersistent(Listen());
}

bool PushNotificationService::NoteDevice(const ResponseData& answer) {
    const auto device = ReadPushAnswer<PushDevice>(answer);
    if (!device || device->token.empty()) {
        Log().Warn("No messages yet: {0}", answer.ErrorType);
        return false;
    }
    // Must be worked out before the new token is stored, or the two would be equal and the event
    // would not be sent. With no token kept yet, the comparison with nullopt gives true.
    const bool isNew = device->token != GetToken();
    m_db->SetString(k_deviceToken, device->token, true);
    m_db->SetString(k_pushUserId, device->user_id, true);
    if (isNew)
        platform::InstallAttribution::SendEvent("reporting_onesignalid",
                                                {{"onesignalCustomerId", device->user_id}});
    return true;
}

Routine PushNotificationService::Listen() {
    constexpr float k_secondsBetween = 300;
    const std::string nothing = "{}";
    bool isKnown = false;
    do { // the network may come later
        const Promise<ResponseData> answer = m_http.Post(PushAddress("/device"), nothing);
        while (!answer.IsSettled()) co_await NextFrame{};
        isKnown = NoteDevice(answer.Value());
        if (!isKnown) co_await RealSeconds{k_secondsBetween};
    } while (!isKnown && HasPermission());
    std::set<std::string> shown; // a cache on the way may repeat an answer without end
    while (HasPermission()) {
        const Promise<ResponseData> next = m_http.Get(PushAddress("/next"));
        while (!next.IsSettled()) co_await NextFrame{};
        const auto message = ReadPushAnswer<NotificationPayload>(next.Value());
        // Fresh messages are fetched without a pause, while a failure, a missing id or a repeat
        // costs the wait. For answers a, b, b the first two are handled at once, and the second b
        // brings five minutes' rest.
        if (message && !message->notificationID.empty() && shown.insert(message->notificationID).second)
            OnMessage(*message); // another may wait
        else
            co_await RealSeconds{k_secondsBetween};
    }
}

void PushNotificationService::OnMessage(const NotificationPayload& message) {
    if (!message.trigger.empty()) {
        m_inAppMessages.push_back(message);
        return ShowInAppMessages();
    }
    platform::DesktopMessages::Show(message.title, message.body,
                                    [this, message] { OnNotificationOpened(message); });
    OnNotificationReceived(message);
}

// --- Inside the game ---

void PushNotificationService::ShowInAppMessages() {
    if (m_areInAppMessagesPaused) return;
    // The values are compared as text: a message for "5" isn't due at "05", nor while its trigger
    // is unset.
    const auto isDue = [&](const NotificationPayload& message) {
        const std::string* value = m_triggers.Find(message.trigger);
        return value && *value == message.triggerValue;
    };
    for (const NotificationPayload& message : m_inAppMessages)
        if (isDue(message))
            PopupManager::Show(
                ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                    message.title, message.body, "Script/Button_Okay", true, Action(),
                    [this, message] { OnInAppMessageClicked({message.notificationID, message.launchURL}); }),
                PopupAdditionMode::ENQUEUE);
    // Removes the messages that the loop has just shown, by the same test, so that they don't come
    // up twice.
    std::erase_if(m_inAppMessages, isDue);
}
void PushNotificationService::AddTrigger(const std::string& name, const std::string& value) {
    m_triggers.Set(name, value);
    ShowInAppMessages();
}
void PushNotificationService::PauseInAppMessages(bool isPaused) {
    m_areInAppMessagesPaused = isPaused;
    // On a pause this returns at once; on resuming it shows what became due in between.
    ShowInAppMessages();
}

// --- What the provider knows ---

void PushNotificationService::SendTags(const Tags& tags) {
    m_http.Post(PushAddress("/tags"), JsonText({{"set", ToJson(tags)}}));
}
void PushNotificationService::DeleteTags(const std::vector<std::string>& names) {
    m_http.Post(PushAddress("/tags"), JsonText({{"delete", names}}));
}
void PushNotificationService::GetTags(std::function<void(const Tags&)> answer) {
    m_http.Get(PushAddress("/tags")).Then([answer = std::move(answer)](const ResponseData& response) {
        answer(ReadPushAnswer<Tags>(response).value_or(Tags()));
    });
}

void PushNotificationService::SetExternalUserId(const std::string& id, const Tags& extraData, Answer answer) {
    constexpr const char* k_signature = "auth_hash_token";
    // An empty id stands for removal, which is how RemoveExternalUserId uses it. Of extraData just
    // the signature is passed on.
    Json known{{"id", id}};
    if (const std::string* signature = extraData.Find(k_signature)) known[k_signature] = *signature;
    m_http.Post(PushAddress("/external"), JsonText(known))
        .Then([answer = std::move(answer)](const ResponseData& response) {
            if (answer) answer(response.ErrorType == HttpError::None);
        });
}

} // namespace game
