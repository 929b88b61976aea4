/*
 * Offers the player reminders at fitting moments and remembers in the preferences which moments
 * have been used. The moments are running out of chalices, arriving on the world map after enough
 * wins, and the end of the tip about sleeping dragons. All go through TryAskForPermission, which
 * decides whether to ask and marks the moment. A yes switches local notifications on, while a no
 * marks all moments as used.
 */
#include "features/notifications/VGNotificationPermission.h"

#include "data/currencies/Currencies.h"
#include "data/currencies/WaitsForEnergy.h"
#include "engine/anim/Tween.h"
#include "engine/object/Template.h"
#include "engine/store/Preferences.h"
#include "features/notifications/VGNotifications.h"
#include "framework/events/SystemEventManager.h"
#include "levels/data/LevelDataManager.h"
#include "presentation/TomeTip.h"
#include "save/records/PlayerSection.h"
#include "texts/Localization.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/StateLine.h"

namespace game {

using Trigger = VGNotificationPermission::TriggerType;

// The key holds the trigger's number, so Level20 is "__notif_perm_0". Renumbering the enum would
// tie existing marks to other moments.
static std::string MarkOf(Trigger trigger) {
    return "__notif_perm_" + std::to_string(int(trigger));
}
// The mere presence of the key counts, not its value.
bool VGNotificationPermission::DidAskPermissionFor(TriggerType trigger) {
    return engine::Preferences::Has(MarkOf(trigger));
}
static void MarkAsAsked(const std::vector<Trigger>& triggers) {
    for (const Trigger trigger : triggers) engine::Preferences::SetInt(MarkOf(trigger), 1);
    // Saved once after all marks are set, not once for each.
    engine::Preferences::Save();
}

// Older versions kept in the save what they had asked.
static const PlayerSection s_askedByOlderVersions(
    "reminders", [](SaveData_PlayerData&) {},
    [](const SaveData_PlayerData& saved) {
        // Loading carries the old marks over to the preferences, while the saving side writes
        // nothing. Setting a mark again on a later load changes nothing.
        if (saved.m_notificationPermissionPromptShown_1) MarkAsAsked({Trigger::Level25});
        if (saved.m_notificationPermissionPromptShown_2) MarkAsAsked({Trigger::Level40});
    });

// Where to change his mind: no second question, just a line that rises and goes.
static void OnRefused() {
    // With every trigger marked, TryAskForPermission returns false from now on, whichever moment
    // comes.
    MarkAsAsked(engine::EnumValues<Trigger>());
    constexpr float k_seconds = 3;
    engine::Object* line = engine::Template::Create(
        "widgets/ReminderAnswer", UIPanelManager::GetRootTransform(UIPanelType::UGUI_Tooltip));
    line->Get<StateLine>()->Show("icon_reminder",
                                 Localization::Translate("Script/Notifications_Ask_Denied_Body"));
    engine::Tween::MoveBy(line, {0, 70}, 0.4f).With(engine::Ease::OutQuint);
    // The line moves for 0.4 seconds, stands for the rest of the 3 seconds and is then destroyed.
    // It has to be removed here, as nothing else in this function ends it.
    engine::Tween::Delay(line, k_seconds, [line] { engine::Destroy(line); });
}

// Asks when the feature is on, notifications are still off and this moment hasn't been used. False
// means that no question came up, so the caller may try something else.
bool VGNotificationPermission::TryAskForPermission(TriggerType trigger) {
    if (!VGNotifications::isFeatureEnabled() || VGNotifications::isLocalNotificationsOn() ||
        DidAskPermissionFor(trigger))
        return false;
    // Level20 and Level25 share the last text.
    const char* body = trigger == Trigger::Level40      ? "Script/Notifications_AskPermission_Body_2"
                       : trigger == Trigger::NoChalices ? "Script/Notifications_AskPermission_NoChalices_Body"
                       : trigger == Trigger::AllDragonsAsleep
                           ? "Script/Notifications_AskPermission_DragonsAsleep_Body"
                           : "Script/Notifications_AskPermission_Body_1";
    // Marked before the popup is shown, so the moment is used up even if the player leaves without
    // an answer.
    MarkAsAsked({trigger});
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Script/Notifications_AskPermission_Header", body,
                           "Script/Notifications_AskPermission_ButtonYes",
                           "Script/Notifications_AskPermission_ButtonNo",
                           [] { VGNotifications::SetLocalNotifications(true); }, OnRefused, {}, true, true)
                           ->SetLook(AnswerLook::Free),
                       PopupAdditionMode::STACK);
    return true;
}

// --- The moments ---

// Who has no chalices left learns first what that means.
static const bool s_askWhoWaits =
    (WaitsForEnergy +=
     [](bool& isAsked) { isAsked |= VGNotificationPermission::TryAskForPermission(Trigger::NoChalices); },
     true);

// Without a chalice to spend this stays silent, as that case has its own question. The highest
// step is tried first, and a step already used falls through to the next: with 42 wins and Level40
// marked, Level25 is tried and then Level20. At most one question comes per arrival, because the
// first success ends the chain.
static bool AskOnWorldMap() {
    if (!Currencies::CanAfford(CurrencyID::Energy, 1)) return false;
    const int won = LevelDataManager::GetNumLevelsWon();
    return (won >= 40 && VGNotificationPermission::TryAskForPermission(Trigger::Level40)) ||
           (won >= 25 && VGNotificationPermission::TryAskForPermission(Trigger::Level25)) ||
           (won >= 20 && VGNotificationPermission::TryAskForPermission(Trigger::Level20));
}
// The returned value tells the arrival popups whether a question was really put up.
static const ArrivalPopup s_askOnWorldMap({.turn = ArrivalTurn::ForYou,
                                           .order = 9,
                                           .places = {UIPanelManager::State::InWorldMap},
                                           .tryShow = AskOnWorldMap});

// Waits until the tip has finished, so that the question follows the explanation instead of
// covering it. Other tips, and events without a tip, are passed over.
static const bool s_askWhenAllSleep =
    (SystemEventManager::Instance().Subscribe(SystemEventType::TomeTipFinishedShowing,
                                              [](const SystemEvent& event) {
                                                  const auto* tip = event.DataAs<std::shared_ptr<TomeTip>>();
                                                  if (tip && (*tip)->ID == "Tip_AllAsleep")
                                                      VGNotificationPermission::TryAskForPermission(
                                                          Trigger::AllDragonsAsleep);
                                              }),
     true);

} // namespace game
