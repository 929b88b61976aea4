/*
 * Runs the map on which each world is an island, from the flight there to the return home. On its
 * first frame the map subscribes to the events that change it, draws islands and running missions,
 * and may open the very first mission at once. Afterwards Tick waits for the moment when popups or
 * a change of scene no longer cover it, and then redraws, explains the next step and reveals a new
 * world. Taps lead on to the screens, which lie over the map and raise an event when they go.
 * IsOpen brackets all this: it is set at the start, and the end undoes only what a set flag proves
 * was begun.
 */
#include "features/dragon_missions/DragonMissionsWorldMapManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/dragon_missions/DragonMissionsScreens.h"
#include "features/dragon_missions/MissionCards.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "game/OtherPlaces.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DragonMissionsWorldMapManager)

using Manager = DragonMissionsManager;
using FTUE = Manager::FTUE;

// The order of this table is that of the islands: row i shows the i-th world. Drawing, revealing
// and the search for a mission all rely on it.
static const auto& Worlds() {
    return DragonMissionTables::Get().worlds;
}

// Until the bundles are loaded a call has no effect. The open step is empty because the map sets
// itself up on its first frame.
void Manager::OpenWorldMap() {
    if (!AreAssetBundlesLoaded()) return;
    EnterOtherPlace({.loading = GameStateID::LoadingDragonMissionsWorldMap,
                     .shown = GameStateID::InDragonMissionsWorldMap,
                     .scene = "Scene_DragonMissions_WorldMap",
                     .loadingText = "Script/Load_FlyingToDragonMissionsWorldMap",
                     .open = [] {}});
}

// --- Coming and going ---

static constexpr SystemEventType k_mapNews[]{SystemEventType::DragonMissionHubIslandRefresh,
                                             SystemEventType::DragonMissionsMasteryBadgeEarned,
                                             SystemEventType::TomeTipFinishedShowing};

void DragonMissionsWorldMapManager::BeginOnFirstFrame() {
    IsOpen = true;
    for (const SystemEventType news : k_mapNews)
        SystemEventManager::Instance().Subscribe(news, {this, &DragonMissionsWorldMapManager::OnNews});
    Render();
    DragonMissionEvents::SendVisitBegins();
    DragonMissionEvents::SendBeaconFunnel("success");
    DragonMissionEvents::SendMasteryStats();
    const DragonMissionWorld* first = Worlds().Size() > 0 ? &Worlds().begin()->second : nullptr;
    // Only while the preparation is the step to be explained does the map skip the choice of a
    // world. An empty table ends here too.
    if (!first || !Manager::IsFTUEStepActive(FTUE::MissionPrep) || !Manager::IsWorldUnlocked(*first)) return;
    Manager::MarkWorldSeen(*first); // the first mission needs no choice
    // Both marks are needed: the first takes away the badge of a world never visited, the second
    // keeps the reveal from playing for it later.
    Manager::MarkWorldUnlockSeen(*first);
    // Requires that the first world lists at least one mission.
    PopupFactory::ShowDragonMissionsPrep(first->Missions.front());
}

void DragonMissionsWorldMapManager::OnDestroyed() {
    // A map that goes before its first frame has subscribed to nothing and reported no visit, so
    // there is nothing to end.
    if (!std::exchange(IsOpen, false)) return;
    // Comes before the screens are destroyed, since each of them raises a refresh that would
    // otherwise reach a map on its way out.
    for (const SystemEventType news : k_mapNews)
        SystemEventManager::Instance().Unsubscribe(news, {this, &DragonMissionsWorldMapManager::OnNews});
    // The screens hang under the UI root and not under the map, so they wouldn't go with it.
    if (engine::Object* screens = UIPanelManager::GetRootTransform(UIPanelType::UGUI_DragonMissions))
        screens->DestroyChildren();
    DragonMissionEvents::SendVisitEnds(m_seconds, m_idleSeconds);
    DragonMissionEvents::SendMasteryStats();
}

// --- What it shows ---

void DragonMissionsWorldMapManager::Render() {
    if (Islands) {
        Islands->SetCount(int(Worlds().Size()));
        int i = 0;
        for (const auto& [id, world] : Worlds()) {
            Islands->RowAs<DragonMissionsWorldMap_Island>(i)->Show(world, i);
            ++i;
        }
    }
    ShowActiveMissions();
}

void DragonMissionsWorldMapManager::ShowActiveMissions() {
    if (!ActiveMissions) return;
    const auto& running = Manager::Saved.ActiveMissions;
    const int most = int(DragonMissionTables::Get().missions.Size()); // each runs once at a time
    // With a limit of 3, five missions in the table and one running, there are 3 places, two of
    // them empty. With only two missions in the table there are 2. If four run although the limit
    // is 3, all 4 are shown, so that each can be claimed.
    const int places =
        std::max(std::min(k_dragonMissionsExperiment->MaxActiveMissions, most), int(running.size()));
    // Empty places are shown only when something runs, or while the choice of a world is
    // explained.
    const bool isShown = !running.empty() || Manager::IsFTUEStepActive(FTUE::SelectWorld);
    ActiveMissions->SetCount(isShown ? places : 0);
    for (int i = 0; i < ActiveMissions->Count(); ++i)
        ActiveMissions->RowAs<ModalDragonMissions_ActiveMissionCard>(i)->Show(
            i < int(running.size()) ? running[std::size_t(i)].MissionId : "", ClaimMission);
}

