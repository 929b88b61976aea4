// The season's gift, and its news.
#include "analytics/VGAnalyticsHelper.h"
#include "assets/IAssetBundleService.h"
#include "board/objects/DrawnObjectLists.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/time/VGDate.h"
#include "engine/base/IsRecent.h"
#include "features/shop/season/PromoPopup.h"
#include "features/shop/season/SeasonalOffersManager.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PopupManager.h"

namespace game {

using Tab = ShopV2Manager::ShopV2_Tab_Behavior;

// Gives Unix seconds, so that the configured dates can be compared with the clock. Text that can't
// be read counts as a default DateTime and doesn't stop the caller.
static std::int64_t DateOfSeason(const std::string& text) {
    return VGDate::ToUnixTime(engine::DateTime::Parse(text).value_or(engine::DateTime()));
}

// They may come in a bundle. Until it is there, the season isn't shown.
static bool HasDrawings() {
    // The name last asked for and the name last loaded. They are kept across calls, since loading
    // ends long after the call that began it.
    static std::string s_asked, s_loaded;
    const std::string& wanted = k_seasonalOffers->AssetData.assetBundleName;
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    // A loaded bundle isn't asked for again, and the exchange starts one load per name while it is
    // under way. If the wanted name changes from A to B, B is asked for on the next call.
    if (bundles && s_loaded != wanted && std::exchange(s_asked, wanted) != wanted)
        bundles->LoadAssetBundleAsync(wanted, [wanted](const std::optional<std::string>& error) {
            // On an error only s_asked is cleared, so the next call tries again. The name is held
            // by copy, so s_loaded gets the bundle that was really asked for, even if the season
            // wants another by now.
            if (!error) s_loaded = wanted;
            s_asked.clear();
        });
    // Without a bundle service there is nothing to wait for, and the drawings count as there.
    return !bundles || s_loaded == wanted;
}

// --- The gift ---

static std::int64_t GiftSecondsLeft() {
    // Falls below 0 once the gift's end has passed.
    return DateOfSeason(k_seasonalOffers->IntroPopupData.endTime) - VGDate::UtcNow().UnixSeconds();
}

static void TellOfGift(const char* step) {
    SeasonalOffersManager::TellOfSeason("seasonal_offer_free_item", step, GiftSecondsLeft());
}

static void TakeSeasonGift() {
    VGAnalyticsHelper::SendUIEvent_Revised("seasonal_offer_claim_free_item");
    TellOfGift("click_on_popup");
    Goods gift{.objects = {k_seasonalOffers->IntroPopupData.rewardItemName},
               .source = ItemSource::Custom(ItemSource::CustomSourceSeasonalOffer),
               .bubbleLabel = "Script/Seasonal_Offer_Free_Reward_OrbLabel",
               .bubbleSource = LootOrbSource::Shop};
    // The lambda clears the saved flag and returns its old value, so it says true once and false
    // for a second try. Success is reported only if Give returns true.
    const bool isGiven =
        gift.Give([] { return std::exchange(SeasonalOffersManager::Saved.ShouldShowIntroPopup, false); });
    if (isGiven) TellOfGift("success");
}

static bool TryShowSeasonGift() {
    const SeasonalOfferIntroPopupData& gift = k_seasonalOffers->IntroPopupData;
    const std::int64_t now = VGDate::UtcNow().UnixSeconds();
    // Start and end both belong to the time of the gift. HasDrawings stands last because it may
    // start a download, which is worth it only when the rest holds.
    if (!gift.shouldShowPopup || !SeasonalOffersManager::AreSeasonalOffersEnabled() ||
        !SeasonalOffersManager::Saved.ShouldShowIntroPopup || SeasonalOffersManager::Saved.SeasonId.empty() ||
        !MatchObjectDefinition::Find(gift.rewardItemName) ||
        DrawnObjectLists::GetCampDragonPower() < gift.minDragonPower || now < DateOfSeason(gift.startTime) ||
        now > DateOfSeason(gift.endTime) || !HasDrawings())
        return false;
    auto popup = std::make_shared<PromoPopupDefinition>("ModalSeasonalOffer_Intro");
    const SeasonalOfferAssetData& texts = k_seasonalOffers->AssetData;
    popup->Title = texts.IntroHeaderTextLocKey;
    popup->Body = texts.IntroBodyTextLocKey;
    popup->Button = "Offers/Season_Intro_Take";
    // Without a picture of its own the popup shows the gift itself.
    popup->Things = {texts.introPopupImagePrefab.empty() ? gift.rewardItemName : texts.introPopupImagePrefab};
    // The saved flag is cleared only when the gift is taken. A player who just closes the popup
    // can be offered it again at a later arrival.
    popup->Go = TakeSeasonGift;
    PopupManager::Show(popup);
    TellOfGift("visible");
    return true;
}
static const ArrivalPopup s_seasonGift({.turn = ArrivalTurn::ForYou,
                                        .order = 3,
                                        .places = {UIPanelManager::State::InHomeCampLevel},
                                        .tryShow = TryShowSeasonGift});

// --- The news ---

static void TellOfNews(const char* step, const SeasonalOffer& offer) {
    SeasonalOffersManager::TellOfSeason("seasonal_offer_iap", step, offer.SecondsLeft());
}

static void GoToSeason(const SeasonalOffer& offer) {
    VGAnalyticsHelper::SendUIEvent_Revised("seasonal_offer_close");
    TellOfNews("click_on_popup", offer);
    // From elsewhere the press only leads home; the shop isn't opened in the same go.
    if (!Game::InAHomeArea()) return Game::Request_LoadHome();
    // The first tab with something of the season wins: with offers on Egg and Build, Egg is
    // opened. If no tab has one, it is Gems.
    for (const Tab tab : {Tab::Gems, Tab::Egg, Tab::Treasure, Tab::Build})
        if (SeasonalOffersManager::HasSomethingOn(tab)) return ShopV2Manager::OpenShopV2(tab, false);
    ShopV2Manager::OpenShopV2(Tab::Gems, false);
}

static bool TryShowSeasonNews() {
    const SeasonalOffer* offer = SeasonalOffersManager::GetOfferForPromo();
    // A reference into the saved data, so the assignment further down is what records the showing.
    std::int64_t& lastSeen = SeasonalOffersManager::Saved.LastSeenPromoTime;
    const std::int64_t now = VGDate::CurrentUnixTimeInS_Synced(),
                       cooldown = k_seasonalOffers->PopupCooldownSeconds;
    // 0 means that the news was never seen, so nothing holds it back. A negative cooldown means
    // once only: after the first showing it stays on cooldown. Otherwise, with a cooldown of 3600,
    // news seen 600 seconds ago is still held back.
    const bool isOnCooldown = lastSeen > 0 && (cooldown < 0 || engine::IsRecent(lastSeen, cooldown, now));
    // The news uses the gift's limit of dragon power, so players below it see neither.
    const bool isNewHere =
        DrawnObjectLists::GetCampDragonPower() < k_seasonalOffers->IntroPopupData.minDragonPower;
    if (!offer || isOnCooldown || isNewHere || !HasDrawings()) return false;
    // Only after all tests have passed; set earlier, it would start the cooldown though nothing
    // was shown, for instance while the drawings still load.
    lastSeen = now;
    auto popup = std::make_shared<PromoPopupDefinition>("ModalSeasonalOffer_Promo");
    const SeasonalOfferAssetData& texts = k_seasonalOffers->AssetData;
    popup->Title = texts.promoHeaderTextLocKey;
    popup->Body = texts.promoBodyTextLocKey;
    popup->Button =
        Game::InAHomeArea() ? "Dialogs/Seasonal_Offers_Splash_Button_CTA" : "Dialogs/LevelExit_ReturnToCamp";
    popup->Things = {texts.promoImagePrefab};
    // The popup stays open after this function has returned, so both functions hold a copy of the
    // offer and not the pointer.
    popup->SecondsLeft = [offer = *offer] { return double(offer.SecondsLeft()); };
    popup->Go = [offer = *offer] { GoToSeason(offer); };
    popup->NotNow = [] { VGAnalyticsHelper::SendUIEvent_Revised("seasonal_offer_iap_close"); };
    PopupManager::Show(popup);
    TellOfNews("visible", *offer);
    return true;
}
static const ArrivalPopup s_seasonNews({.turn = ArrivalTurn::News,
                                        .order = 3,
                                        .places = {UIPanelManager::State::InHomeCampLevel},
                                        .isForSale = true,
                                        .tryShow = TryShowSeasonNews});

} // namespace game
