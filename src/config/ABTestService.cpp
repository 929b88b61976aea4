/*
 * Keeps the player in at most one AB test and settles at boot whether he stays, leaves or joins.
 * Awake restores the saved config and test; Start then ends the boot flow at once or runs Boot,
 * which checks a current test with the server and registers for one if there is none. Both ways in
 * pass through Join, which saves the test before the server confirms it, so an interrupted start
 * can go on later. Each coroutine copies m_isAlive before it waits and looks at it afterwards,
 * before it touches members.
 */
#include "config/ABTestService.h"

#include "config/IABTest.h"
#include "engine/base/IsRecent.h"
#include "engine/crypto/Encoding.h"
#include "engine/json/PlainText.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/infra/DateTimeUtils.h"
#include "framework/infra/VGJson.h"
#include "framework/services/Context.h"
#include "platform/server/LocalServer.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr char k_testKey[] = "sttg/abservice/abconfig", k_historyKey[] = "sttg/abservice/abtest_history",
               k_configKey[] = "sttg/abservice/config";
constexpr char k_accepted[] = "ACCEPTED", k_rejected[] = "REJECTED",
               k_forcedToReject[] = "CLIENT_FORCED_TO_REJECT";

constexpr char k_context[] = "ctx/abservice";

// Checks the types of the settings that are present. A missing key passes, since the code that
// reads it has a fallback.
class ABTestServiceContextDef : public ISubContextDef {
public:
    bool Validate(std::string& reason) const override {
        const Context& context = Context::GetInstance();
        if (!context.HasContext(k_context)) {
            reason = std::string("Context ") + k_context + "is missing.";
            return false;
        }
        std::string invalid;
        const auto check = [&](const char* key, auto isRight) {
            if (context.ContainsData(k_context, key) && !isRight(context.GetData(k_context, key)))
                invalid += std::string("Invalid:") + key + ",";
        };
        check("registertestcalltimelimit",
              [](const engine::Value& value) { return value.Is<std::int64_t>(); });
        check("forcedisable", [](const engine::Value& value) { return value.Is<bool>(); });
        check("testimplementations",
              [](const engine::Value& value) { return value.Is<engine::ValueList>(); });
        if (!invalid.empty())
            reason = std::string("Problem on context parameters : [") + k_context + "]: " + invalid;
        return invalid.empty();
    }
};

} // namespace

ABTestService::ABTestService() : AbstractService(std::make_unique<ABTestServiceContextDef>()) {}

static engine::Value SettingOfTests(const char* key) {
    return Context::GetInstance().GetData(k_context, key);
}

static std::shared_ptr<IABTest> ImplementationOf(const std::string& slug) {
    for (const engine::Value& value : SettingOfTests("testimplementations").AsOr(engine::ValueList()))
        if (const auto test = value.AsShared<IABTest>(); test && test->TestSlug() == slug) return test;
    return nullptr;
}
static TestImplPolicy Policy() {
    return TestImplPolicy(SettingOfTests("testimplementationpolicy").AsOr(int(TestImplPolicy::Strict)));
}
// Under the weak policy a test may run without code for its slug; otherwise an implementation has
// to be listed.
static bool IsAllowed(const ABTestInstanceData& test) {
    return Policy() == TestImplPolicy::Weak || ImplementationOf(test.testSlug);
}

void ABTestService::Awake() {
    m_rest.emplace(RestAdapterData{"AB-API", "4.2.1", platform::LocalServer::AddressOf("AB", "/ab"),
                                   SettingOfTests("abservicetimeoutvalue").AsOr(15.0f)});
    if (const std::string text = m_persistency->GetString(k_configKey); !text.empty())
        m_config = VGJson::Deserialize<ABTestConfigData>(text).value_or(ABTestConfigData());
    if (const std::string text = m_persistency->GetString(k_testKey); !text.empty())
        m_test = VGJson::Deserialize<std::optional<ABTestInstanceData>>(text).value_or(std::nullopt);
    // The key is what names a test to the server, so one without it counts as none.
    if (m_test && m_test->testKey.empty()) m_test.reset();
    NameTestInEvents();
}

