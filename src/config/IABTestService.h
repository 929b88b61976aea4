#pragma once

#include "engine/base/Event.h"
#include "engine/json/JsonMapping.h"
#include "framework/services/IService.h"

#include <string>

namespace game {

// A test of the maker's own service that the player is in.
struct ABTestInstanceData {
    std::string testKey, variantKey, testSlug;
    engine::Json variantData; // what it sets, by name; null when that is missing
    std::string testStatus, testInstanceStatus;
    std::string registerTimestamp, leaveTimestamp, testStartTimestamp,
        testEndTimestamp; // Unix seconds, as texts
    std::string registerAppVersion, registerBuildNumber;

    FIELDS_NAMED(ABTestInstanceData, (testKey, "testKey"), (variantKey, "variantKey"),
                 (variantData, "variantData"), (testStatus, "testStatus"),
                 (registerTimestamp, "registerTimestamp"), (leaveTimestamp, "leaveTimestamp"),
                 (testStartTimestamp, "startDate"), (testEndTimestamp, "endDate"),
                 (testInstanceStatus, "testInstanceStatus"), (registerAppVersion, "registerAppVersion"),
                 (registerBuildNumber, "registerBuildNumber"), (testSlug, "testSlug"))
    bool IsAccepted() const { return testInstanceStatus == "ACCEPTED"; }
};

struct ABTestEventArgs {
    ABTestInstanceData InstanceData;
};
struct ABTestErrorArgs {
    int ErrorCode = 0;
    std::string ErrorMessage;
};

// At every start asks whether the player is still in his test, or for one to join.
class IABTestService : public IService {
public:
    engine::Event<const ABTestEventArgs&> OnRegisterTestSuccess; // joined at this start
    engine::Event<const ABTestErrorArgs&> OnRegisterTestFail;
    engine::Event<const ABTestEventArgs&> OnExitTest; // released from it
    engine::Event<> OnBootFlowCompleted;              // after one of these, or none

    virtual const ABTestInstanceData* GetRegisteredTest() const = 0; // or null
    virtual bool IsInABTest() const = 0;
    virtual bool IsABTestLoading() const = 0; // still asking
    // Leaves the test for good. Its settings stay until the next start.
    virtual void ForceToExitCurrentTest() = 0;
};

} // namespace game
