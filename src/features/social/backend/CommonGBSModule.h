/*
 * Declares three questions to the backend, whose answers arrive through callbacks, and the
 * settings record that one of them yields.
 */
#pragma once

#include "engine/base/Fields.h"
#include "features/social/backend/GameBackendModule.h"

#include <optional>

namespace game {

// Read from the "settings" member of the reply. A reply without that member goes to onError, so an
// object with these defaults never stands in for a missing record.
struct RemoteApplicationSettings {
    std::string currentVersion;
    bool forceUpdate = false;
    engine::OrderedMap<std::string, std::string> dataMap;
    FIELDS(RemoteApplicationSettings, currentVersion, forceUpdate, dataMap)
};

// General facts that the game backend knows.
class CommonGBSModule : public AbstractGameBackendServiceModule {
public:
    CommonGBSModule() : AbstractGameBackendServiceModule("Common") {}

    using OnTime = std::function<void(const std::string& callbackPayload, std::optional<double> utcSeconds,
                                      std::optional<double> utcMilliseconds)>;
    // A time that the reply lacks comes as nullopt and a missing payload as ""; neither counts as
    // an error.
    void GetCurrentServerUTC(const std::string& callbackPayload, OnTime onSuccess, OnError onError);

    using OnSettings = std::function<void(const RemoteApplicationSettings&)>;
    void GetApplicationSettings(const std::string& applicationId, OnSettings onSuccess, OnError onError);

    using OnIp = std::function<void(const std::string& callbackPayload, const std::string& clientIp)>;
    void GetClientIp(OnIp onSuccess, OnError onError);

private:
    // Only replies with data are handed on.
    void AskForData(const std::string& event, const Attributes& attributes,
                    std::function<void(const engine::Json& data)> onData, OnError onError);
};

} // namespace game
