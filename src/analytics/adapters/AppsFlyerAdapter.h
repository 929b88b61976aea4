#pragma once

#include "analytics/adapters/FrameControlledTaskManager.h"
#include "analytics/adapters/IAnalyticsAdapter.h"
#include "platform/attribution/InstallAttribution.h"

namespace game {

class IUserService;

// Tells purchases and milestones to the service that knows where players come from, and hands on what it
// knows.
class AppsFlyerAdapter : public IAnalyticsAdapter {
public:
    static constexpr char ImplementationId[] = "AppsFlyer";
    explicit AppsFlyerAdapter(IUserService& user) : m_userService(user) {}
    ~AppsFlyerAdapter() override;

    std::string GetImplementationId() const override { return ImplementationId; }
    bool Start(IAnalyticsService& service) override;
    void OnServiceReady() override;
    // Only milestones.
    void TrackEvent(const std::string& name, const AnalyticsParameters& parameters) override;
    void TrackRevenue(int amount, const AnalyticsParameters& parameters) override;

private:
    void OnNews(const platform::InstallAttribution::News& news);
    bool SendAttributionId(); // false: the service doesn't know this device yet
    void TryAgain();          // each frame, until all is sent

    IUserService& m_userService;
    IAnalyticsService* m_service = nullptr;
    engine::ValueMap m_milestones; // the names of the events that go there
    FrameControlledTaskManager m_tasks;
    bool m_isAttributionIdSent = false;
};

} // namespace game
