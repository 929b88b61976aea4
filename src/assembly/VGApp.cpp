/*
 * Drives start-up through two gates: ContinueWhenComplianceIsReady lets tiers 2 and 3 begin, and
 * CompleteWhenReady lets tier 4 begin and ends the whole. Init and the event handlers set flags in
 * s_boot and then call a gate, so the signals may come in different orders, even while a tier is
 * still loading. Whichever arrives last does the remaining work inside its own call, so Init may
 * return well before OnInitCompleted is raised. s_boot also keeps the configuration and the
 * services that later handlers and the public queries read. Nothing locks it, so all of this has
 * to run on one thread.
 */
#include "assembly/VGApp.h"

#include "analytics/AnalyticsService.h"
#include "analytics/OMBVAttributionService.h"
#include "config/ABTestService.h"
#include "engine/base/Text.h"
#include "features/compliance/EngineComplianceListenerService.h"
#include "features/compliance/OMBVCoreComplianceAnalyticsHelper.h"
#include "framework/services/Context.h"
#include "framework/services/EventDispatcher.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/TaskSchedulerService.h"
#include "framework/services/UserService.h"
#include "framework/services/VGException.h"
#include "net/InstrumentsService.h"
#include "persistence/keyvalue/PersistencyService.h"
#include "persistence/keyvalue/PlayerPrefsAdapter.h"

#include <locale>
#include <utility>

namespace game {
namespace {

Logger& s_appLog = Logger::Factory::Create<VGApp>();

// The one record of a start-up. The flags only go from false to true: "is", "are" and "has" say
// what has happened so far, and the two hasBegun flags make each gate open once. The service
// pointers stay null until their tier is loaded.
struct StartUp {
    VGAppConfig config;
    bool hasContexts = false;

    // What the gates between the tiers wait for.
    bool isTier1Loaded = false, isCoreComplianceReady = false;
    bool isTier3Loaded = false, areBootChecksDone = false, isTrackingAnswered = false;
    bool hasBegunTier2 = false, hasBegunTier4 = false;
    bool isCompleted = false;

