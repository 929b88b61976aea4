/*
 * Keeps a queue of questions about offers, sends them to the server one after another and hands
 * the offers that come back to the management service. Arrivals add questions, RequestNext picks
 * the first that may go, and Send removes it once it is answered or leaves it there and plans
 * another try. Beside this, AskWhetherToSeeOffers finds out whether the player sees offers at all,
 * which holds back the questions that depend on it. All of them share s_offerRequests, of which
 * only the queue is saved.
 */
#include "features/crm/CRMRequestController.h"

#include "config/HalcyraAppConfig.h"
#include "config/experiments/IKVDService.h"
#include "config/experiments/PlayerAttributes.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/json/PlainText.h"
#include "engine/object/Routine.h"
#include "features/crm/CRMEvents.h"
#include "features/crm/CRMOfferManagementService.h"
#include "features/crm/ICRMService.h"
#include "framework/infra/VGJson.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/server/LocalServer.h"

#include <algorithm>

using namespace engine;

namespace game {

constexpr char k_queuedOfferRequests[] = "crm_request_queue";
constexpr char k_campEntry[] = "hc_camp_entry_offer", k_limitedTime[] = "hc_limited_time_offer",
               k_levelComplete[] = "hc_level_complete_offer";

static struct {
    // Not saved, so each start of the game finds it out anew.
    OfferAssignmentState state = OfferAssignmentState::Init;
    std::optional<std::vector<OfferRequest>> queue; // none: not read yet
    // Set by Send alone. The question whether offers are seen is marked by the state Assigning
    // instead, and doesn't block the queue.
    bool isAsking = false;
    int failures = 0; // in a row
    RoutineHandle nextTry;
} s_offerRequests;

// The level is part of the attributes, so questions about levels 12 and 13 differ for Add and both
// stay in the queue.
static OfferRequest RequestFor(const std::string& levelThatWasWon) {
    return {.experimentID = k_levelComplete,
            .attributes = {{"request.custom.completed_level", levelThatWasWon}}};
}

// Older versions kept them under other names. Of those only levels still bring offers.
struct AxoOfferRequest {
    std::string eventName, eventValue;
    FIELDS(AxoOfferRequest, eventName, eventValue)
};
static void MigrateV1Requests(std::vector<OfferRequest>& queue) {
    constexpr char k_oldQueue[] = "crm_offerqueue";
    const std::string text = VGServices::GetDB()->GetString(k_oldQueue);
    if (text.empty()) return;
    // With the old key gone, the next start finds it empty and moves nothing a second time.
    VGServices::GetDB()->Remove(k_oldQueue);
    for (const AxoOfferRequest& old : VGJson::DeserializeEach<AxoOfferRequest>(text))
        if (old.eventName == k_levelComplete) queue.push_back(RequestFor(old.eventValue));
    VGServices::GetDB()->SetString(k_queuedOfferRequests, JsonText(ToJson(queue)));
}

// Read from storage at the first use and from memory afterwards. Changes reach storage only
// through SaveQueue, so whoever changes the queue calls it.
static std::vector<OfferRequest>& Queue() {
    if (!s_offerRequests.queue) {
        s_offerRequests.queue =
            VGJson::DeserializeEach<OfferRequest>(VGServices::GetDB()->GetString(k_queuedOfferRequests));
        MigrateV1Requests(*s_offerRequests.queue);
    }
    return *s_offerRequests.queue;
}
static void SaveQueue() {
    VGServices::GetDB()->SetString(k_queuedOfferRequests, JsonText(ToJson(Queue())));
}

// --- When to ask ---

static bool CanAskForOffers() {
    // Without the service or a server address nothing is even queued.
    return ServiceLocator::Instance().HasService<IKVDService>() &&
           !platform::LocalServer::AddressOf("OVRIN", "").empty();
}

void CRMRequestController::OnArrivedInCamp() {
    if (!CanAskForOffers()) return;
    AskWhetherToSeeOffers().Forget();
    // This one waits until it is known that the player sees offers; the limited-time one below
    // goes out regardless. Both are added at each arrival and replace their waiting twins.
    Add({.experimentID = k_campEntry, .isGameWideAssignment = true, .useOfferState = true});
    Add({.experimentID = k_limitedTime, .isGameWideAssignment = true});
}

void CRMRequestController::OnArrivedOnWorldMap() {
    if (!CanAskForOffers()) return;
    AskWhetherToSeeOffers().Forget();
    const std::string& level = Game::m_levelIDJustCompletedForFirstTime;
    if (!level.empty()) Add(RequestFor(level));
}

// One of the same kind that still waits is replaced, unless each stands for a level of its own.
void CRMRequestController::Add(OfferRequest request) {
    // Twins are found by experiment and attributes, not by the two flags. The new request goes to
    // the end, so a replaced one loses its place.
    std::erase_if(Queue(), [&](const OfferRequest& other) {
        return other.experimentID == request.experimentID && other.attributes == request.attributes;
    });
    Log::Info(FormatText("Adding Request To Queue {0} - {1}. State: {2}", request.experimentID,
                         request.isGameWideAssignment, s_offerRequests.state));
    Queue().push_back(std::move(request));
    SaveQueue();
    // A new request gives the whole queue a fresh set of tries, also after the earlier ones were
    // used up.
    s_offerRequests.failures = 0;
    RequestNext();
}

void CRMRequestController::RequestNext() {
    // Send calls this again when it is done, so a request added meanwhile isn't forgotten.
    if (s_offerRequests.isAsking) return;
    const bool seesOffers = s_offerRequests.state == OfferAssignmentState::CanSeeOffers;
    // Not always the front one: a request that depends on the state is passed over until the
    // player is known to see offers, and those behind it may go first. It stays in the queue while
    // it is asked, so that it isn't lost if the game ends before the answer.
    const auto next = std::ranges::find_if(
        Queue(), [&](const OfferRequest& request) { return seesOffers || !request.useOfferState; });
    if (next == Queue().end()) {
        if (!Queue().empty())
            Log::Info(FormatText("Postponed from requesting offer. State: {0}", s_offerRequests.state));
        return;
    }
    Log::Info(FormatText("Requesting offer {0} - {1}. State: {2}", next->experimentID,
                         next->isGameWideAssignment, s_offerRequests.state));
    // Send takes a copy, since the queue may change while it waits and the iterator would no
    // longer hold.
    Send(*next).Forget();
}

// --- Asking ---

bool CRMRequestController::IsAsking() {
    return s_offerRequests.isAsking || s_offerRequests.state == OfferAssignmentState::Assigning;
}

// What the game itself knows counts over what the server remembers.
static Task<Json> AttributesFor(OfferRequest request) {
    Json attributes = PlayerAttributes::Tell(request.attributes);
    if (!HalcyraAppConfig::Settings.CRMServerAttributesEnabled) {
        Log::Info("Server user attributes is disabled. Will try to get offer without server attributes.");
        co_return attributes;
    }
    const Json known =
        co_await ServiceLocator::Instance().GetService<ICRMService>().GetServerUserAttributes();
    // A server attribute "vip" becomes "request.custom.vip", unless the game has already told one
    // by that name.
    for (const auto& [name, value] : known.items())
        if (!attributes.contains("request.custom." + name)) attributes["request.custom." + name] = value;
    co_return attributes;
}

static Task<std::vector<AXOAssignmentsData>> AskForOffers(OfferRequest request) {
    static OvrinAXOAdapter s_adapter;
    const std::string kvd = co_await ServiceLocator::Instance().GetService<IKVDService>().GetKVD();
    if (kvd.empty()) throw Error("KVD retrieval failed");
    AXOGetAssignmentsRequest question;
    question.attributes = co_await AttributesFor(request);
    question.includeGamewideExperiments = request.isGameWideAssignment;
    // A game-wide question names no experiment and gets them all, to be sorted out below; any
    // other asks for exactly one.
    if (!request.isGameWideAssignment) question.assignments = {request.experimentID};
    const AXOAssignments answer = co_await s_adapter.GetAssignments(kvd, question);
    if (answer->empty()) throw Error("The answer is empty");
    std::vector<AXOAssignmentsData> offers;
    // Part of the name is enough: "hc_camp_entry_offer_b" passes for "hc_camp_entry_offer".
    // Assignments without a name are kept. The result may be empty after this, which is an answer
    // and not a fault.
    for (const AXOAssignmentsData& assignment : *answer)
        if (assignment.experiment.empty() ||
            assignment.experiment.find(request.experimentID) != std::string::npos)
            offers.push_back(assignment);
        else
            Log::Info("AXO Request Experiment Is Filtered Out : " + assignment.experiment);
    co_return offers;
}

// An unknown experiment has nothing for this player. Any other fault may be over soon.
static void ThrowFaultOf(const AXOAssignmentsData& assignment) {
    if (assignment.error && assignment.error->code != "PLATFORM_NOT_FOUND")
        throw Error("AXO Server Error Code: " + assignment.error->code +
                    " Message: " + assignment.error->message);
}

static bool HoldsOffer(const AXOAssignmentsData& assignment) {
    return !assignment.error && !assignment.variant.value_or("").empty();
}
static void MakeOffer(const AXOAssignmentsData& assignment) {
    if (!HoldsOffer(assignment)) return;
    // Caught for each offer by itself, so one that can't be read is recorded and the others of the
    // same answer are still made.
    try {
        CRMOffer received = FromJson<CRMOffer>(assignment.variables);
        // The name stands in the assignment, not among its variables, so it is filled in by hand.
        received.ExperimentId = assignment.experiment;
        CRMOfferManagementService::Instance().MakeNewOffer(HCCRMOffer(received));
    } catch (const Error& error) {
        ErrorReporting::RecordException(error);
    }
}

Task<> CRMRequestController::Send(OfferRequest request) {
    s_offerRequests.isAsking = true;
    std::optional<std::vector<AXOAssignmentsData>> answer;
    try {
        answer = co_await AskForOffers(request);
        // Faults count only when there is no offer at all. One offer beside one error is a
        // success, and the request is done.
        if (std::ranges::none_of(*answer, HoldsOffer)) std::ranges::for_each(*answer, ThrowFaultOf);
    } catch (const std::exception& error) {
        Log::Warning("Offers of " + request.experimentID + ": " + error.what());
        // The fault may be thrown after the answer was stored. Without this the check below would
        // take it for a good answer and drop the request.
        answer.reset();
    }
    // Cleared before anything that leads to RequestNext, which would otherwise turn back at once.
    s_offerRequests.isAsking = false;
    if (!answer) co_return TryAgainLater(request.experimentID);
    std::ranges::for_each(*answer, MakeOffer);
    s_offerRequests.failures = 0;
    // Searched again by value, because requests may have been added or replaced during the wait.
    std::erase_if(Queue(), [&](const OfferRequest& other) {
        return other.experimentID == request.experimentID && other.attributes == request.attributes;
    });
    SaveQueue();
    RequestNext();
}

// After 4, 9 and 16 seconds; then the next arrival somewhere asks.
void CRMRequestController::TryAgainLater(const std::string& experiment) {
    constexpr int k_mostTries = 3;
    // The first failure makes the count 2 and the wait 2 * 2 = 4 seconds, the third makes it 4 and
    // 16 seconds. The fourth gives up, and the request stays in the queue until Add sets the
    // failures back to 0.
    if (++s_offerRequests.failures > k_mostTries) return;
    // Only one wait runs at a time. When it ends it asks for whatever is next in the queue, which
    // needn't be the experiment that failed.
    Routines::Stop(s_offerRequests.nextTry);
    const auto waitAndAsk = [](int seconds) -> Routine {
        co_await RealSeconds{float(seconds)};
        RequestNext();
    };
    const int count = s_offerRequests.failures + 1;
    Log::Info(
        FormatText("Will attempt to request offer '{0}' again in {1} seconds!", experiment, count * count));
    s_offerRequests.nextTry = Routines::StartPersistent(waitAndAsk(count * count));
}

// --- Whether the player sees offers ---

static OfferAssignmentState ReadOfferState(const AXOAssignmentsData& assignment) {
    using enum OfferAssignmentState;
    // Case doesn't matter, so "Control" is a control group too. A missing variant counts as a
    // failure, to be asked again, and not as a no.
    const std::string variant = ToLower(assignment.variant.value_or(""));
    if (assignment.error || variant.empty()) return AssignmentFailed;
    if (variant == "control" || variant == "holdout") return CannotSeeOffers;
    if (!assignment.variables.is_object()) return CanSeeOffers;
    // The data is itself JSON written as text, so it is read a second time. If it is unreadable or
    // says nothing about control, the player sees offers.
    const Json data = ReadableJson(PlainText(assignment.variables.value("data", Json())));
    if (!data.is_object() || !data.contains("isControl")) return CanSeeOffers;
    const Json& isControl = data["isControl"];
    // The type is checked before the value is used as a bool. {"isControl": true} hides offers,
    // while the text "true" in its place counts as a failure.
    return !isControl.is_boolean() ? AssignmentFailed : isControl ? CannotSeeOffers : CanSeeOffers;
}

Task<> CRMRequestController::AskWhetherToSeeOffers() {
    using enum OfferAssignmentState;
    OfferAssignmentState& state = s_offerRequests.state;
    // A yes or no holds until the game ends, and a question under way isn't asked twice. Only a
    // failure lets the next arrival ask again.
    if (state != Init && state != AssignmentFailed) co_return;
    // Set before the first wait, so that another arrival in the meantime turns back above.
    state = Assigning;
    // A variable, since g++ 12 destroys it twice when it is made inside co_await.
    const OfferRequest question{.experimentID = k_campEntry};
    std::vector<AXOAssignmentsData> answer;
    try {
        answer = co_await AskForOffers(question);
    } catch (const std::exception& error) {
        Log::Warning(std::string("Whether to see offers: ") + error.what());
    }
    // An exception leaves the answer empty, so it ends as a failure just like an answer in which
    // no experiment matched.
    state = answer.empty() ? AssignmentFailed : ReadOfferState(answer[0]);
    const AXOAssignmentsData assignment = answer.empty() ? AXOAssignmentsData() : answer[0];
    const auto variable = [&](const char* name) {
        return assignment.variables.is_object() ? PlainText(assignment.variables.value(name, Json())) : "";
    };
    Log::Info(FormatText("Offer Assignment complete. Variant {0} - {1} State: {2}", assignment.variant,
                         variable("data"), state));
    // After a failure the held-back requests stay in the queue and no group is reported.
    if (state == AssignmentFailed) co_return;
    CRMEvents::SendCRMOfferControlGroupEvent(state == CanSeeOffers ? "experiment" : "control",
                                             variable("id"));
    // Requests that waited for the state can go now, if the player sees offers.
    RequestNext();
}

} // namespace game
