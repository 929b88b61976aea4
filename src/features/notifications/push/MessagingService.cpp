/*
 * Reports the device's push token to a messaging server, filed under the player's KVD. Permission,
 * availability and token are checked at once; the KVD arrives through a promise, and Send then
 * builds the request from it. The outcome is logged and goes no further.
 */
#include "features/notifications/push/MessagingService.h"

#include "config/HCConsts.h"
#include "config/experiments/AxoToken.h"
#include "engine/crypto/Encoding.h"
#include "engine/json/Json.h"
#include "platform/Deployment.h"
#include "platform/device/Device.h"
#include "platform/server/LocalServer.h"
#include "texts/Localization.h"

using namespace engine;

namespace game {

void MessagingService::SavePushNotificationContact() {
    if (!m_push->HasPermission())
        return Log().Debug("Has no permission for notifications, can't save push notification contact");
    if (!m_push->IsAvailable())
        return Log().Debug("Service is not available, can't save push notification contact");
    if (!m_push->GetToken()) return Log().Debug("Token is null, can't save push notification contact");
    // The KVD may come after this method has returned, which is why Send asks for the token afresh
    // and puts an empty text in the body if it has gone by then.
    m_kvd->GetKVD().Then([this](const std::string& kvd) {
        if (kvd.empty())
            Log().Debug("Could not get KVD. Push notification contact could not be set.");
        else
            Send(kvd);
    });
}

void MessagingService::Send(const std::string& kvd) {
    const std::string address = platform::LocalServer::AddressOf("OVRIN", "");
    const std::string app = HCConsts::OVRIN_APPID();
    // Without an address nothing is sent, and unlike the checks before it this leaves no log line.
    if (address.empty()) return;
    const AxoToken token{kvd, app, HCConsts::OVRIN_SEED(), HCConsts::OVRIN_SECRET()};
    const Json body{{"client_id", "3"},
                    {"device_id", platform::Device::UniqueId()},
                    {"locale", Localization::CurrentLanguageCode()},
                    {"platform", "GCM"},
                    {"product_id", platform::DeploymentSetting("PUSH_PRODUCT")},
                    {"token", m_push->GetToken().value_or("")}};
    // The KVD becomes one part of the path, so it is escaped: a slash in it would otherwise split
    // the path.
    m_http
        .Put(address + "/messaging/v1/app/" + app + "/channel/pn/id/" + EscapeUrl(kvd), JsonText(body),
             {{"Authorization", "token " + token.Generate()},
              {"app-id", app},
              {"auth-type", "user"},
              {"content-type", "application/json"}})
        .Then([this](const ResponseData& response) {
            Log().Info("save-push-notification-contact: {0} {1}", response.StatusCode, response.ErrorType);
        });
}

} // namespace game
