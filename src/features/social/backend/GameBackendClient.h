#pragma once

#include "engine/base/Errors.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/json/Json.h"
#include "engine/object/Task.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace game {

struct GameBackendServiceException : engine::Error {
    explicit GameBackendServiceException(const std::string& message, std::string rawAsJson = {})
        : Error("GameBackendServiceException", message), rawAsJson(std::move(rawAsJson)) {}
    // What the backend itself said: {"result": {"status", "type"}}. Empty when this device found the fault.
    std::string rawAsJson;
};

struct GameBackendReply {
    engine::Json body;  // an object, when all went well
    std::string errors; // else, as JSON
    bool HasErrors() const { return !errors.empty(); }
    const engine::Json& Result() const; // {"status", "type", "data"} of an event; null when it has none
    const engine::Json& Data() const;   // null too
};

// The game's line to its backend. Once connected, it connects again by itself whenever it was lost.
class GameBackendClient : public std::enable_shared_from_this<GameBackendClient> {
public:
    using Answer = std::function<void(const GameBackendReply&)>; // on a later frame
    using Attributes = engine::OrderedMap<std::string, std::string>;

    void Connect();
    bool IsAvailable() const { return m_isAvailable.value_or(false); }
    engine::Event<bool> AvailabilityChanged; // also when the first try has failed

    static std::string DeviceId();                                 // as the platform reports it
    void Authenticate(const std::string& deviceId, Answer answer); // again and again, while it is refused
    bool IsAuthenticated() const { return m_isAuthenticated; }

    void SendEvent(const std::string& key, const Attributes& attributes, Answer answer);

private:
    void Ask(const std::string& path, const engine::Json& body, Answer answer);
    void SetAvailable(bool isAvailable);
    engine::Task<> AuthenticateLater(std::string deviceId, Answer answer);

    std::optional<bool> m_isAvailable; // none: not known yet
    bool m_isConnecting = false, m_isAuthenticated = false, m_triesLater = false;
    float m_secondsToNextTry = 2;
};

} // namespace game
