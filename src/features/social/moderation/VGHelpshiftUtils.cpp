/*
 * Opens the help dialog and collects what the support should know about a player. GetMetadataMap
 * joins fixed facts about purchases, progress, accounts and saves with those that features
 * registered through SupportFact. TellAboutPlayer posts the result without waiting for an answer.
 * Features register only a function, which is read anew each time the map is made.
 */
#include "features/social/moderation/VGHelpshiftUtils.h"

#include "analytics/Track.h"
#include "assets/AssetMap.h"
#include "board/objects/DrawnObjectLists.h"
#include "data/InnerMetrics.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Promise.h"
#include "features/shop/gems/Billing.h"
#include "features/social/moderation/Modal_Help.h"
#include "features/social/moderation/VGHelpshiftDelegate.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "levels/data/LevelDataManager.h"
#include "net/HttpAdapter.h"
#include "platform/device/Device.h"
#include "platform/server/LocalServer.h"
#include "save/engine/VGSyncManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/Setting.h"

#include <map>

using namespace engine;

namespace game {

// Opens the help with question 1 at the top, as ShowHelpshift passes no number.
static const Setting s_helpSetting({.name = "Help",
                                    .text = "Settings/Help",
                                    .icon = "icon_question",
                                    .order = 30,
                                    .pressed = VGHelpshiftUtils::ShowHelpshift});

void VGHelpshiftUtils::ShowHelpshift() {
    PopupManager::Show(std::make_shared<ModalHelpDefinition>(), PopupAdditionMode::STACK);
}
void VGHelpshiftUtils::ShowHowFriendsMeet() {
    // The number in the localized texts, so Help/Question_7 must stay the one about meeting
    // friends. If the texts are renumbered, this must change too.
    constexpr int k_question = 7;
    PopupManager::Show(std::make_shared<ModalHelpDefinition>(k_question), PopupAdditionMode::STACK);
}

static double DaysSince(const SaveData_TimeStamp& moment) {
    return TimeStamp(moment).GetElapsedSecondsSince() / TimeStamp::k_SECONDS_IN_DAY;
}
// Keeps a fact readable when there is nothing to report, instead of leaving it empty.
static std::string OrNone(const std::string& text) {
    return text.empty() ? "none" : text;
}

// The map sits inside the function so that it is built at the first call. SupportFact objects may
// be static ones in other files, whose order of initialization isn't fixed, and a plain global
// could still be unbuilt when they register.
static std::map<std::string, Json (*)()>& SupportFacts() {
    static std::map<std::string, Json (*)()> facts;
    return facts;
}
SupportFact::SupportFact(const char* name, Json (*read)()) {
    // Only the function is stored, nothing is read yet. A second fact with the same name replaces
    // the first.
    SupportFacts()[name] = read;
}

Json VGHelpshiftUtils::GetMetadataMap() {
    const SaveData_InnerMetrics& metrics = InnerMetrics::Data();
    // Either of these pointers may be null. The facts are still there then: an empty facebook_id,
    // "False" for sync_connected and "none" for the error code and message.
    const IFacebookService* facebook = VGServices::GetFacebookAdapter();
    const VGSyncManager* saves = VGSyncManager::Instance();
    Json facts{
        {"iap_spent_amount_dollars", metrics.DollarsSpent},
        {"iap_num_purchase_made", metrics.NumPurchasesMade},
        {"iap_verification_failed", Billing::HasVerificationFailed()},
        {"gems_spent", metrics.GemsSpent},
        {"gems_purchased", metrics.GemsPurchased},
        {"gems_amount", Currencies::GetCurrencyAmount(CurrencyID::Premium)},
        {"engage_days_played", DaysSince(metrics.TimeStamp_FirstSession)},
        {"engage_dragon_power", DrawnObjectLists::GetCampDragonPower()},
        {"engage_total_stars", LevelDataManager::TotalStarsEarned()},
        {"facebook_id", facebook && facebook->IsLoggedIn() ? facebook->GetUserId() : ""},
        {"ombrevia_id", ServiceLocator::Instance().GetService<IUserService>().GetUserId()},
        {"app_version", ApplicationInfo::Version()},
        {"app_build", platform::Device::BuildNumber()},
        {"sync_connected", saves && saves->IsConnected() ? "True" : "False"},
        {"sync_error_code", OrNone(saves ? saves->ErrorCode() : "")},
        {"sync_error_message", OrNone(saves ? saves->ErrorMessage() : "")},
        {"bundle_version", EnumName(AssetMap::VersionSource) + "_" + std::to_string(AssetMap::GetVersion())}};
    // The key is left out for a player who has no recorded purchase, rather than sent with a
    // made-up number.
    if (metrics.TimeStamp_MostRecentSpend)
        facts["iap_most_recent_purchase"] = DaysSince(*metrics.TimeStamp_MostRecentSpend);
    // Added last, so a feature that uses one of the names above replaces that value.
    for (const auto& [name, read] : SupportFacts()) facts[name] = read();
    return facts;
}

void VGHelpshiftUtils::TellAboutPlayer() {
    const std::string address = platform::LocalServer::AddressOf("SUPPORT", "/support");
    // The facts are gathered only after both checks, so without an address or without leave for
    // statistics nothing is read or sent.
    if (address.empty() || !Track::IsAllowed()) return;
    // Nobody waits for the answer, so a failed request doesn't hold up the player's mail.
    HttpAdapter()
        .Post(address + "/open", JsonText(GetMetadataMap()), {{"Content-Type", "application/json"}})
        .Forget();
}

} // namespace game
