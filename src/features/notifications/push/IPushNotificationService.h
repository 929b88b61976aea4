#pragma once

#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "framework/services/IService.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

struct NotificationPayload {
    std::string notificationID, title, body;
    std::string launchURL; // what it leads to; "" is the game
    // A message inside the game, which waits until the game has set this trigger to this value.
    std::string trigger, triggerValue;
    FIELDS(NotificationPayload, notificationID, title, body, launchURL, trigger, triggerValue)
};

// Messages that the game's makers send to players. They come while the game runs, as notifications of the
// desktop.
class IPushNotificationService : public IService {
public:
    engine::Event<const NotificationPayload&> OnNotificationReceived, OnNotificationOpened,
        OnInAppMessageClicked;

    virtual void Register() = 0; // makes this device known, once the player allows it
    virtual bool IsRegistered() const = 0;
    virtual bool IsAvailable() const = 0;   // on this device
    virtual bool HasPermission() const = 0; // from the player: his yes to reminders counts for these too

    // By which messages find this device, and the provider's name for it; none before it has answered.
    virtual std::optional<std::string> GetToken() const = 0;
    virtual std::optional<std::string> GetUserId() const = 0;

    // Under which name the game knows the player. The answer says whether that is noted.
    using Answer = std::function<void(bool isDone)>;
    virtual void SetExternalUserId(const std::string& id, Answer answer) = 0;
    virtual void RemoveExternalUserId(Answer answer) = 0;

    // What the provider knows of this device, to choose whom it writes.
    using Tags = engine::OrderedMap<std::string, std::string>;
    virtual void SendTags(const Tags& tags) = 0;
    virtual void GetTags(std::function<void(const Tags&)> answer) = 0; // none when it doesn't answer
    virtual void DeleteTags(const std::vector<std::string>& names) = 0;

    virtual void AddTrigger(const std::string& name, const std::string& value) = 0;
    virtual void RemoveTrigger(const std::string& name) = 0;
    virtual void PauseInAppMessages(bool isPaused) = 0;
};

} // namespace game
