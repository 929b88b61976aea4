/*
 * Runs the window where the player follows a beacon's mission, gives items, claims the reward and
 * raises the level. Show puts up a definition with the beacon's type, Fill starts the window from
 * it, and Tick has ShowAll redraw it about once a second. The buttons act through
 * BeaconMissionManager and BeaconDiscard, then redraw, hide or ask first. What must outlast the
 * window while a question is open, such as a prize just bought, lives in the definition.
 */
#include "features/beacons/Modal_BeaconUpgrade.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObjectLists.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/beacons/BeaconDialogs.h"
#include "features/beacons/BeaconDiscard.h"
#include "features/beacons/BeaconEvents.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/beacons/BeaconHooks.h"
#include "features/beacons/BeaconTutorialManager.h"
#include "features/beacons/Modal_BeaconUpgradeTask.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Modal_BeaconUpgrade)

using Manager = BeaconMissionManager;
using Step = BeaconTutorialManager::Step;

// TellTap tells the windows apart by these two names; one that matches neither is reported as
// BeaconUI.
static constexpr const char* k_eventWindow = "ModalDialog_EventPortalUpgrade";
static constexpr const char* k_seasonWindow = "ModalDialog_SeasonBeaconUpgrade";

// The season is settled first, so the experiment only changes the window of the other beacons.
static const char* WindowOf(FeatureBeaconType type) {
    if (type == FeatureBeaconType::Season) return k_seasonWindow;
    return k_basicCampExperiment->EventPortalUXRevampEnabled ? k_eventWindow : "ModalDialog_BeaconUpgrade";
}
BeaconUpgradeDefinition::BeaconUpgradeDefinition(FeatureBeaconType type)
    : ModalDialogDefinition(WindowOf(type)), Type(type) {}

// Statistics know each window by a name of its own, and call the buttons of the events' window differently.
static void TellTap(const ModalDialogDefinition& window, const char* inEvents, const char* elsewhere) {
    const bool isOfEvents = window.PrefabName == k_eventWindow;
    const char* screen = isOfEvents                            ? "event_upgrade_screen"
                         : window.PrefabName == k_seasonWindow ? "season_beacon_screen"
                                                               : "BeaconUI";
    // A null name means that this window doesn't report the tap. The season's window has its own
    // screen name but shares the button names of the plain one.
    if (const char* button = isOfEvents ? inEvents : elsewhere)
        VGAnalyticsHelper::SendUIEvent(screen, button);
}

// The season's beacon is explained the first time. Its missions follow, however that is closed.
static bool ExplainSeasonBeacon(const Action& then) {
    constexpr const char* k_explained = "SeasonBeaconHowToPopupSeen";
    // The flag is saved before the popup appears, so it comes up once even if the game ends while
    // it is open. True means that the popup now holds the callback and the caller mustn't run it
    // too.
    if (VGServices::GetDB()->GetBool(k_explained)) return false;
    VGServices::GetDB()->SetBool(k_explained, true, true);
    PopupManager::Show(ModalDialogDefinition::Create("Modal_SeasonInfo")->SetCallbacks({}, then),
                       PopupAdditionMode::STACK);
    return true;
}

void Modal_BeaconUpgrade::Show(FeatureBeaconType type) {
    if (!Manager::MissionsLoaded(type) || !BeaconData::Of(type)) return;
    const Action show([type] {
        PopupManager::Show(std::make_shared<BeaconUpgradeDefinition>(type), PopupAdditionMode::STACK);
    });
    // The missions open by one way only: at once, or through the explanation's callback when that
    // was shown.
    if (type != FeatureBeaconType::Season || !ExplainSeasonBeacon(show)) Run(show);
}

// --- What it shows ---

