/*
 * Watches the level the player is in and leads him through an event there: its beginning, news
 * while it runs, and its end. Update is the driver. It resets s_eventLevel when the board changes,
 * then looks about once a second, and the other functions keep in that struct what they have
 * already said. News that would disturb him waits for IsPlayerFree and is tried again at the next
 * look. Beside this, hooks name the bundles that an event's level needs and put the event's name
 * into the greeting.
 */
#include "features/events/EventLevel.h"

#include "board/grid/Board.h"
#include "board/objects/BoardHooks.h"
#include "board/view/LevelBackgroundRenderer.h"
#include "data/time/ITimerService.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "features/events/EventAnalytics.h"
#include "features/events/EventPoints.h"
#include "features/events/EventPopups.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/CompetitionPopups.h"
#include "features/events/offers/EventMissions.h"
#include "features/events/offers/VGGachaManager.h"
#include "features/shop/gems/Billing.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/LevelBundles.h"
#include "levels/data/LevelData.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "presentation/effects/FXFactory.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <ranges>

namespace game {

static const LevelBundles::Source s_eventBundles([](const std::string& levelName,
                                                    LevelBundles::Needs& needs) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event || event->GetLevelId() != levelName) return;
    const auto& bundles = event->Custom().assetBundles;
    needs.bundles.insert(bundles.begin(), bundles.end());
    needs.assets.insert(event->Custom().eventAtlasName);
    // A tier may name one object or different ones by level. All are asked for, since which of
    // them will be given isn't decided here.
    for (const VGEventRewardTier& prize : event->GetRewardTiers()) {
        needs.assets.insert(prize.rewardId);
        for (const auto& kinds : prize.rewardIdPerLevel)
            for (const auto& [kind, count] : kinds) needs.assets.insert(kind);
    }
});

// The optionals for chests and healing are empty until the first look, which only notes how things
// stand. An empty one isn't equal to false, so what was open or healed on arrival isn't taken for
// news.
static struct {
    engine::Ref<Board> board; // each visit has its own
    bool isPlayed = false;    // an event, there
    bool isOver = false;      // and the player knows
    std::optional<bool> hadChests;
    std::optional<bool> isHealed; // once it is, nobody is told again
    double enteredAt = 0;
    std::optional<double> timeLostAt; // the server's clock
    double nextLook = 0;
} s_eventLevel;

static void Begin(const VGEventDefinition& event) {
    EventAnalytics::SendFunnel("confirm_okay");
    if (SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent())
        record->m_hasUserStartedEvent = true;
    const VGEventCustomData& custom = event.Custom();
    // In the camp the surroundings stay as they are; elsewhere the event brings its own sky and
    // shade.
    if (!event.IsInCamp()) {
        if (const auto sky = engine::SpriteLibrary::Find(custom.eventBackdropSpriteName))
            LevelBackgroundRenderer::SetSprite(sky);
        if (!custom.eventBackdropShade.empty()) LevelBackgroundRenderer::SetColor(custom.eventBackdropShade);
    }
    if (!custom.vfxConfig.empty() && !FXFactory::IsConfigLoaded())
        FXFactory::LoadConfigAsync(custom.vfxConfig, [name = custom.vfxConfig](bool isLoaded) {
            if (!isLoaded) engine::Log::Error("Failed to load FX Config: " + name);
        });
    constexpr double k_justArrived = 2;
    // Who walks into a running event has just come and isn't shown this window. Entered at 100 and
    // begun at 101, it stays closed; begun at 160, it opens.
    if (event.IsInCamp() && engine::Time::RealNow() - s_eventLevel.enteredAt > k_justArrived)
        EventPopups::ShowEvent(PopupAdditionMode::STACK); // it begins around him
    if (VGEventManager::CheckIfUsingQuickEvent())
        TomeTipManager::ShowGameTip(GameTipTypeID::QuickEvents_Tut_Enter);
    EventAnalytics::SendFunnel("success");
    TryGiveEndMissionReward();
}

static const bool s_eventNamesPlace = (
    BoardHooks::Greets() +=
    [](std::string& greeting) {
        if (VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() && !Game::InAHomeArea())
            greeting = VGEventManager::GetCurrentEvent()->EventName();
    },
    true);

