#pragma once

#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "engine/json/Json.h"
#include "framework/services/IService.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

// What the makers wrote. The desktop shows title and body; the rest is for who listens.
struct NotificationPayload {
    std::string notificationID, sound, title, body, subtitle;
    std::string launchURL; // what it leads to; "" is the game
    engine::Json additionalData = engine::Json::object(), actionButtons = engine::Json::object();
    bool contentAvailable = false;
    int badge = 0;
    std::string smallIcon, largeIcon, bigPicture, smallIconAccentColor, ledColor;
    int lockScreenVisibility = 1;
    std::string groupKey, groupMessage, fromProjectNumber;
    // A message inside the game, which waits until the game has set this trigger to this value.
    std::string trigger, triggerValue;
    FIELDS(NotificationPayload, notificationID, sound, title, body, subtitle, launchURL, additionalData,
           actionButtons, contentAvailable, badge, smallIcon, largeIcon, bigPicture, smallIconAccentColor,
           ledColor, lockScreenVisibility, groupKey, groupMessage, fromProjectNumber, trigger, triggerValue)
};

struct InAppMessageClickInfo {
    std::string ClickName, ClickUrl;
    bool ClosesMessage = true, FirstAction = true;
};

// Messages that the game's makers send to players. They come while the game runs, as notifications of the
// desktop.
class IPushNotificationService : public IService {
public:
    engine::Event<const NotificationPayload&> OnNotificationReceived, OnNotificationOpened;
    engine::Event<const InAppMessageClickInfo&> OnInAppMessageClicked;

    virtual void Register() = 0; // makes this device known, once the player allows it
    virtual bool IsRegistered() const = 0;
    virtual bool IsAvailable() const = 0;   // on this device
    virtual bool HasPermission() const = 0; // from the player: his yes to reminders counts for these too

    // By which messages find this device, and the provider's name for it; none before it has answered.
    virtual std::optional<std::string> GetToken() const = 0;
    virtual std::optional<std::string> GetUserId() const = 0;

    using Tags = engine::OrderedMap<std::string, std::string>;

    // Under which name the game knows the player. A provider that checks it wants "auth_hash_token" with it.
    // The answer says whether that is noted.
    using Answer = std::function<void(bool isDone)>;
    virtual void SetExternalUserId(const std::string& id, const Tags& extraData, Answer answer) = 0;
    virtual void RemoveExternalUserId(Answer answer) = 0;

    // What the provider knows of this device, to choose whom it writes.
    virtual void SendTags(const Tags& tags) = 0;
    virtual void GetTags(std::function<void(const Tags&)> answer) = 0; // none when it doesn't answer
    virtual void DeleteTags(const std::vector<std::string>& names) = 0;

    virtual void AddTrigger(const std::string& name, const std::string& value) = 0;
    virtual void RemoveTrigger(const std::string& name) = 0;
    virtual void PauseInAppMessages(bool isPaused) = 0;
};

} // namespace game