void ABTestService::Start() {
    const bool hasServer = !platform::LocalServer::AddressOf("AB", "").empty();
    const bool isDisabled = SettingOfTests("forcedisable").AsOr(false);
    if (isDisabled) Log().Info("AB test service forced to disable by the application...");
    // Without a server, or when disabled, a saved test stays as it is and the boot flow ends at
    // once.
    m_isLoading = hasServer && !isDisabled;
    if (m_isLoading)
        Boot().Forget();
    else
        OnBootFlowCompleted();
}

Task<> ABTestService::Boot() {
    const auto isAlive = m_isAlive;
    if (m_test) co_await CheckTest();
    // CheckTest may have released the player, so a registration can follow in the same boot.
    if (*isAlive && !m_test && !IsRegisterThrottled()) co_await Register();
    if (!*isAlive) co_return;
    m_isLoading = false;
    Log().Info("Finishing AB Test flow with {0}", m_ending);
    OnBootFlowCompleted();
}

bool ABTestService::IsRegisterThrottled() const {
    constexpr std::int64_t k_secondsBetween = 43200;
    const std::int64_t limit = SettingOfTests("registertestcalltimelimit").AsOr(k_secondsBetween);
    const std::int64_t last = m_config.lastRegisterCalledTimestamp;
    const std::int64_t now = DateTimeUtils::GetCurrentEpochSeconds();
    // -1 stands for no call so far. With a last call at 1000, the default limit of 43200 and now
    // at 11000, 33200 seconds are left.
    if (last == -1 || !IsRecent(last, limit, now)) return false;
    Log().Info("AB test register call is throttled (for another {0} seconds)...", last + limit - now);
    return true;
}

// The list holds tests that the player was made to leave and whose rejection the server hasn't
// confirmed. Register turns them down when they are offered again.
bool ABTestService::WasLeftByForce(const std::string& testKey) const {
    return std::ranges::count(m_config.forcedExitButNotNotifiedTestKeyList, testKey) > 0;
}

// --- In a test ---

struct GetTestStatusResponse : RestBaseResponse {
    std::string testStatus;
    FIELDS_WITH_BASE(GetTestStatusResponse, RestBaseResponse, testStatus)
};

// The player stays in it, unless the maker has released him.
Task<> ABTestService::CheckTest() {
    Log().Info("User is already in an AB test, skipping AB Test service \"register\" API call. "
               "[TestKey:{0} | VariantKey:{1}]",
               m_test->testKey, m_test->variantKey);
    const auto isAlive = m_isAlive;
    // Stays empty when the call fails, so neither branch below runs and the player keeps his test.
    std::string status;
    try {
        const RestAdapter::Parameters parameters{{"appVersion", ApplicationInfo::Version()}};
        const std::string path = "/v2/test/" + EscapeUrl(m_test->testKey);
        const GetTestStatusResponse answer = co_await m_rest->Get<GetTestStatusResponse>(path, parameters);
        status = answer.testStatus;
    } catch (const Error& error) {
        if (*isAlive) Log().Warn("GetTestStatus API call returned ERROR. [{0}]", error.what());
    }
    // ForceToExitCurrentTest may have emptied m_test during the wait.
    if (!*isAlive || !m_test) co_return;
    if (status == "ABORTED" || status == "USERS_RELEASED") {
        Log().Info(
            "Test this user currently in changed status to {0}. So releasing user '{1}' from test '{2}'",
            status, m_userService->GetUserId(), m_test->testKey);
        // Made before the move to history empties m_test, as the handler and the event still need
        // its data. Both run when it is no longer the current test.
        const ABTestEventArgs left{*m_test};
        MoveCurrentTestToHistory();
        if (const auto test = ImplementationOf(left.InstanceData.testSlug))
            test->ExitTestHandler(left.InstanceData.testKey);
        m_ending = "exit test";
        OnExitTest(left);
    } else if (status == "PUBLISHED" && !m_test->IsAccepted()) {
        // An acceptance that never got through is tried again here; the test counts as accepted
        // only once the server has noted it.
        const ABTestInstanceData test = *m_test;
        co_await Join(test);
    }
}

