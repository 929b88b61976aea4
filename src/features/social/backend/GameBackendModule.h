#pragma once

#include "engine/base/Enum.h"
#include "features/social/backend/GameBackendClient.h"
#include "framework/logging/Logger.h"

namespace game {

ENUM(ModuleStatus, int, NotStarted = 0, Awake, Started, Destroyed)

// One subject of the game backend. Answers come on a later frame; what can't even be asked fails at once.
class AbstractGameBackendServiceModule {
public:
    using OnError = std::function<void(const GameBackendServiceException&)>;
    using OnDone = std::function<void()>;

    virtual ~AbstractGameBackendServiceModule() = default;

    ModuleStatus Status() const { return m_status; }
    void Awake(std::shared_ptr<GameBackendClient> client);
    virtual void Start();
    void Destroy();

protected:
    explicit AbstractGameBackendServiceModule(std::string name) : m_name(std::move(name)) {}

    GameBackendClient* Client() const { return m_client.get(); } // null before it woke, and after its end
    Logger& Log() const;
    // False, after it has told why, when this device isn't signed in.
    bool CanAsk(const OnError& onError) const;

    using Attributes = GameBackendClient::Attributes;
    using OnReply = std::function<void(const GameBackendReply&)>;
    // Only good replies are handed on. An error's message begins with `failure`.
    void Ask(const std::string& event, const Attributes& attributes, const std::string& failure,
             OnReply onReply, OnError onError) const;
    // The same, in the player's name.
    void AskAsPlayer(const std::string& event, Attributes attributes, const std::string& failure,
                     OnReply onReply, OnError onError) const;

private:
    std::string m_name;
    std::shared_ptr<GameBackendClient> m_client;
    ModuleStatus m_status = ModuleStatus::NotStarted;
};

} // namespace game
