// The news of the boutique, its button, and the look at the rarest eggs.
#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "data/time/Timer.h"
#include "engine/object/Register.h"
#include "engine/store/Preferences.h"
#include "engine/ui/widgets/Picture.h"
#include "features/shop/UberShop.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/items/BaseShopItemData.h"
#include "features/shop/season/LegendaryShowcase.h"
#include "features/shop/season/PromoPopup.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PopupManager.h"

namespace game {

// --- The boutique ---

static bool s_opensBoutiqueInCamp = false;

// The boutique tab is opened only from a home area. From elsewhere the wish is kept in the flag
// while the camp loads, and TryOpenBoutique takes it up on arrival. A press at home sets the flag
// to false, so no older wish is left.
static void GoToBoutique() {
    s_opensBoutiqueInCamp = !Game::InAHomeArea();
    if (s_opensBoutiqueInCamp)
        Game::Request_LoadHome();
    else
        UberShop::OpenTab(ShopTabType::Boutique, "boutique_promo");
}

static void ShowBoutiquePromo() {
    auto popup = std::make_shared<PromoPopupDefinition>("ModalDialog_Boutique_Promo");
    popup->Title = "Dialogs/Boutique";
    popup->Body = k_boutiqueExperiment->config.SpeechKey1;
    // The label follows the same test as GoToBoutique, so it says whether the press opens the shop
    // or leads back to camp first.
    popup->Button = Game::InAHomeArea() ? "Script/Button_OkayExclaim" : "Dialogs/LevelExit_ReturnToCamp";
    popup->Image = VGBoutiqueManager::PromoImage();
    // Handed over as a function, so the popup's clock can ask for the time instead of keeping the
    // number from its opening.
    popup->SecondsLeft = VGBoutiqueManager::SecondsLeft;
    popup->Go = GoToBoutique;
    PopupManager::Show(popup);
}

// Who asked for it elsewhere has come to the camp.
static bool TryOpenBoutique() {
    // The flag is cleared before the boutique is checked. If the boutique ended during the way
    // home, the wish is gone too and can't open a later one.
    if (!std::exchange(s_opensBoutiqueInCamp, false) || !VGBoutiqueManager::IsActive()) return false;
    UberShop::OpenTab(ShopTabType::Boutique, "boutique_promo");
    return true;
}
static const ArrivalPopup s_boutiqueInCamp({.turn = ArrivalTurn::ForYou,
                                            .order = 0, // else it would open at a later arrival, unasked
                                            .places = {UIPanelManager::State::InHomeCampLevel},
                                            .tryShow = TryOpenBoutique});

// Once for each boutique, when its picture is there. Zazo tells of it, so the player has met him before.
static bool TryShowBoutiquePromo() {
    constexpr const char* k_shown = "boutique_promo_shown";
    // Comes before the tests, so that it runs on each try, even when the promo can't be shown yet.
    // A picture that is still missing stores nothing, and a later arrival tries again.
    VGBoutiqueManager::Prepare();
    if (!VGBoutiqueManager::IsActive()) return false;
    const std::string& id = k_boutiqueExperiment->config.BoutiqueId;
    if (!VGBoutiqueManager::PromoImage() || !TimedShopManager::IsZazoKnown() ||
        engine::Preferences::GetText(k_shown) == id)
        return false;
    // The id is stored and not just a flag, so a boutique with another id gets its own promo. It
    // is saved before the popup opens: if the game ends while it is shown, it doesn't come a
    // second time.
    engine::Preferences::SetText(k_shown, id);
    engine::Preferences::Save();
    ShowBoutiquePromo();
    return true;
}
static const ArrivalPopup s_boutiquePromo({.turn = ArrivalTurn::News,
                                           .order = 4,
                                           .places = {UIPanelManager::State::InHomeCampLevel},
                                           .isForSale = true,
                                           .tryShow = TryShowBoutiquePromo});

static void BoutiqueButtonPressed() {
    VGAnalyticsHelper::SendUIEvent_Revised("Boutique");
    // Away from home the promo comes first, since its button explains the way back to camp and
    // takes the player there.
    if (Game::InAHomeArea())
        UberShop::OpenTab(ShopTabType::Boutique, "boutique_hud");
    else
        ShowBoutiquePromo();
}
static bool IsBoutiqueOpenHere() {
    const Level* level = Game::CurrentLevel();
    // The level is checked for null before its data is read. Outside home areas the button also
    // waits until the level has been completed once.
    return VGBoutiqueManager::IsActive() && level && (Game::InAHomeArea() || level->Data->EverCompleted());
}
static HudCaption BoutiqueTime() {
    return {.text =
                Timer::GetDisplayString(engine::TimeSpan::FromSeconds(VGBoutiqueManager::SecondsLeft()), 2)};
}
// One button for one place. Camp and normal levels need two, because the order differs: 3 in the
// camp, 2 in a level.
static HudButton BoutiqueButton(int order, UIPanelManager::State place) {
    return HudButton({.look = "hud/OfferBoutique",
                      .group = HudGroup::Now,
                      .order = order,
                      .places = {place},
                      .applies = IsBoutiqueOpenHere,
                      .caption = BoutiqueTime,
                      .secondsLeft = VGBoutiqueManager::SecondsLeft,
                      .clicked = BoutiqueButtonPressed});
}
static const HudButton s_boutiqueButtons[]{BoutiqueButton(3, HudButtonInfo::InHomeCampLevel),
                                           BoutiqueButton(2, HudButtonInfo::InNormalLevel)};

// Each boutique brings its own, before it opens.
class BoutiqueIcon : public engine::Component {
    COMPONENT(BoutiqueIcon, engine::Component)
public:
    void OnEnabled() override {
        // Runs each time the object is enabled, so it takes up the icon of the current boutique.
        // With no icon there, the picture keeps the texture it has. The object needs a Picture
        // beside this component.
        if (const auto icon = VGBoutiqueManager::Icon()) Get<engine::Picture>()->texture = icon;
    }
};
REGISTER_COMPONENT(BoutiqueIcon)

// --- The rarest eggs ---

static std::vector<std::string> RarestEggs() {
    auto eggs = ShopV2Manager::GetVisibleItems(ShopV2Manager::ShopV2_Tab_Behavior::Egg);
    // Sorts from high to low by rareness, then by the stars needed; a kind without a rarity counts
    // as 0. The pairs (3, 10), (4, 2), (3, 40) become (4, 2), (3, 40), (3, 10). Equal pairs stay
    // in the shop's order, because the sort is stable.
    std::ranges::stable_sort(eggs, std::greater(), [](const ShopV2Manager::Item& item) {
        return std::pair(item->Kind->ItemRarity ? int(item->Kind->ItemRarity->Rareness) : 0,
                         item->StarsToUnlock);
    });
    std::vector<std::string> kinds;
    // The popup shows three kinds at most; with fewer visible eggs the list is just shorter.
    for (const ShopV2Manager::Item& egg : eggs)
        if (kinds.size() < 3) kinds.push_back(egg->Kind->PrefabName);
    return kinds;
}

void CheckToShowLegendaryShowcase() {
    constexpr const char* k_shown = "has_legendary_showcase_shown";
    constexpr int k_stars = 65;
    // 65 stars are enough, 64 are not. Before that nothing is stored, so later calls check again.
    if (!Game::InHomeCampArea() || LevelDataManager::TotalStarsEarned() < k_stars ||
        engine::Preferences::GetInt(k_shown))
        return;
    // Stored and saved before the popup is built, so that it stays at one showing even if the game
    // ends while it is open.
    engine::Preferences::SetInt(k_shown, 1);
    engine::Preferences::Save();
    VGAnalyticsHelper::SendUIEvent("LegendaryShowcase", "Visible");
    VGAnalyticsHelper::SendEvent("showcase", {{"showcase_item", "zen_temples"}});
    // Go and NotNow stay unset: the button only closes this popup and leads nowhere.
    auto popup = std::make_shared<PromoPopupDefinition>("ModalLegendaryShowcase");
    popup->Title = "Dialogs/Egg";
    popup->Body = "Dialogs/Boutique_Seller_Message1";
    popup->Button = "Script/Button_OkayExclaim";
    popup->Things = RarestEggs();
    PopupManager::Show(popup, PopupAdditionMode::STACK);
}

} // namespace game