void Modal_BeaconUpgrade::Fill(const BeaconUpgradeDefinition& definition) {
    // Checked again after Show, because the beacon or its mission may have gone before the window
    // is filled.
    if (!BeaconData::Of(definition.Type) || !Manager::GetMission(definition.Type)) return Refuse();
    // The exchange returns the old value, so a window made anew from the same definition doesn't
    // count as opened again.
    if (!std::exchange(Definition().WasOpened, true)) TellTap(definition, nullptr, "open");
    ShowAll();
    // Taking the prize out of the definition shows it once. It has to follow ShowAll, which would
    // otherwise put the mission panel over it.
    if (const auto prize = std::exchange(Definition().Prize, std::nullopt)) ShowPrize(*prize);
    if (!IsOfSeason() && BeaconDiscard::IsWaiting()) BeaconEvents::SendMissionEvent(Type(), "visible");
    BeaconTutorialManager::SetFinished(Step::Intro, definition.Type);
}

void Modal_BeaconUpgrade::Tick() {
    if (!IsShowing() || engine::Time::RealNow() < m_nextUpdate) return;
    ShowAll();
}

void Modal_BeaconUpgrade::ShowAll() {
    m_nextUpdate = engine::Time::RealNow() + 1;
    if (!BeaconData::Of(Type())) return Hide(); // a new answer knows it no more
    // Comes before IsWaiting is asked, so that the choice of panel rests on the settled state.
    BeaconDiscard::Settle();
    ShowLevel();
    // During a prize only the level part is kept up to date; the first update after it brings back
    // the mission or the wait.
    if (engine::Time::RealNow() < m_prizeUntil) return;
    if (!IsOfSeason() && BeaconDiscard::IsWaiting())
        ShowWaiting();
    else
        ShowMission();
}

static std::string NameOf(const Manager::Reward& reward) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(reward.kind);
    return kind ? kind->Name() : "";
}

// Where one task was enough, the season's beacon only shows what was done.
static std::vector<int> TasksToShow(const SaveData_BeaconMission& mission, bool isOfSeason) {
    // Returns places in the mission, not in the window, because Give needs them. If either of two
    // tasks was enough and only the second is done, the season's beacon gets {1}; an unfinished
    // mission gets {0, 1}.
    const bool onlyDone = isOfSeason && !mission.All && mission.IsCompleted();
    std::vector<int> shown;
    for (int i = 0; i < int(mission.Tasks.size()); ++i)
        if (!onlyDone || mission.Tasks[std::size_t(i)].IsComplete()) shown.push_back(i);
    return shown;
}

// The first match decides: a consolation is announced as such even at the last level.
static const char* SpeechOn(FeatureBeaconType type, bool isConsolation) {
    const bool isOfSeason = type == FeatureBeaconType::Season;
    if (isConsolation) return isOfSeason ? "Dialogs/MissionNPC_Star_SB" : "Dialogs/MissionNPC_Star";
    const BeaconPtr beacon = BeaconData::Of(type);
    if (beacon && beacon->IsLastLevel(Manager::LevelOf(type))) return "Dialogs/MissionNPC_UpgradeMax";
    return isOfSeason ? "Season/Mission_Speech" : "Dialogs/Grinding_Beacon_Mission_Subtitle";
}

void Modal_BeaconUpgrade::ShowMission() {
    const SaveData_BeaconMission* mission = Manager::GetMission(Type());
    if (!mission) return Hide();
    UIUtils::SafeSetState(Panels, "Mission");
    const std::vector<int> shown = TasksToShow(*mission, IsOfSeason());
    const int count = int(shown.size());
    Tasks->SetCount(count);
    for (int i = 0; i < count; ++i) {
        const int task = shown[std::size_t(i)];
        // The row gets the mission's own index, which can differ from i when tasks are left out,
        // and the word that joins it to the next row. Three tasks that are all needed get "And",
        // "And" and nothing.
        Tasks->RowAs<Modal_BeaconUpgradeTask>(i)->SetData(*this, task, mission->Tasks[std::size_t(task)],
                                                          i + 1 == count ? ""
                                                          : mission->All ? "Season/And"
                                                                         : "Season/Or");
    }
    const Manager::Reward reward = Manager::RewardOf(Type());
    if (RewardIcon) RewardIcon->CreateLayeredObject(reward.kind, true);
    UIUtils::SafeSetText(RewardName, NameOf(reward));
    UIUtils::SafeSetText(RewardCount, reward.count > 1 ? "x" + std::to_string(reward.count) : "");
    ShowWays(*mission);
    // A reward of another kind than the mission names counts as a consolation, and the speech
    // changes with it.
    const bool isConsolation = reward.kind != mission->RewardPrefab;
    UIUtils::SafeSetText(Subtitle, Localization::Translate(SpeechOn(Type(), isConsolation)));
}

