#pragma once

#include "config/experiments/IKVDService.h"
#include "features/notifications/push/IPushNotificationService.h"
#include "framework/services/AbstractService.h"
#include "net/HttpAdapter.h"

namespace game {

class IMessagingService : public IService {
public:
    // Tells the parent company how messages reach this player. Nobody waits for the answer; the next start
    // tells it again.
    virtual void SavePushNotificationContact() = 0;
};

class MessagingService : public AbstractService, public IMessagingService {
public:
    void SavePushNotificationContact() override;

private:
    void Send(const std::string& kvd);

    ServiceDependency<IPushNotificationService> m_push{this};
    ServiceDependency<IKVDService> m_kvd{this};
    HttpAdapter m_http{15};
};

} // namespace game
