#include "features/events/offers/EventMissions.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "features/events/VGEventManager.h"
#include "features/events/offers/EventItems.h"
#include "features/events/offers/EventOffers.h"
#include "framework/events/SystemEventManager.h"
#include "framework/events/SystemEventsDataModels.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Modal_FinalEventMissionReward)

static constexpr const char *k_missionsPopup = "ModalFinalEventMissionReward",
                            *k_wasShown = "FINAL_EVENT_REWARD_SHOWN";

struct EventGoals {
    int done = 0, all = 0;
};
static EventGoals GoalsHere() {
    const LevelData& level = *Game::CurrentLevel()->Data;
    return {level.GoalsCompleteInAllChains(), int(level.AllStarGoals().size())};
}
static bool AreGoalsOfEvent() {
    return VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() && !Game::InAHomeArea();
}
static bool HasMissionRewards() {
    return AreGoalsOfEvent() && GoalsHere().all > 0 &&
           !VGEventManager::GetCurrentEvent()->Custom().finalMissionRewards.empty();
}

// What the goals are good for shows by itself to who hasn't seen it yet.
static void ExplainReward() {
    constexpr int k_goalsBefore = 2;
    const EventGoals goals = GoalsHere();
    if (goals.done >= k_goalsBefore && goals.done < goals.all && !VGServices::GetDB()->GetBool(k_wasShown) &&
        !PopupManager::IsInQueue(k_missionsPopup))
        PopupManager::Show(k_missionsPopup);
}

void TryGiveEndMissionReward() {
    if (!HasMissionRewards()) return;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const EventGoals goals = GoalsHere();
    if (goals.done < goals.all || !VGEventManager::GetEventSaveDataForCurrentEvent()) return;
    Goods goods{.source = ItemSource::FromLiveEvent(event->EventId()),
                .bubbleLabel = "Script/Event_OrbRewardsLabel",
                .bubbleSource = LootOrbSource::EventReward};
    for (const VGEventRewardItem& item : event->Custom().finalMissionRewards) {
        EventItems::AddThings(*event, item, goods.objects);
        EventItems::AddGems(item, goods);
    }
    const bool isGiven = goods.Give([] {
        SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
        return record && !std::exchange(record->m_userReceivedFinalMissionReward, true);
    });
    if (isGiven) PopupManager::Show(k_missionsPopup);
}
static void OnGoalComplete(const SystemEvent& event) {
    if (!AreGoalsOfEvent()) return;
    VGAnalyticsHelper::SendPlainEvent("event_quest",
                                      {{"event_name", VGEventManager::GetCurrentEvent()->GetEventName()},
                                       {"quest_id", event.DataAs<StarQuestComplete>()->goal->LocalID}});
    if (HasMissionRewards()) ExplainReward();
    TryGiveEndMissionReward();
}
static const bool s_goalsOfEvents =
    (SystemEventManager::Instance().Subscribe(SystemEventType::StarQuestComplete, &OnGoalComplete), true);

static const HudButton s_missionButton({.look = "hud/EventMissions",
                                        .group = HudGroup::Goals,
                                        .order = 5,
                                        .places = {HudButtonInfo::InEventLevel},
                                        .applies = HasMissionRewards,
                                        .caption = []() -> HudCaption {
                                            const EventGoals goals = GoalsHere();
                                            return {std::to_string(goals.done) + " / " +
                                                    std::to_string(goals.all)};
                                        },
                                        .clicked =
                                            [] {
                                                VGAnalyticsHelper::SendUIEvent_Revised("EventMission");
                                                PopupManager::Show(k_missionsPopup, PopupAdditionMode::STACK);
                                            }});

void Modal_FinalEventMissionReward::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    if (!HasMissionRewards()) return Refuse();
    VGServices::GetDB()->SetBool(k_wasShown, true, true);
    const EventGoals goals = GoalsHere();
    const bool isDone = goals.done >= goals.all;
    UIUtils::SafeSetActive(RewardsCollected.Get(), isDone);
    UIUtils::SafeSetActive(ProgressFill, !isDone);
    UIUtils::SafeSetSlider(ProgressFill, goals.all > 0 ? float(goals.done) / float(goals.all) : 1);
    const std::string count = std::to_string(goals.done) + " / " + std::to_string(goals.all);
    UIUtils::SafeSetText(ProgressLabel, Localization::Translate("Script/YourProgress", count));
    const auto rewards = VGEventManager::GetCurrentEvent()->Custom().finalMissionRewards;
    Items->SetCount(int(rewards.size()));
    for (std::size_t i = 0; i < rewards.size(); ++i)
        Items->RowAs<Modal_FinalEventMissionReward_Item>(int(i))->SetItem(rewards[i]);
}

} // namespace game