void Modal_BeaconUpgrade::ShowWays(const SaveData_BeaconMission& mission) {
    const bool hasOptions = !IsOfSeason() && k_basicCampExperiment->ProgressOptionsEnabled;
    // A completed mission offers the claim, whichever ways there were to get past it.
    UIUtils::SafeSetState(Ways, mission.IsCompleted() ? "Claim" : hasOptions ? "Options" : "Skip");
    UIUtils::SafeSetActive(ClaimArrow.Get(),
                           !IsOfSeason() && !BeaconTutorialManager::IsFinished(Step::Reward));
    UIUtils::SafeSetText(SkipLabel, std::to_string(mission.SkipPrice));
    // The rest belongs to the options, which the season's beacon never has.
    if (!hasOptions) return;
    UIUtils::SafeSetText(FinishLabel, std::to_string(Manager::CompletePrice(Type())));
    const bool canSwap = BeaconDiscard::SecondsUntilAvailable() == 0;
    UIUtils::SafeSetInteractable(SwapButton, canSwap);
    UIUtils::SafeSetActive(SwapTime, !canSwap);
    // Takes a function instead of a number, so the time can be asked for anew as it runs down.
    if (SwapTime) SwapTime->Show([] { return BeaconDiscard::SecondsUntilAvailable(); }, false);
}

void Modal_BeaconUpgrade::ShowWaiting() {
    UIUtils::SafeSetState(Panels, "Waiting");
    if (WaitingTime) WaitingTime->Show([] { return BeaconDiscard::SecondsLeft(); }, false);
    const bool hasVideo = BeaconDiscard::CanHurryForVideo();
    UIUtils::SafeSetState(HurryWays, hasVideo ? "Video" : "Gems");
    UIUtils::SafeSetText(HurryHint,
                         Localization::Translate(hasVideo ? "Dialogs/Grinding_Beacon_Mission_Timer_WatchText"
                                                          : "Dialogs/Grinding_Beacon_Mission_Timer_GemText"));
    UIUtils::SafeSetText(HurryLabel, std::to_string(BeaconDiscard::HurryPrice()));
}

// Comes from OnComplete in the open window, or from Fill with a prize bought in a question.
// Setting m_prizeUntil is what keeps ShowAll from replacing the panel for 3 seconds. The level is
// redrawn at the end, since the finished mission may have moved it on.
void Modal_BeaconUpgrade::ShowPrize(const Manager::Reward& reward) {
    constexpr double k_seconds = 3;
    m_prizeUntil = engine::Time::RealNow() + k_seconds;
    UIUtils::SafeSetState(Panels, "Prize");
    if (PrizeIcon) PrizeIcon->CreateLayeredObject(reward.kind, true);
    UIUtils::SafeSetText(PrizeName,
                         NameOf(reward) + (reward.count > 1 ? " x" + std::to_string(reward.count) : ""));
    ShowLevel();
}