// --- Joining one ---

struct RegisterResponse : ABTestInstanceData {
    std::string status;
    FIELDS_NAMED_WITH_BASE(RegisterResponse, ABTestInstanceData, (status, "status"))
};

Task<> ABTestService::Register() {
    Log().Info("User is not in an AB test, calling AB Test service 'register' API call! "
               "[SDK Test Implementation policy: {0}]",
               Policy());
    const auto isAlive = m_isAlive;
    Json request = m_rest->NewRequest(m_userService->GetUserId());
    request["type"] = m_userService->IsFirstInstall() ? "NEW_USER" : "EXISTING_USER";
    const Promise<RegisterResponse> answer = m_rest->Post<RegisterResponse>("/v2/register", request);
    // Counts from the call and not from its answer, and is saved before the wait, so failed or
    // interrupted calls are throttled too.
    m_config.lastRegisterCalledTimestamp = DateTimeUtils::GetCurrentEpochSeconds();
    SaveConfig();

    ABTestErrorArgs fault;
    try {
        const RegisterResponse test = co_await answer;
        if (!*isAlive) co_return;
        Log().Info("Register API call returned SUCCESS. [{0}]", JsonText(ToJson(test)));
        // The first check that fails names the fault. The key comes first, as without one there is
        // no test to reject.
        if (test.testKey.empty())
            fault = {904, "INVALID_JSON"};
        else if (WasLeftByForce(test.testKey)) {
            Log().Info("Client forced to exit registered test before, so sending REJECTED status");
            fault = {906, k_forcedToReject};
        } else if (!IsAllowed(test))
            fault = {906, "NO_CLIENT_TEST_INSTANCE_IMPL"};
        else if (!test.variantData.is_object())
            fault = {905, "INVALID_VARIANT"};
        else {
            // A join that the server didn't confirm is no fault here: the test stays saved as
            // ASSIGNED, and CheckTest takes it up at a later start if it is PUBLISHED.
            co_await Join(test);
            co_return;
        }
        // Tells the server why the test was turned down. For one left by force, this also clears
        // its key from the list once it is noted.
        if (!test.testKey.empty()) co_await NotifyStatus(test.testKey, k_rejected, fault.ErrorMessage);
    } catch (const RestError& error) {
        fault = {error.errorCode, error.what()};
        if (*isAlive) Log().Warn("Register API call returned ERROR. [{0}]", error.what());
    }
    if (!*isAlive) co_return;
    m_ending = "error";
    OnRegisterTestFail(fault);
}

// True once the server knows that the player takes part. Until then each start tries again.
Task<bool> ABTestService::Join(ABTestInstanceData test) {
    const auto isAlive = m_isAlive;
    // Read before the status changes below. A test that comes in already accepted skips the
    // notification and the implementation's success handler.
    const bool isAccepted = test.IsAccepted();
    test.registerTimestamp = std::to_string(DateTimeUtils::GetCurrentEpochSeconds());
    test.registerAppVersion = ApplicationInfo::Version();
    test.registerBuildNumber = std::to_string(ApplicationInfo::BuildNumber());
    if (!isAccepted) test.testInstanceStatus = "ASSIGNED";
    m_test = test;
    // Saved before the wait, so that closing the game meanwhile doesn't lose the test.
    SaveTest();
    bool isKnown = isAccepted;
    if (!isKnown) isKnown = co_await NotifyStatus(test.testKey, k_accepted, "");
    // By now m_test may be gone or be another test, which must not be marked as accepted.
    if (!isKnown || !*isAlive || !m_test || m_test->testKey != test.testKey) co_return false;
    m_test->testInstanceStatus = k_accepted;
    SaveTest();
    if (const auto code = isAccepted ? nullptr : ImplementationOf(m_test->testSlug))
        code->RegisterSuccessHandler(*m_test);
    m_ending = "success";
    OnRegisterTestSuccess({*m_test});
    co_return true;
}

struct NotifyStatusResponse : RestBaseResponse {
    std::string testKey, testInstanceStatus;
    FIELDS_WITH_BASE(NotifyStatusResponse, RestBaseResponse, testKey, testInstanceStatus)
};