// Of the last one that was played here: another may be known by now.
static const SaveData_Event* RecordOfEventHere(const Level& level) {
    // The list is searched from its end, so with two records for one level the later entry wins.
    // The pointer that is returned leads into userEventData and is good until that list changes.
    const auto latestFirst = std::views::reverse(VGEventManager::userEventData);
    const auto record = std::ranges::find(latestFirst, level.ID, &SaveData_Event::m_eventLevelId);
    return record == latestFirst.end() ? nullptr : &*record;
}
static std::string NameOfEventHere(const Level& level) {
    const SaveData_Event* record = RecordOfEventHere(level);
    const EventPtr event = VGEventManager::GetCurrentEvent();
    // An event known for this level gives the name, then the last record, then the level itself,
    // so the popup has a title even when the event is gone.
    return event && event->GetLevelId() == level.ID ? event->EventName()
           : record                                 ? record->m_eventLocalizedName
                                                    : level.Data->LevelBanner();
}
static void SayThatItIsOver(const Level& level) {
    // From here on Update returns early until another board resets the struct, so this popup comes
    // once per visit.
    s_eventLevel.isOver = true;
    EventAnalytics::SendFunnel("over");
    if (const SaveData_Event* record = RecordOfEventHere(level))
        EventAnalytics::SendEndInfo(*record, "EventStatusChecker:VGEventDefinition.EventState.Finished");
    // Event windows still waiting in the queue would otherwise open after the news that it is
    // over.
    for (const char* popup : {"ModalEventEntry", "ModalEventEntry_DenEvent", "ModalDialog_LiveEvent",
                              "ModalDialog_LiveEvent_DenEvent", "ModalGachaShop"})
        PopupManager::RemoveFromQueue(popup);
    // In a level made for events the button leads to the map; in a camp it has no action of its
    // own.
    const Action leave = level.Data->IsEventLevel() ? Action(&Game::Request_LoadWorldMap) : Action();
    PopupManager::Show(
        ModalGeneric1ButtonDefinition::Presets::Simple1Button(
            NameOfEventHere(level), "Script/Event_Event_Over_Popup_Desc", "Script/Button_Okay", true, leave),
        PopupAdditionMode::STACK);
}

static bool IsPlayerFree() {
    return !ModalDialogCounter::AreAnyPopupsShowing() && !VGCinematicController::IsInCinematic() &&
           !Billing::TransactionInProgress();
}
// Without the server's clock nobody knows whether the event still runs.
static bool IsTimeKnown() {
    return !VGServices::GetTimerService()->IsRemoteTimeDirty();
}
static void AskForConnection() {
    constexpr double k_patience = 60;
    const double now = engine::Time::RealNow();
    if (IsTimeKnown()) return s_eventLevel.timeLostAt.reset();
    // Counts from the first look without the clock. Lost at 100, nothing happens up to 160; after
    // that the popup comes as soon as he is free. A clock that returns in between clears the
    // count.
    if (!s_eventLevel.timeLostAt) s_eventLevel.timeLostAt = now;
    if (now - *s_eventLevel.timeLostAt <= k_patience || !IsPlayerFree()) return;
    EventAnalytics::SendFunnel("offline");
    PopupManager::Show(ModalDialogDefinition::Create("ModalDialogOfflineBlocker")
                           ->SetExternalTapClose(false)
                           ->SetCallbacks(&Game::Request_LoadWorldMap, &Game::Request_LoadWorldMap),
                       PopupAdditionMode::STACK);
}

// Chests that open to the player while he plays show themselves.
static void ShowNewChests() {
    const bool isOpen = VGGachaManager::IsGachaUnlocked();
    const bool isNew = isOpen && s_eventLevel.hadChests == false;
    // Left before hadChests is set, so the same news is found again at the next look.
    if (isNew && !IsPlayerFree()) return;
    s_eventLevel.hadChests = isOpen;
    if (isNew) PopupManager::Show("ModalGachaShop", PopupAdditionMode::STACK);
}

// Who has nothing left to heal learns what still brings points.
static void ShowWhatIsLeft(const Board& board) {
    if (s_eventLevel.isHealed == true) return;
    const bool isHealed = board.IsAllLandHealed_ExcludingFoggedPremium();
    const bool isNew = isHealed && s_eventLevel.isHealed == false &&
                       VGEventManager::GetCurrentEvent()->GetEventType() == VGEventType::Grinding;
    if (isNew && (!IsPlayerFree() || InLevel_UIEventHandler::IsBannerShown())) return;
    s_eventLevel.isHealed = isHealed;
    if (isNew) EventPopups::ShowEvent(PopupAdditionMode::STACK);
}

void EventLevel::Update() {
    const Level* level = Game::CurrentLevel();
    if (!level || !level->LoadComplete) return;
    Board* board = Board::Instance();
    const double now = engine::Time::RealNow();
    // nextLook goes back to 0 here, so a new board is looked at in the same frame.
    if (s_eventLevel.board != board) s_eventLevel = {.board = board, .enteredAt = now};
    if (s_eventLevel.isOver || now < s_eventLevel.nextLook) return;
    s_eventLevel.nextLook = now + 1;
    const bool isForEvents = level->Data->IsEventLevel();
    // Stands before the check below, which returns when the event isn't playable; a lost clock
    // would go unnoticed there.
    if (isForEvents) AskForConnection();
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()) {
        // A camp where no event was played has nothing to say. An event level speaks even then, as
        // he may have come in after the end.
        if ((s_eventLevel.isPlayed || isForEvents) && IsTimeKnown()) SayThatItIsOver(*level);
        return;
    }
    if (!std::exchange(s_eventLevel.isPlayed, true)) Begin(*VGEventManager::GetCurrentEvent());
    ShowNewChests();
    ShowWhatIsLeft(*board);
    if (EventPoints::IsTimedOut() && IsPlayerFree()) Component_NGUI_ModalDialogCompetitionTimeout::Open();
}

} // namespace game
