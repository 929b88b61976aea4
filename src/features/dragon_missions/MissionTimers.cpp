// How long missions last, and what it costs to end one at once.
#include "features/dragon_missions/DragonMissionsManager.h"

#include "data/currencies/Currencies.h"
#include "data/currencies/ToPrice.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "save/engine/VGSaveLoad.h"
#include "texts/Localization.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <cmath>

namespace game {

using Manager = DragonMissionsManager;

// The modifier comes first and rounds to whole minutes; the supercharge cut comes after and isn't
// rounded to minutes. A level of 1000 s with a factor of 0.75 gives 750, rounded to 780, and a cut
// of 0.25 then leaves 585. Without a modifier the level's own seconds are kept.
std::int64_t Manager::GetModifiedDurationSeconds(const DragonMission& mission, const MasteryLevel& level,
                                                 bool supercharged) {
    constexpr std::int64_t k_minute = 60;
    std::int64_t seconds = level.DurationSeconds;
    if (const auto factor = k_dragonMissionsExperiment->TimerModifierOf(mission.WorldId)) {
        seconds = std::int64_t(std::ceil(*factor * float(seconds)));
        // Integer division drops the remainder, so half a minute is added first to round to the
        // nearest one: 749 becomes 720, 750 becomes 780, and less than 30 becomes 0.
        seconds = (seconds + k_minute / 2) / k_minute * k_minute;
    }
    return supercharged
               ? std::int64_t(std::ceil((1 - level.SuperchargedTimeReductionPercentage) * float(seconds)))
               : seconds;
}

// Taken from the final durations, so it shows what rounding left of the cut: 780 against 585 gives
// 25. The check keeps a duration of 0 from dividing by zero.
int Manager::GetSuperchargeDurationDeductionPercentage(const DragonMission& mission,
                                                       const MasteryLevel& level) {
    const auto normal = float(GetModifiedDurationSeconds(mission, level, false));
    const auto shorter = float(GetModifiedDurationSeconds(mission, level, true));
    return normal > 0 ? int(std::floor((normal - shorter) / normal * 100)) : 0;
}

static std::int64_t DurationOf(const SaveData_DragonMissionInstance& mission) {
    // A mission that isn't in the tables lasts 0 s, so GetSecondsRemaining never gets above 0 for
    // it and it counts as ready to claim.
    const DragonMission* kind = DragonMissionTables::Get().missions.Find(mission.MissionId);
    return kind ? Manager::GetModifiedDurationSeconds(*kind, Manager::GetMasteryLevelOf(mission, *kind),
                                                      mission.DidSupercharge)
                : 0;
}

std::int64_t Manager::GetSecondsRemaining(const Instance& mission) {
    const std::int64_t duration = DurationOf(mission);
    // Zero or less means over. For a start at 1000 and a length of 600, the time 1700 gives -100,
    // and 900, with the clock set back, gives 700, cut to 600.
    return std::min(mission.StartTimeSeconds + duration - Now(), duration); // whatever happened to the clock
}

std::int64_t Manager::GetSecondsToClosestMissionComplete() {
    // This stays -1 when no mission is still running.
    std::int64_t closest = -1;
    for (const Instance& mission : Saved.ActiveMissions)
        if (const std::int64_t left = GetSecondsRemaining(mission);
            left > 0 && (closest < 0 || left < closest))
            closest = left;
    return closest;
}
bool Manager::HasReadyToClaimMission() {
    return std::ranges::any_of(Saved.ActiveMissions,
                               [](const Instance& mission) { return GetSecondsRemaining(mission) <= 0; });
}

int Manager::GetGemCostForMissionTimerSkip(const Instance& mission) {
    if (IsFTUEStepActive(FTUE::SkipMissionTimer)) return 0;
    // A started unit counts in full: with 3700 s left and units of 600 s, 6.17 becomes 7. The
    // lower bound of 1 keeps a setting of 0 from dividing by zero.
    const float units = float(GetSecondsRemaining(mission)) /
                        float(std::max(k_dragonMissionsExperiment->SkipTimerCostUnitTimeS, 1));
    const std::int64_t gems = k_dragonMissionsExperiment->SkipTimerCostPerUnitTime;
    // Even the last second costs at least 1. A mission that is over would cost that too, so
    // callers check the time left first.
    return std::max(ToPrice(gems * std::int64_t(std::ceil(units))), 1);
}

bool Manager::TrySkipMissionTimer(const std::string& missionId) {
    Instance* mission = GetActiveMission(missionId);
    // Checked again here, because the mission can run out while the confirmation is open. The
    // price is worked out anew as well.
    if (!mission || GetSecondsRemaining(*mission) <= 0) return false;
    const int gems = GetGemCostForMissionTimerSkip(*mission);
    if (!Currencies::EnsureGems(gems)) return false;
    DragonMissionEvents::SendMissionFunnel("skip", missionId, {.skipPrice = gems});
    return VGSaveLoad::InOneStep([&] {
        if (gems > 0) Charge(CurrencyID::Premium, EnumEconSpendType::DM_SKIP_TIMER, gems);
        mission->StartTimeSeconds = 0; // over for good, whatever happens to the clock
        return true;
    });
}

// Missions that are over are claimed in this place, so a tap too many must not cost gems.
void Manager::AskToSkipMissionTimer(const std::string& missionId) {
    const Instance* mission = GetActiveMission(missionId);
    if (!mission || GetSecondsRemaining(*mission) <= 0) return;
    // Keeps the id and not the pointer, since the answer can come after this method has returned.
    const Action skip([missionId] { TrySkipMissionTimer(missionId); });
    const int gems = GetGemCostForMissionTimerSkip(*mission);
    if (gems <= 0) return Run(skip);
    const std::string name =
        Localization::Translate(DragonMissionTables::Get().missions.Get(missionId).NameLocKey);
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           "Dialogs/Grinding_Beacon_Mission_Option_Complete", name, CurrencyID::Premium, gems,
                           true, nullptr, false, skip),
                       PopupAdditionMode::STACK);
}

} // namespace game
