/*
 * Holds which den chest is on now: a status and a config, which SetDenChest changes together
 * before it tells the listeners. TryFetchConfig starts from the experiment's plan, and
 * AskForDenChest then registers with the server, whose answer decides the final status. New
 * requests and clearings raise the question number, so an answer that comes back to an older
 * number is dropped. ReFetchDenChestConfig has the experiments fetched first and then goes the
 * same way.
 */
#include "features/social/dens/chest/DenChestConfigManager.h"

#include "config/AXOManager.h"
#include "data/time/VGDate.h"
#include "engine/base/Time.h"
#include "features/social/dens/DenCompetition.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "features/social/dens/chest/DenChestState.h"
#include "framework/events/SystemEventManager.h"

#include <limits>

namespace game {

using ChestConfig = DenChestConfigManager;
using Status_ = ChestConfig::DenChestConfigStatus;

static struct {
    Status_ status = Status_::WaitingToFetchConfig;
    std::optional<DenChestConfig> config;
    int question = 0; // an answer to an older one comes too late
    double mayAskAgain = 0;
} s_denChest;

// Both fields are set before anyone is told. The event manager hears first, so its thresholds and
// points fit the event when OnConfigStatusChanged goes out. It reads the config without a check:
// ConfigLoaded and NoEvent must come with one.
static void SetDenChest(Status_ status, std::optional<DenChestConfig> config = {}) {
    s_denChest.status = status;
    s_denChest.config = std::move(config);
    if (status == Status_::ConfigLoaded || status == Status_::NoEvent) DenChestEventManager::OnConfigLoaded();
    ChestConfig::OnConfigStatusChanged();
}

Status_ ChestConfig::Status() {
    return s_denChest.status;
}
const DenChestConfig* ChestConfig::GetCurrentEventData() {
    return s_denChest.config ? &*s_denChest.config : nullptr;
}
bool ChestConfig::IsConfigLoaded() {
    return s_denChest.status == Status_::ConfigLoaded;
}
// Goes by the experiment's plan and not by s_denChest, so it still answers after ClearConfig has
// dropped the config.
bool ChestConfig::IsLastOver() {
    const std::optional<DenChestConfig>& planned = k_denChestExperiment->Config;
    return planned && planned->EndDate <= VGDate::ServerUtcNow().UnixSeconds();
}
// With no thresholds known, the highest int stands in, which no ordinary score reaches.
int ChestConfig::GetEligibilityThreshold() {
    const std::vector<int>& thresholds = DenChestState::Saved.m_thresholds;
    return thresholds.empty() ? std::numeric_limits<int>::max() : thresholds.front();
}

static engine::Task<> AskForDenChest(DenChestConfig config, int question) {
    const auto answer = co_await DenCompetition::RegisterDenChestEventAsync(config.CustomData.competition,
                                                                            config.DenChestEventID);
    if (question != s_denChest.question) co_return;
    using enum RpcResponseCode;
    switch (answer.code) {
    case Success:
    case RegistrationNotAllowed: // he plays for another den until this event is over
        SetDenChest(Status_::ConfigLoaded, std::move(config));
        // After SetDenChest, because a new event makes OnConfigLoaded forget all points, and those
        // just listed would go with them.
        if (answer.leaderboard) DenChestPointSystem::OnLeaderboardListed(*answer.leaderboard);
        break;
    case PermissionDenied:
        SetDenChest(Status_::NoGroup);
        break;
    default:
        SetDenChest(Status_::Error);
    }
}

void ChestConfig::TryFetchConfig() {
    if (s_denChest.status == Status_::FetchingConfig || IsConfigLoaded()) return;
    const int question = ++s_denChest.question;
    const std::optional<DenChestConfig>& planned = k_denChestExperiment->Config;
    if (!planned) return SetDenChest(Status_::Error);
    // The inactive plan is passed along since OnConfigLoaded looks at its IsEventActive.
    if (!planned->IsEventActive) return SetDenChest(Status_::NoEvent, planned);
    SetDenChest(Status_::FetchingConfig, s_denChest.config); // the old one holds until then
    AskForDenChest(*planned, question).Forget();
}
static void OnDenChestPlanned(const SystemEvent&) {
    ChestConfig::TryFetchConfig();
}
static const bool s_denChestFollowsExperiments =
    (SystemEventManager::Instance().Subscribe(SystemEventType::AxoUpdated, &OnDenChestPlanned), true);

void ChestConfig::ClearConfig() {
    ++s_denChest.question;
    SetDenChest(Status_::Cleared);
}
void ChestConfig::BeginAnew() {
    ++s_denChest.question;
    SetDenChest(Status_::WaitingToFetchConfig);
}
void ChestConfig::ReFetchDenChestConfig() {
    constexpr double k_pause = 20;
    if (engine::Time::RealNow() < s_denChest.mayAskAgain) return;
    s_denChest.mayAskAgain = engine::Time::RealNow() + k_pause;
    AXOManager::ReFetchAssignments().OnSettled([] {
        // TryFetchConfig returns at once while the status is ConfigLoaded, hence Cleared first.
        // The config is handed on, as SetDenChest drops it otherwise.
        SetDenChest(Status_::Cleared, s_denChest.config);
        TryFetchConfig();
    });
}

} // namespace game