// True when the server has noted it.
Task<bool> ABTestService::NotifyStatus(std::string testKey, std::string status, std::string reason) {
    // The parameters are values, since a caller such as ForceToExitCurrentTest doesn't stay until
    // the end.
    const auto isAlive = m_isAlive;
    Json request = m_rest->NewRequest(m_userService->GetUserId());
    request["testInstanceStatus"] = status;
    request["reason"] = reason.empty() ? Json() : Json(reason);
    const std::string path = "/v2/test/" + EscapeUrl(testKey) + "/notify-status";
    bool isNoted = false;
    try {
        const NotifyStatusResponse answer = co_await m_rest->Post<NotifyStatusResponse>(path, request);
        // An answer counts only if it repeats both the key and the status that were sent.
        isNoted = answer.status == "ok" && answer.testKey == testKey && answer.testInstanceStatus == status;
    } catch (const Error& error) {
        if (*isAlive) Log().Warn("NotifyStatus API call returned ERROR. [{0}]", error.what());
    }
    // std::erase returns how many keys went, so the config is saved only when the list has
    // changed.
    if (isNoted && *isAlive && status == k_rejected &&
        std::erase(m_config.forcedExitButNotNotifiedTestKeyList, testKey))
        SaveConfig();
    co_return isNoted;
}

// --- Leaving ---

void ABTestService::ForceToExitCurrentTest() {
    if (!m_test) return;
    const std::string testKey = m_test->testKey;
    if (!WasLeftByForce(testKey)) m_config.forcedExitButNotNotifiedTestKeyList.push_back(testKey);
    // Saved before anything is sent, so that Register still refuses this test if the notification
    // gets lost.
    SaveConfig();
    // Nothing waits for the answer, so the player leaves the test at once even without a
    // connection.
    NotifyStatus(testKey, k_rejected, k_forcedToReject).Forget();
    m_analytics->TrackEvent("abtest_forced_exit",
                            {{"ombrevia_id", m_userService->GetUserId()}, {"test_key", testKey}});
    MoveCurrentTestToHistory();
}

// Needs m_test to be set, and leaves it empty.
void ABTestService::MoveCurrentTestToHistory() {
    Json history = ReadableJson(m_persistency->GetString(k_historyKey));
    // A missing or unreadable history starts anew as an empty list.
    if (!history.is_array()) history = Json::array();
    history.push_back({{"testKey", m_test->testKey},
                       {"variantKey", m_test->variantKey},
                       {"registerTimestamp", m_test->registerTimestamp},
                       {"registerAppVersion", m_test->registerAppVersion},
                       {"registerBuildNumber", m_test->registerBuildNumber},
                       {"leaveTimestamp", std::to_string(DateTimeUtils::GetCurrentEpochSeconds())},
                       {"leaveAppVersion", ApplicationInfo::Version()},
                       {"leaveBuildNumber", std::to_string(ApplicationInfo::BuildNumber())},
                       {"testSlug", m_test->testSlug}});
    m_test.reset();
    SaveTest();
    m_persistency->SetString(k_historyKey, JsonText(history), true);
}

// Also called without a test, to overwrite the saved one, so that Awake doesn't bring it back.
void ABTestService::SaveTest() {
    m_persistency->SetString(k_testKey, JsonText(ToJson(m_test)), true);
    NameTestInEvents();
}

// Whoever takes part says so in each analytics event.
void ABTestService::NameTestInEvents() {
    const auto name = [this](const char* key, const std::string ABTestInstanceData::* text) {
        // A test that is only assigned isn't named. The text is copied into the callback, so it
        // doesn't depend on m_test later.
        if (m_test && m_test->IsAccepted())
            m_analytics->AddConfigFromContext(key, [value = (*m_test).*text] { return value; });
        else
            m_analytics->RemoveConfigFromContext(key);
    };
    name("test_key", &ABTestInstanceData::testKey);
    name("variant_key", &ABTestInstanceData::variantKey);
}

void ABTestService::SaveConfig() {
    m_persistency->SetString(k_configKey, JsonText(ToJson(m_config)), true);
}

} // namespace game