    std::shared_ptr<OMBVCoreComplianceService> coreCompliance;
    std::shared_ptr<AnalyticsService> analytics;
    std::shared_ptr<OMBVAttributionService> attribution;
} s_boot;

// Sets the locale of the whole program, not of one thread. "Invariant" in any case selects the
// classic "C" locale. A name the platform doesn't know makes std::locale throw std::runtime_error,
// which leaves Init before any context or service exists.
void ForceCulture(const std::string& name) {
    if (name.empty()) return;
    s_appLog.Debug("Current Culture = {0}", std::locale().name());
    const bool isInvariant = engine::EqualsIgnoringCase(name, "invariant");
    if (isInvariant)
        s_appLog.Debug("Culture info overwriting for current thread to Invariant");
    else
        s_appLog.Debug("Culture info overwriting for current thread: {0}", name);
    std::locale::global(isInvariant ? std::locale::classic() : std::locale(name));
    s_appLog.Debug("Current Culture After Modification = {0}", std::locale().name());
}

void CreateCoreContexts() {
    const auto runMode = std::make_shared<Mode>(ApplicationInfo::RunMode());
    ContextBuilder::Create()
        .BeginContext(CoreConsts::Context::Name)
        .PutData(CoreConsts::Context::KeyAppId, s_boot.config.VGAppId)
        .EndContext()
        .BeginContext(CoreAppConsts::Context::Name)
        .PutData(CoreAppConsts::Context::KeyVGAppId, s_boot.config.VGAppId)
        .PutData(CoreAppConsts::Context::KeyAppRunMode, runMode);
    // Looks for a context that isn't one of the two built above, so it has to exist before Init is
    // called. The answer is taken once: a context added later doesn't change what RequireContexts
    // decides.
    s_boot.hasContexts = Context::GetInstance().HasContext("AnalyticsService");
}

// Analytics events that framework code raises without knowing the service.
void ForwardToAnalytics(const std::string&, const EventPayload& payload) {
    const std::string name = payload.GetOr("event_name", {}).AsOr<std::string>("");
    // An event without a name, or whose name isn't text, is dropped.
    if (name.empty()) return;
    AnalyticsParameters parameters;
    // A value that isn't a string keeps its key but is passed on as nullopt. With {"event_name":
    // "x", "count": 3} the event x gets event_name = "x" and count without a value, since the name
    // is sent as a parameter too.
    for (const auto& [key, value] : payload)
        parameters.Set(key, value.Is<std::string>() ? std::optional(value.As<std::string>()) : std::nullopt);
    s_boot.analytics->TrackEvent(name, parameters);
}

void LoadTier4() {
    s_appLog.Info("Loading Tier 4 core services...");
    const auto abTests = std::make_shared<ABTestService>();
    // The game's callbacks are attached before LoadServices, so that events raised while the
    // service is being loaded reach them too.
    abTests->OnRegisterTestSuccess += s_boot.config.OnABTestRegisterSuccessCallback;
    abTests->OnRegisterTestFail += s_boot.config.OnABTestRegisterFailCallback;
    abTests->OnExitTest += s_boot.config.OnABTestExitTestCallback;
    abTests->OnBootFlowCompleted += s_boot.config.OnABTestBootFlowCompletedCallback;
    ServiceLocator::Instance().LoadServices(ServiceMap().Add<IABTestService>(abTests));
    s_appLog.Info("Completed starting Tier 4 core services...");
}

void CompleteWhenReady() {
    // Called after tier 3 and from both compliance handlers; the calls that come too early end
    // here. With the boot checks done but isTier3Loaded still false, for example, nothing happens,
    // and the call at the end of ContinueWhenComplianceIsReady finishes the job.
    if (!s_boot.isTier3Loaded || !s_boot.areBootChecksDone || !s_boot.isTrackingAnswered) return;
    if (std::exchange(s_boot.hasBegunTier4, true)) return; // a later change of the player's answer
    s_appLog.Info("Completed starting Tier 3 core services...");
    s_appLog.Debug("Compliance Service boot complete event received... Continuing to initialize...");
    LoadTier4();
    // Set before the event is raised, so that a listener of OnInitCompleted already sees
    // Initialized() return true.
    s_boot.isCompleted = true;
    s_appLog.Debug(
        "Starting initialization VellGames Core App ended successfully! =============================");
    VGApp::OnInitCompleted();
}

void OnBootChecksCompleted(const ComplianceEventArgs&) {
    s_boot.areBootChecksDone = true;
    s_appLog.Info("Game running on a non-iOS Device. Do not check if Apple AppTracking supported on current "
                  "device, continue execution.");
    s_boot.isTrackingAnswered = true; // devices of this kind don't ask
    CompleteWhenReady();
}

void OnTrackingConsentChanged(AppTrackingAuthorizationStatus status) {
    // Only the first change counts for start-up, so the handler takes itself off the event. Which
    // answer was given doesn't matter here: a refusal lets start-up go on just as a consent does.
    s_boot.coreCompliance->OnAppleAppTrackingTransparencyConsentChanged -= &OnTrackingConsentChanged;
    s_appLog.Info("=== VGApp received AppTrackingAuthorizationStatus change signal -- {0}", status);
    s_boot.isTrackingAnswered = true;
    CompleteWhenReady();
}

void LoadTier3() {
    s_appLog.Info("Loading Tier 3 core services...");
    const auto compliance = s_boot.config.MakeComplianceService(s_boot.config.OnDeleteDataFromDeviceCallback);
    // Subscribed before the service is loaded: checks that complete during LoadServices would
    // otherwise go unnoticed and tier 4 would wait forever.
    compliance->OnBootChecksCompleted += &OnBootChecksCompleted;
    s_boot.attribution = std::make_shared<OMBVAttributionService>();
    ServiceLocator::Instance().LoadServices(
        ServiceMap()
            .Add<IOMBVAttributionService>(s_boot.attribution)
            .Add<IInstrumentsService>(std::make_shared<InstrumentsService>())
            .Add<IComplianceService>(compliance)
            .Add<ITaskSchedulerService>(std::make_shared<TaskSchedulerService>()));
    s_appLog.Debug("Waiting loading Tier 3 core services for Compliance boot event...");
    // Comes after LoadServices, so that a signal raised during the loading can't start tier 4
    // while tier 3 is incomplete.
    s_boot.isTier3Loaded = true;
}

void LoadTier2() {
    s_appLog.Info("Loading Tier 2 core services...");
    s_boot.analytics = std::make_shared<AnalyticsService>(DataAccessLinks::PlatformVendorId());
    ServiceLocator::Instance().LoadServices(
        ServiceMap()
            .Add<IAnalyticsService>(s_boot.analytics)
            .Add<EngineComplianceListenerService>(std::make_shared<EngineComplianceListenerService>()));
    s_appLog.Info("Completed starting Tier 2 core services...");
    // Registered last because ForwardToAnalytics dereferences s_boot.analytics, which has to be
    // set and loaded by then.
    EventDispatcher::AddEventListener("analytics_event_track", &ForwardToAnalytics);
}

void ContinueWhenComplianceIsReady() {
    s_appLog.Info("=== CheckAndContinueLoadingTier2Services: [_flagTier1ServiceLoadCompleted:{0}]"
                  "[_coreComplianceServiceLoadCompleted:{1}]",
                  s_boot.isTier1Loaded, s_boot.isCoreComplianceReady);
    // The order of the conditions matters: std::exchange runs only when both flags are true. If it
    // came first, a call that is too early would use up the single pass and tier 2 would never
    // load.
    if (!s_boot.isTier1Loaded || !s_boot.isCoreComplianceReady || std::exchange(s_boot.hasBegunTier2, true))
        return;
    LoadTier2();
    LoadTier3();
    CompleteWhenReady();
}

void OnCoreComplianceInitialized() {
    // If this signal comes while LoadTier1 is still in LoadServices, the gate stays shut, as
    // isTier1Loaded is false. The call at the end of Init then opens it.
    s_boot.isCoreComplianceReady = true;
    s_appLog.Info("=== OMBVCoreComplianceService.OnInitialized received... call ContinueWithTier2");
    ContinueWhenComplianceIsReady();
}

void LoadTier1() {
    s_appLog.Info("Loading Tier 1 core services...");
    s_boot.coreCompliance = s_boot.config.MakeCoreComplianceService();
    // Both handlers are attached before the service is handed over for loading, so an early signal
    // is kept as a flag in s_boot and not lost.
    s_boot.coreCompliance->OnServiceInitialized += &OnCoreComplianceInitialized;
    s_boot.coreCompliance->OnAppleAppTrackingTransparencyConsentChanged += &OnTrackingConsentChanged;
    ServiceLocator::Instance().LoadServices(
        ServiceMap()
            .Add<IPersistencyService>(
                std::make_shared<PersistencyService>(std::make_shared<PlayerPrefsAdapter>()))
            .Add<IUserService>(std::make_shared<UserService>())
            .Add<IOMBVPersonalDataAccessService>(std::make_shared<OMBVPersonalDataAccessService>())
            .Add<IOMBVCoreComplianceService>(s_boot.coreCompliance));
    s_appLog.Info("Completed loading Tier 1 core services...");
    s_boot.isTier1Loaded = true;
}

// Throws as long as hasContexts is false, which is also the case before Init has built the
// contexts. The key goes into the exception to tell which value was asked for.
void RequireContexts(const char* key) {
    if (!s_boot.hasContexts)
        throw VGExceptionHelper::CreateException(VGCoreErrors::ServiceParametersAreNotSetInContext,
                                                 typeid(VGApp), key);
}

} // namespace

void VGApp::Init(const VGAppConfig& config) {
    if (s_boot.isCompleted)
        return s_appLog.Debug("VellGames Core App already initialized, skipping init this request!!!");
    s_appLog.Debug(
        "Starting initialization VellGames Core App =================================================");
    // A copy, because the later tiers use its callbacks and factories after Init may have returned
    // and the caller's object may be gone.
    s_boot.config = config;
    ForceCulture(config.ForceCultureThreadInfo);
    if (config.VGAppId.empty())
        throw VGExceptionHelper::CreateException(VGCoreErrors::SdkNotConfiguredProperlyToRun, typeid(VGApp),
                                                 engine::TypeName<VGApp>());

    s_appLog.Info("Creating CoreApp context.");
    CreateCoreContexts();
    s_appLog.Info("Starting core frameworks... [{0}]", s_boot.hasContexts);
    LoadTier1();
    // Needed even though the compliance signal calls the same gate: the signal may have come
    // during LoadTier1, when the gate was still shut. If it hasn't come yet, this call does
    // nothing.
    ContinueWhenComplianceIsReady();
}

bool VGApp::Initialized() {
    return s_boot.isCompleted;
}

std::string VGApp::AppId() {
    RequireContexts("CoreAppConsts.Context.KEY__VG_APP_ID");
    return Context::GetInstance()
        .GetData(CoreAppConsts::Context::Name, CoreAppConsts::Context::KeyVGAppId)
        .AsOr<std::string>("");
}

Mode VGApp::RunMode() {
    RequireContexts("CoreAppConsts.Context.KEY__APP_RUN_MODE");
    // An absent value counts as Debug.
    const engine::Value mode =
        Context::GetInstance().GetData(CoreAppConsts::Context::Name, CoreAppConsts::Context::KeyAppRunMode);
    return mode ? mode.As<Mode>() : Mode::Debug;
}

bool VGApp::IsFirstInstallSession() {
    return s_boot.attribution && s_boot.attribution->IsFirstInstallSession();
}
std::int64_t VGApp::GetFirstInstallTimestamp() {
    return s_boot.attribution ? s_boot.attribution->GetFirstInstallTimestamp() : -1;
}

// Needs Init to have come as far as LoadTier1, since it dereferences s_boot.coreCompliance. Each
// call sends a query event, and a second one when the answer is no, so ask once per decision and
// keep the result.
bool VGApp::ShouldShowAppleAppTrackingTransparencyPopup() {
    namespace Helper = OMBVCoreComplianceAnalyticsHelper;
    const IOMBVCoreComplianceService& compliance = *s_boot.coreCompliance;
    const bool isSupported = compliance.IsAppleAppTrackingSupportedOnCurrentDevice();
    const bool isAuthorized = compliance.IsAppleAppTrackingTransparencyConsentAuthorized();
    const bool isRefused = compliance.IsAppleAppTrackingTransparencyConsentDeniedOrRestricted();
    const AppTrackingAuthorizationStatus status = compliance.AppleAppTrackingTransparencyUserConsentStatus();
    // Matters only when the game explains tracking first: then a start on which that explanation
    // was displayed before rules the prompt out. Without ExplainsTrackingFirst this is true.
    const bool mayShowAgain = !s_boot.config.ExplainsTrackingFirst ||
                              !compliance.IsAppleAppTrackingTransparencyOnBoardingDisplayedOnAppStartBefore();
    const bool shouldShow = isSupported && !isAuthorized && !isRefused && mayShowAgain;

    Helper::TrackATTFunnelStepPopupQueryEvent(isAuthorized, isSupported, isSupported, status);
    s_appLog.Info(
        "=== Checking parameters for ShouldShowAppleAppTrackingTransparencyPopup call (shouldShow: {0})\n"
        "|--- IsAppleAppTrackingSupportedOnCurrentDevice({1})\n"
        "|--- IsAppleAppTrackingTransparencyConsentAuthorized({2})\n"
        "|--- IsAppleAppTrackingTransparencyConsentDeniedOrRestricted({3})\n",
        shouldShow, isSupported, isAuthorized, isRefused);
    if (!shouldShow) {
        // The first cause that applies wins. "unknown" remains for a device that supports the
        // prompt, with a player who neither agreed nor refused, when mayShowAgain is false.
        const char* reason = !isSupported                ? "not_supported"
                             : isAuthorized || isRefused ? "responded_before"
                                                         : "unknown";
        Helper::TrackATTFunnelPopupShowStepNotShownEvent(reason, status, "app_start");
    }
    return shouldShow;
}

} // namespace game
