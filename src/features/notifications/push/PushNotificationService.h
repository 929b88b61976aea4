/*
 * Declares the push service that polls for messages on behalf of the game. Its state falls in two
 * parts: the token and user id live in the key-value store and outlast a run, while waiting
 * messages and triggers are held in memory and are gone after it.
 */
#pragma once

#include "engine/object/Routine.h"
#include "features/notifications/push/IPushNotificationService.h"
#include "framework/services/AbstractService.h"
#include "net/HttpAdapter.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

class PushNotificationService : public AbstractService, public IPushNotificationService {
public:
    void Start() override;
    void Destroy() override;

    void Register() override;
    // The running routine is the registration; a stored token alone doesn't count.
    bool IsRegistered() const override { return m_listening.IsRunning(); }
    bool IsAvailable() const override;
    bool HasPermission() const override;
    std::optional<std::string> GetToken() const override;
    std::optional<std::string> GetUserId() const override;
    void SetExternalUserId(const std::string& id, const Tags& extraData, Answer answer) override;
    void RemoveExternalUserId(Answer answer) override { SetExternalUserId("", {}, std::move(answer)); }
    void SendTags(const Tags& tags) override;
    void GetTags(std::function<void(const Tags&)> answer) override;
    void DeleteTags(const std::vector<std::string>& names) override;
    void AddTrigger(const std::string& name, const std::string& value) override;
    // Messages already waiting for this trigger stay in the list and come up if it is set to their
    // value later.
    void RemoveTrigger(const std::string& name) override { m_triggers.Erase(name); }
    void PauseInAppMessages(bool isPaused) override;

private:
    engine::Routine Listen();
    bool NoteDevice(const ResponseData& answer); // false when the provider doesn't know it
    void OnMessage(const NotificationPayload& message);
    void ShowInAppMessages();
    std::optional<std::string> Kept(const char* key) const;

    ServiceDependency<IPersistencyService> m_db{this};
    HttpAdapter m_http;
    // One handle for the one routine: Register sets it when none is running, and Destroy stops it.
    engine::RoutineHandle m_listening;
    std::vector<NotificationPayload> m_inAppMessages; // not shown yet
    engine::OrderedMap<std::string, std::string> m_triggers;
    bool m_areInAppMessagesPaused = false;
};

} // namespace game
