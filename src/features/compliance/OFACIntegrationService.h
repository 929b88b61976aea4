#pragma once

#include "analytics/IAnalyticsService.h"
#include "features/compliance/IOFACIntegrationService.h"
#include "framework/services/AbstractService.h"
#include "net/IInstrumentsService.h"
#include "net/rest/RestAdapter.h"

#include <optional>

namespace game {

// Asks the parent company's risk service. A clear answer holds for ten minutes.
class OFACIntegrationService : public AbstractService, public IOFACIntegrationService {
public:
    void Awake() override;
    void Start() override;

    void CheckIp(const std::string& ip, Answer answer) override;
    void CheckStatusForClient(Answer answer) override;

private:
    struct Verdict {
        bool isAllowed = true;
        bool isClear = false; // else something went wrong
    };
    void Ask(const std::string& ip, std::function<void(Verdict)> answer);
    void Tell(bool isAllowed, const Answer& answer);

    ServiceDependency<IInstrumentsService> m_instruments{this};
    ServiceDependency<IAnalyticsService> m_analytics{this};
    std::optional<RestAdapter> m_rest;
    std::optional<bool> m_lastClearAnswer;
    double m_askedAt = 0; // when that was asked for
};

} // namespace game