// When nothing covers the map any more, it shows what is new.
void DragonMissionsWorldMapManager::Tick() {
    m_seconds += engine::Time::Delta();
    // A finished mission counts as running until it is claimed, so this time grows only when the
    // list is empty.
    if (Manager::Saved.ActiveMissions.empty()) m_idleSeconds += engine::Time::Delta();
    const bool isCovered = ModalDialogCounter::AreAnyPopupsShowing() || Game::IsChangingScenes;
    // Passes just on the frame in which the cover goes away. Exchange stores the new state in any
    // case; an unchanged one stops at the first condition, a cover that has just come at the
    // second.
    if (std::exchange(m_isCovered, isCovered) == isCovered || isCovered) return;
    Render();
    ExplainNextStep();
    CheckForUnlockedIslandReveal();
}

void DragonMissionsWorldMapManager::ExplainNextStep() {
    if (!Manager::IsFTUEActive() || TomeTipManager::AnyTutorialShowing()) return;
    const auto explain = [](FTUE step, GameTipTypeID tip) {
        // Showing a tip doesn't complete its step, which stays active until the player acts.
        // Without EverShown the tip would come back whenever the map is uncovered.
        if (Manager::IsFTUEStepActive(step) && !TomeTipManager::EverShown(tip))
            TomeTipManager::ShowDragonMissionsTomeTip(tip);
    };
    explain(FTUE::SkipMissionTimer, GameTipTypeID::Tip_DragonMissions_WorldMap_SkipTimer);
    explain(FTUE::SelectWorld, GameTipTypeID::Tip_DragonMissions_WorldMap_SelectWorld);
}

// Reveals one world per call. If two have opened, the second waits until the map is uncovered the
// next time.
void DragonMissionsWorldMapManager::CheckForUnlockedIslandReveal() {
    constexpr float k_seconds = 0.5f;
    int index = 0;
    for (const auto& [id, world] : Worlds()) {
        if (!Manager::ShouldRevealWorldUnlock(world)) {
            ++index;
            continue;
        }
        // Marked before anything is played, so a world without an island to show doesn't come up
        // again and block those behind it.
        Manager::MarkWorldUnlockSeen(world);
        auto* island = Islands ? Islands->RowAs<DragonMissionsWorldMap_Island>(index) : nullptr;
        if (index == 0 || !island) return Render(); // the first was never closed
        AudioManager::Play(SoundClipId::SFX_VictoryChest_UnlockNow);
        // The position from 0 to 1 along the row: with five worlds, index 2 gives 2 / 4 = 0.5 and
        // the last one 1.
        const float place = float(index) / float(std::max<int>(int(Worlds().Size()) - 1, 1));
        if (IslandsScrollRect) IslandsScrollRect->GlideTo({place, 0}, k_seconds);
        return island->Reveal();
    }
}

// --- Taps ---

void DragonMissionsWorldMapManager::OnWorldIslandTapped(const DragonMissionWorld& world) {
    const bool isFirstExplained =
        !Manager::Saved.ActiveMissions.empty() && (Manager::IsFTUEStepActive(FTUE::SkipMissionTimer) ||
                                                   Manager::IsFTUEStepActive(FTUE::CompleteMission));
    // While the first mission is away, islands don't react, so that the player stays with the step
    // being explained.
    if (isFirstExplained) return;
    CloseMissionTip();
    // A closed world answers with a sound only, and neither completes a step nor counts as seen.
    if (!Manager::IsWorldUnlocked(world)) return AudioManager::Play(SoundClipId::SFX_SelectObject1);
    Manager::MarkFTUEStateComplete(FTUE::SelectWorld);
    Manager::MarkWorldSeen(world);
    // Drawn again at once, as the badge for a new world has just lost its reason.
    Render();
    PopupFactory::ShowDragonMissions(world.WorldId);
}

// The last open world in which there is something left to master; else the last open one.
void DragonMissionsWorldMapManager::BT_FindAMission() {
    const DragonMissionWorld* found = nullptr;
    // A later open world replaces the found one unless that would trade an unfinished world for a
    // mastered one. With A mastered, B and C unfinished and D mastered, the choice goes A, B, C
    // and stays at C. If all are mastered, it ends at D.
    for (const auto& [id, world] : Worlds())
        if (Manager::IsWorldUnlocked(world) &&
            (!found || Manager::HasMasteredWorld(*found) || !Manager::HasMasteredWorld(world)))
            found = &world;
    // Goes the way of a tap, so the same steps and marks apply.
    if (found) OnWorldIslandTapped(*found);
}
void DragonMissionsWorldMapManager::BT_Back() {
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound, SoundBundleMode::Random);
    VGAnalyticsHelper::SendUIEvent_Revised("back", Manager::GetActiveDMScreen());
    Game::Request_LoadHome();
}
void DragonMissionsWorldMapManager::BT_Info() {
    if (!Manager::IsFTUEActive()) ShowMissionsInfo();
}

} // namespace game
