#include "analytics/Track.h"

#include "analytics/IAnalyticsService.h"
#include "analytics/VGAnalyticsHelper.h"
#include "data/InnerMetrics.h"
#include "engine/store/Preferences.h"
#include "framework/services/ServiceLocator.h"
#include "platform/crash/ReportFile.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/Setting.h"

namespace game {

static void AskForStatistics() {
    const auto answer = [](const char* event, void (*apply)()) {
        return [event, apply] {
            VGAnalyticsHelper::SendUIEvent("ModalSettings", event);
            apply();
        };
    };
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Settings/Data", "Settings/Data_Body", "Script/Button_Yes", "Script/Button_No",
                           answer("AnalyticsGreen", Track::Enable), answer("AnalyticsRed", Track::Disable),
                           {}, true, true)
                           ->SetLook(AnswerLook::Free),
                       PopupAdditionMode::STACK);
}
static const Setting s_statisticsSetting({.name = "Data",
                                          .text = "Settings/Data",
                                          .icon = "icon_chart",
                                          .order = 60,
                                          .event = "Data",
                                          .pressed = AskForStatistics});

static void Send(const char* event, const AnalyticsParameters& parameters) {
    ServiceLocator& services = ServiceLocator::Instance();
    if (services.HasService<IAnalyticsService>())
        services.GetService<IAnalyticsService>().TrackEvent(event, parameters);
}

static constexpr char k_statisticsOff[] = "statistics_off"; // in the preferences: saves are read later

bool Track::IsAllowed() {
    return InnerMetrics::Data().MetricsOn && !engine::Preferences::Has(k_statisticsOff);
}
void Track::Enable() {
    InnerMetrics::Data().MetricsOn = true;
    engine::Preferences::Delete(k_statisticsOff);
    engine::Preferences::Save();
    platform::KeepReports(true);
}
void Track::Disable() {
    InnerMetrics::Data().MetricsOn = false;
    engine::Preferences::SetInt(k_statisticsOff, 1);
    engine::Preferences::Save();
    platform::KeepReports(false);
    ServiceLocator& services = ServiceLocator::Instance();
    if (services.HasService<IAnalyticsService>())
        services.GetService<IAnalyticsService>().DropPendingEvents();
}

static void SendSpentGems(const char* category, int gems) {
    if (gems > 0) Send("Spend_Gems", {{"category", category}, {"gems", std::to_string(gems)}});
}
void Track::SpendGems_UnlockChest(int gems) {
    SendSpentGems("Unlock Chest", gems);
}
void Track::SpendGems_RefillChalices(int gems) {
    SendSpentGems("Refill Chalices", gems);
}
void Track::SpendGems_SpeedUpSleep(int gems) {
    SendSpentGems("Speed Up - Sleep", gems);
}
void Track::SpendGems_SpeedUpBuild(int gems) {
    SendSpentGems("Speed Up - Build", gems);
}
void Track::PurchasedStoreOrBuildItem(const std::string& item, int gems) {
    SendSpentGems("Store Purchase", gems);
    Send("Premium_Item_Purchase", {{"item_bought", item}});
}
void Track::PurchaseGems(int purchaseNumber, int gems) {
    Send("Num_Purchases",
         {{"purchase_number", std::to_string(purchaseNumber)}, {"gems_bought", std::to_string(gems)}});
}

void Track::LevelLoadSuccessful(const std::string& levelId) {
    Send("Level_Load", {{"level_id", levelId}, {"result", "success"}});
}
void Track::ErrorLoadingLevel(const std::string& levelId) {
    Send("Level_Load", {{"level_id", levelId}, {"result", "error"}});
}
void Track::LevelWin_FirstTime(const std::string& levelId) {
    Send("LevelFirstWin", {{"level_id", levelId}});
}

void Track::PreRatingPopup_LoveIt() {
    Send("Rating_PreResponse", {{"response", "Love it!"}});
}
void Track::PreRatingPopup_Meh() {
    Send("Rating_PreResponse", {{"response", "Meh"}});
}
void Track::RatingPopUp_Okay() {
    Send("Rating_Response", {{"response", "Rate"}});
}
void Track::RatingPopUp_RemindMe() {
    Send("Rating_Response", {{"response", "Remind"}});
}
void Track::RatingPopUp_Never() {
    Send("Rating_Response", {{"response", "Never"}});
}
void Track::UnirateError(const std::string& errorType) {
    Send("Rating_Error", {{"error_type", errorType}});
}

} // namespace game