void Modal_BeaconUpgrade::ShowLevel() {
    const BeaconPtr beacon = BeaconData::Of(Type());
    if (!beacon) return;
    const SaveData_BeaconLevelProgress& progress = Manager::GetProgress(Type());
    UIUtils::SafeSetText(LevelLabel,
                         Localization::Translate("Dialogs/Beacon_Upgrade_Preview", progress.Level + 1));
    UIUtils::SafeSetSprite(BeaconPicture, engine::SpriteLibrary::Get(BeaconSprite(Type(), progress.Level)));
    UIUtils::SafeSetActive(WayToSeason.Get(), BeaconHooks::IsSeasonOpen());
    const bool isHighest = beacon->IsLastLevel(progress.Level);
    UIUtils::SafeSetState(Growth, isHighest ? "Highest" : "Grows");
    // The last level has no further needs, so the meters and the upgrade button are left alone.
    if (isHighest) return;
    ShowBeaconNeed(MissionProgress, MissionProgressLabel, progress.MissionProgressInLevel,
                   beacon->MissionsNeededIn(progress.Level));
    // The dragon power needed to leave a level stands in that level's own entry, not in the next
    // one.
    ShowBeaconNeed(DPProgress, DPProgressLabel, DrawnObjectLists::GetCampDragonPower(),
                   beacon->LevelAt(progress.Level)->DpThreshold);
    const bool isReady = Manager::IsUpgradeReady(Type());
    UIUtils::SafeSetActive(UpgradeArrow.Get(),
                           isReady && !IsOfSeason() && !BeaconTutorialManager::IsFinished(Step::Upgrade));
    // The season's button only turns grey and can still be pressed, because OnUpgrade answers an
    // early tap with a popup. The others are disabled until the upgrade is ready.
    if (!IsOfSeason()) return UIUtils::SafeSetInteractable(UpgradeButton, isReady);
    if (UpgradeButton) UpgradeButton->SetGrey(!isReady);
}

// --- What the player does ---

void Modal_BeaconUpgrade::Give(int task) {
    // Only a successful gift is reported, but the tasks are redrawn either way.
    if (Manager::Give(Type(), std::size_t(task)))
        VGAnalyticsHelper::SendUIEvent(IsOfSeason() ? "season_beacon_screen" : "BeaconUI", "give");
    ShowMission();
}

void Modal_BeaconUpgrade::OnComplete() {
    TellTap(Definition(), "claim reward", "complete");
    // Read before the claim, after which the manager may already hold another mission.
    const Manager::Reward reward = Manager::RewardOf(Type());
    if (!Manager::ClaimReward(Type())) return ShowMission();
    BeaconTutorialManager::SetFinished(Step::Reward, Type());
    ShowPrize(reward); // it lands behind the window
}

// The window is made anew when the question has gone.
void Modal_BeaconUpgrade::Ask(const char* title, const char* text, int price, const Answers& answers,
                              std::function<void()> confirmed) {
    // Holds the definition and not the window, which may be gone when the answer comes; the shared
    // pointer keeps the definition alive until then.
    const auto pay = [price, answers, window = m_definition, confirmed = std::move(confirmed)] {
        TellTap(*window, answers.yes, "skip_confirmed");
        // A price of 0, as OnSwap gives, needs no gems. Otherwise the action runs only if
        // EnsureGems agrees, though the yes has been reported by then.
        if (price > 0 && !Currencies::EnsureGems(price)) return;
        confirmed();
    };
    const auto question =
        std::make_shared<BeaconMissionSkipConfirmDefinition>(title, text, price, Action(pay));
    // The null name means that only the events' window reports a no.
    question->CloseCallback =
        Action([answers, window = m_definition] { TellTap(*window, answers.no, nullptr); });
    PopupManager::Show(question, PopupAdditionMode::STACK);
}

static constexpr Modal_BeaconUpgrade::Answers k_toSkipping{"skip request confirmed",
                                                           "skip request cancelled"};

