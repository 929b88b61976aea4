/*
 * Declares the service that looks after the player's AB test, with the small record of its own
 * that it keeps. At most one test is held at a time: the optional is either empty or filled, and
 * the public getters answer from it without asking anybody. The steps that talk to others are
 * coroutine tasks, so their results come after the call has returned.
 */
#pragma once

#include "analytics/IAnalyticsService.h"
#include "config/IABTestService.h"
#include "engine/object/Task.h"
#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "net/rest/RestAdapter.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <optional>

namespace game {

struct ABTestConfigData {
    std::int64_t lastRegisterCalledTimestamp = -1;                // Unix seconds; -1: never
    std::vector<std::string> forcedExitButNotNotifiedTestKeyList; // the server doesn't know yet
    FIELDS(ABTestConfigData, lastRegisterCalledTimestamp, forcedExitButNotNotifiedTestKeyList)
};

// Needs the configuration set "ctx/abservice".
class ABTestService : public AbstractService, public IABTestService {
public:
    ABTestService();
    void Awake() override;
    void Start() override;

    // The pointer leads into m_test itself, so it is good only until that is reset or filled anew.
    const ABTestInstanceData* GetRegisteredTest() const override { return m_test ? &*m_test : nullptr; }
    bool IsInABTest() const override { return m_test.has_value(); }
    bool IsABTestLoading() const override { return m_isLoading; }
    void ForceToExitCurrentTest() override;

private:
    engine::Task<> Boot();
    engine::Task<> CheckTest();
    engine::Task<> Register();
    engine::Task<bool> Join(ABTestInstanceData test);
    // The strings come by value: a suspended coroutine keeps its own copies, where a reference
    // could outlive its string.
    engine::Task<bool> NotifyStatus(std::string testKey, std::string status, std::string reason);

    bool IsRegisterThrottled() const;
    bool WasLeftByForce(const std::string& testKey) const;
    void MoveCurrentTestToHistory();
    void SaveTest();
    void NameTestInEvents();
    void SaveConfig();

    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IUserService> m_userService{this};
    ServiceDependency<IAnalyticsService> m_analytics{this};
    std::optional<RestAdapter> m_rest;
    std::optional<ABTestInstanceData> m_test;
    ABTestConfigData m_config;
    bool m_isLoading = false;
    const char* m_ending = "silently"; // how this start's questions ended
};

} // namespace game