void Modal_BeaconUpgrade::OnSkip() {
    TellTap(Definition(), "skip request", "skip");
    const SaveData_BeaconMission* mission = Manager::GetMission(Type());
    // A completed mission isn't skipped; the redraw offers its reward instead.
    if (!mission || mission->IsCompleted()) return ShowMission();
    Ask("Dialogs/Beacon_Skip_Confirm_Banner", "Dialogs/Grinding_Beacon_Mission_SkipConfirm",
        mission->SkipPrice, k_toSkipping, [type = Type()] { Manager::SkipForGems(type); });
}
void Modal_BeaconUpgrade::OnFinishForGems() {
    TellTap(Definition(), "finish with gems", "finish with gems");
    Ask("Dialogs/Grinding_Beacon_Mission_Option_Complete",
        "Dialogs/Grinding_Beacon_Mission_CompleteNow_Description", Manager::CompletePrice(Type()),
        {"finish with gems confirmed", "finish with gems cancelled"},
        [window = std::static_pointer_cast<BeaconUpgradeDefinition>(m_definition)] {
            // Read before the mission is completed, and kept only if that succeeds. Fill then
            // finds it in the definition and shows it in the new window.
            const Manager::Reward reward = Manager::RewardOf(window->Type);
            if (Manager::CompleteForGems(window->Type)) window->Prize = reward;
        });
}
void Modal_BeaconUpgrade::OnSwap() {
    TellTap(Definition(), "skip request", "skip");
    // Choose is handed over, not called, so it runs only after a yes.
    Ask("Dialogs/Beacon_Skip_Confirm_Banner", "Dialogs/Beacon_Skip_Confirm_Desc", 0, k_toSkipping,
        BeaconDiscard::Choose);
}

void Modal_BeaconUpgrade::OnHurryForGems() {
    TellTap(Definition(), "skip with gems confirmed", nullptr);
    if (!Currencies::EnsureGems(BeaconDiscard::HurryPrice())) return;
    BeaconDiscard::HurryForGems();
    ShowAll();
}
void Modal_BeaconUpgrade::OnHurryForVideo() {
    TellTap(Definition(), "skip with W2E confirmed", nullptr);
    // Nothing is redrawn here; Tick picks up the change with its next update.
    BeaconDiscard::HurryForVideo();
}

void Modal_BeaconUpgrade::OnUpgrade() {
    if (IsOfSeason() && !Manager::IsUpgradeReady(Type()))
        return PopupManager::Show("Modal_SeasonUpgradeError", PopupAdditionMode::STACK);
    TellTap(Definition(), "upgrade_confirm", IsOfSeason() ? "upgrade" : "upgrade_confirm");
    // The window closes whether or not the upgrade worked. After a success the beacon's ShowStatus
    // notices the higher level in its next round and celebrates it on the board.
    if (Manager::Upgrade(Type())) BeaconTutorialManager::SetFinished(Step::Upgrade, Type());
    Hide();
}

void Modal_BeaconUpgrade::OnInfo() {
    TellTap(Definition(), "info button", nullptr);
    const BeaconPtr beacon = BeaconData::Of(Type());
    const bool canGrow = beacon && !beacon->IsLastLevel(Manager::LevelOf(Type()));
    // The season comes first. The how-to is for the events' window while the beacon can still
    // grow; the other cases get the description of rewards.
    PopupManager::Show(IsOfSeason() ? "Modal_SeasonInfo"
                       : canGrow && m_definition->PrefabName == k_eventWindow
                           ? "Modal_HowToPlayInfo"
                           : "ModalDialog_BeaconRewardDescription",
                       PopupAdditionMode::STACK);
}
void Modal_BeaconUpgrade::OnEventRewards() {
    TellTap(Definition(), "return to reward tracker", nullptr);
    Hide();
    BeaconHooks::ShowEventRewards();
}
void Modal_BeaconUpgrade::OnSeason() {
    VGAnalyticsHelper::SendUIEvent_Revised("go_to_season", "season_beacon_popup");
    Hide();
    BeaconHooks::ShowSeason();
}
void Modal_BeaconUpgrade::OnClose() {
    TellTap(Definition(), "hide", nullptr);
    Hide();
}
void Modal_BeaconUpgrade::OnClosed() {
    const auto* window = dynamic_cast<const BeaconUpgradeDefinition*>(m_definition.get());
    // WasOpened is still false if Fill refused the window, so no closing is reported without an
    // opening. The events' window reports none here.
    if (window && window->WasOpened) TellTap(*window, nullptr, IsOfSeason() ? "Close" : "close");
}

} // namespace game
