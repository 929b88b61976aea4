/*
 * Shows the player's running offers, one at a time or as a list, and takes him to the purchase.
 * HUD buttons open the menu, which passes a single offer straight on to its popup, while an
 * arrival popup lets the service show one unasked. The service holds the offers: popup and rows
 * keep copies or ids and ask it in each tick whether theirs still runs. Gem offers are bought on
 * the spot, others go through the store's billing with the offer noted as pending first.
 */
#include "features/crm/Modal_CRMOffer.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/currencies/Currencies.h"
#include "data/time/Timer.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "features/crm/CRMEvents.h"
#include "features/crm/CRMOfferManagementService.h"
#include "features/crm/CRMOfferManager.h"
#include "features/crm/CRMRequestController.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/items/Component_NGUI_CRMOfferMenu_Item.h"
#include "game/Game.h"
#include "net/ImageDownloader.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>
#include <cmath>

namespace game {

REGISTER_COMPONENT(Modal_CRMOffer)
REGISTER_COMPONENT(Component_NGUI_CRMOfferMenu)
REGISTER_COMPONENT(Component_NGUI_CRMShopMenuScrollItem)

static CRMOfferManagementService& Offers() {
    return CRMOfferManagementService::Instance();
}

static void ShowSaving(engine::Object* place, engine::Label* label, float savings) {
    UIUtils::SafeSetActive(place, savings > 0);
    // As a float 0.53 is about 0.52999997, which would floor to 52; with the addition it gives 53.
    // A saving of 0.537 still gives 53, as the rest is cut off.
    constexpr float k_rounding = 0.001f; // 0.53 is a little less as a float
    const std::string percent = std::to_string(int(std::floor(savings * 100 + k_rounding))) + "%";
    UIUtils::SafeSetText(label, Localization::Translate("Script/Discount_Off", percent));
}
// Gem prices are formatted numbers. Other prices come from the store's pack, and are empty when it
// is unknown.
static std::string PriceOf(const HCCRMOffer& offer) {
    return offer.IsGemPurchase() ? Localization::Number(offer.Price) : offer.PriceText();
}

// --- One offer ---

void Modal_CRMOffer::Fill(const ModalCRMOfferBundleDefinition& definition) {
    const HCCRMOffer& offer = definition.crmOffer;
    UIUtils::SafeSetText(packNameLabel, offer.GetLocalizedName());
    UIUtils::SafeSetText(descriptionLabel, offer.GetLocalizedDescription());
    UIUtils::SafeSetText(buyLabel, PriceOf(offer));
    UIUtils::SafeSetActive(gemIcon, offer.IsGemPurchase());
    ShowSaving(savingsContainer, savingsLabel, offer.Savings);
    UIUtils::SafeSetActive(onceLabel, offer.IsOneTime);
    UIUtils::SafeSetActive(remainingTime, !offer.IsOneTime);
    // The callback holds its own copy of the offer, so it doesn't depend on this popup's
    // definition or the service's list.
    if (remainingTime) remainingTime->Show([offer] { return offer.RemainingTime(); }, true);
    // The back button takes the same way as the close button, so a one-time offer asks its
    // question there too.
    Get<CloseWithBackButton>()->HideCallback = {this, &Modal_CRMOffer::OnClickCloseButton};
    // Hidden until a picture has come, so that no empty frame shows meanwhile.
    UIUtils::SafeSetActive(offerImage, false);
    if (!offer.HasImage())
        ShowThings();
    else
        ImageDownloader::Instance()
            .GetImage(offer.ImageLink)
            .Then([view = engine::Ref(this)](const auto& picture) {
                // The download may end after the popup is gone; the reference is then empty and
                // the picture is dropped.
                if (view) view->ShowPicture(picture);
            });
    CRMEvents::SendCRMOfferEvent(definition.isFirstTime ? "first_popup" : "popup_shown", &offer);
}

void Modal_CRMOffer::ShowThings() {
    // Asked once for the whole offer, as the land belongs to the bundle and not to a single item.
    const bool isLand = CRMOfferConstants::IsPremiumLand(Offer().BundleId);
    for (const OfferItem& item : Offer().OfferedItems)
        if (const engine::Object* card = engine::Template::Create("NGUI_CRM_Offer_Menu_Item", offerGrid))
            card->Get<Component_NGUI_CRMOfferMenu_Item>()->SetInfo(item, isLand);
}

void Modal_CRMOffer::ShowPicture(const engine::TexturePtr& picture) {
    if (!picture) return ShowThings(); // nobody buys what he can't see
    UIUtils::SafeSetActive(offerGrid, false);
    UIUtils::SafeSetActive(offerImage, true);
    if (offerImage) offerImage->texture = picture;
}

void Modal_CRMOffer::Tick() {
    // Hides directly and not through OnClickCloseButton, so an offer that has ended asks no
    // question.
    if (IsShowing() && !Offers().GetOfferWithID(Offer().Id)) Hide(); // its time is over
}

void Modal_CRMOffer::OnClickBuyButton() {
    const HCCRMOffer offer = Offer();
    // The offer may have ended since the last tick; then nothing is bought.
    if (!Offers().GetOfferWithID(offer.Id)) return;
    if (!Game::CanMakePurchase())
        return PopupFactory::ShowGenericPurchaseDisabled(true, PopupAdditionMode::STACK);
    CRMEvents::SendCRMOfferEvent("click", &offer);
    if (offer.IsGemPurchase()) {
        // Too few gems end the try here, and this popup isn't hidden, so the offer can be tried
        // again.
        if (!Currencies::EnsureGems(offer.Price)) return CRMEvents::SendCRMOfferEvent("fail", &offer);
        // A failed purchase stacks its message on top and leaves the offer open below.
        if (!CRMOfferManager::BuyForGems(offer)) {
            CRMEvents::SendCRMOfferEvent("fail", &offer);
            return PopupFactory::ShowGenericPurchaseFailed(true, PopupAdditionMode::STACK);
        }
    } else {
        const auto* pack = PremiumCurrencyPackDefinition::GetDefinitionById(offer.BundleId);
        // An unknown pack has nothing to buy, and a second purchase must not start while one is in
        // progress.
        if (!pack || Billing::TransactionInProgress()) return;
        if (!Billing::Ready()) return Billing::HandleFailBillingNotReady(PopupAdditionMode::STACK);
        CRMEvents::SendCRMOfferPendingPurchaseEvent("set", "Modal_CRMOffer", &offer);
        // Noted before the purchase starts, so that the offer is already known when a result
        // arrives.
        Offers().SetPendingPurchaseOffer(offer);
        Billing::TryMakePurchase(*pack, offer.Id);
    }
    // Reached after a finished gem purchase, but for real money already when the purchase has been
    // started, not when it is paid.
    Hide();
}

// One that comes only once asks first. The question stands alone, so that both answers are equally near.
void Modal_CRMOffer::OnClickCloseButton() {
    // Copied before Hide, because the answers below run later and need the offer without this
    // popup.
    const HCCRMOffer offer = Offer();
    Hide();
    // An offer with a clock simply closes and isn't ended by it.
    if (!offer.IsOneTime) return;
    const auto lookAgain = [offer] { Offers().ShowPopup(offer, false); };
    // Ends the offer for good, so it runs on the player's answer and not when the popup hides.
    const Action close = [id = offer.Id] { Offers().ExpireOffer(id); };
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Offers/Once_Title", "Offers/Once_Body", "Offers/Once_Stay", "Script/Button_Close",
                           lookAgain, close, close, false, true),
                       PopupAdditionMode::STACK);
}

void Modal_CRMOffer::OnClosed() {
    VGAnalyticsHelper::SendUIEvent("CRMOfferPopup", "Close");
}

// --- All offers ---

static void ShowOffer(const HCCRMOffer& offer) {
    CRMEvents::SendCRMOfferEvent("item_click", &offer);
    Offers().ShowPopup(offer, false);
}

// With no offers nothing opens, with one its popup does, and with two or more the list does. The
// event for opening carries no offer, as none is chosen yet.
void Component_NGUI_CRMOfferMenu::TriggerMenu() {
    const std::vector<HCCRMOffer> offers = Offers().GetOffers();
    if (offers.empty()) return;
    CRMEvents::SendCRMOfferEvent("store_open", nullptr);
    if (offers.size() == 1) return ShowOffer(offers[0]);
    AudioManager::Play(SoundClipId::SFX_OpenSpecialMenu);
    PopupManager::Show("ModalCRMOfferMenu", PopupAdditionMode::STACK);
}

void Component_NGUI_CRMOfferMenu::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    ShowRows();
}

// Runs at the opening and again after a row has ended. Rows are filled by position, so a row may
// get another offer than before; when none is left the menu closes.
void Component_NGUI_CRMOfferMenu::ShowRows() {
    const std::vector<HCCRMOffer> offers = Offers().GetOffers();
    if (offers.empty()) return Hide();
    Rows->SetCount(int(offers.size()));
    for (std::size_t i = 0; i < offers.size(); ++i)
        Rows->RowAs<Component_NGUI_CRMShopMenuScrollItem>(int(i))->SetInfo(offers[i], *this);
}

void Component_NGUI_CRMOfferMenu::Open(const std::string& offerId) {
    const HCCRMOffer* offer = Offers().GetOfferWithID(offerId);
    if (!offer) return; // the row says that it is over
    // The pointer leads into the service's own data. The copy stays good whatever hiding the menu
    // and showing the popup do to that.
    const HCCRMOffer chosen = *offer;
    Hide();
    ShowOffer(chosen);
}

// Offers differ by what they hold; each kind has a button, an icon and a colour.
enum class OfferLook { Land, Gems, BabyDragons, Other };
// The order decides: a "baby_dragons" bundle that holds nothing but gems looks like Gems, and a
// land bundle is Land whatever is in it.
static OfferLook LookOf(const HCCRMOffer& offer) {
    if (CRMOfferConstants::IsPremiumLand(offer.BundleId)) return OfferLook::Land;
    if (offer.IsOnlyGems()) return OfferLook::Gems;
    return offer.BundleId.starts_with("baby_dragons") ? OfferLook::BabyDragons : OfferLook::Other;
}
static const char* IconOf(const HCCRMOffer& offer) {
    switch (LookOf(offer)) {
    case OfferLook::Land:
        return "New_Premium_Land_icon";
    case OfferLook::Gems:
        return "camp_entry_offer_icon";
    case OfferLook::BabyDragons:
        return "babypack_offer_icon";
    default:
        return "NewCrmOffer_icon";
    }
}

// Rows are filled again and again, so this must undo all that SayThatItIsOver did: the faded look,
// the hidden parts and the flag.
void Component_NGUI_CRMShopMenuScrollItem::SetInfo(const HCCRMOffer& offer,
                                                   Component_NGUI_CRMOfferMenu& menu) {
    m_offerId = offer.Id;
    m_menu = &menu;
    m_isOver = false;
    Owner()->Get<engine::CanvasGroup>()->SetAlpha(1);
    UIUtils::SafeSetActive(m_remainingTime, !offer.IsOneTime);
    UIUtils::SafeSetSprite(m_icon, engine::SpriteLibrary::Get(IconOf(offer)));
    UIUtils::SafeSetText(m_productName, offer.GetLocalizedName());
    UIUtils::SafeSetText(m_cost, PriceOf(offer));
    UIUtils::SafeSetActive(gemIcon, offer.IsGemPurchase());
    ShowSaving(m_discountPlace, m_discount, offer.Savings);
    if (m_remainingTime) m_remainingTime->Show([offer] { return offer.RemainingTime(); }, true);
}

void Component_NGUI_CRMShopMenuScrollItem::Tick() {
    // An empty id means that the row was never filled.
    if (m_isOver || m_offerId.empty() || Offers().GetOfferWithID(m_offerId)) return;
    // Set before the routine starts, or each further tick would start another one.
    m_isOver = true;
    StartRoutine(SayThatItIsOver());
}
engine::Routine Component_NGUI_CRMShopMenuScrollItem::SayThatItIsOver() {
    Owner()->Get<engine::CanvasGroup>()->SetAlpha(0.5f);
    UIUtils::SafeSetActive(gemIcon, false);
    UIUtils::SafeSetActive(m_discountPlace, false);
    UIUtils::SafeSetActive(m_remainingTime, false);
    UIUtils::SafeSetText(m_cost, Localization::Translate("Offers/Over"));
    co_await engine::RealSeconds{1.5f};
    // Refills the whole list after the player had time to read the message. The menu may be gone
    // by then.
    if (m_menu) m_menu->ShowRows();
}

void Component_NGUI_CRMShopMenuScrollItem::Event_Pressed() {
    // Passes the id and not an offer, so that Open can check that it still runs.
    if (m_menu) m_menu->Open(m_offerId);
}

// --- The ways to them ---

static double SecondsLeftOf(OfferLook look) {
    double soonest = 0;
    for (const HCCRMOffer& offer : Offers().GetOffers())
        if (LookOf(offer) == look && !offer.IsOneTime && (soonest == 0 || offer.RemainingTime() < soonest))
            soonest = offer.RemainingTime();
    return soonest;
}

// The look sets the picture, the time and the rank. The rank is the enum's number, Land 0 to Other
// 3, so reordering the enum changes the ranks of the buttons.
static HudButtonInfo OfferButton(OfferLook look, const char* button) {
    const auto secondsLeft = [look] { return SecondsLeftOf(look); };
    return {.look = button,
            .group = HudGroup::Now,
            .order = 3,
            .rank = int(look),
            .places = {HudButtonInfo::InHomeCampLevel, HudButtonInfo::InWorldMap},
            .applies = [secondsLeft] { return secondsLeft() > 0; },
            .caption = [secondsLeft]() -> HudCaption {
                return {Timer::GetDisplayString(engine::TimeSpan::FromSeconds(secondsLeft()), 2)};
            },
            .secondsLeft = secondsLeft,
            .clicked =
                [] {
                    VGAnalyticsHelper::SendUIEvent_Revised("CRM");
                    // Opens the menu for all offers, not just those of this button's look.
                    Component_NGUI_CRMOfferMenu::TriggerMenu();
                }};
}
static const HudButton s_offerButtons[]{
    HudButton(OfferButton(OfferLook::Land, "hud/OfferLand")),
    HudButton(OfferButton(OfferLook::Gems, "hud/OfferGems")),
    HudButton(OfferButton(OfferLook::BabyDragons, "hud/OfferBabyDragons")),
    HudButton(OfferButton(OfferLook::Other, "hud/OfferOther"))};

// Shares the News turn with the hype popup, which has order 20. isComing gets the function itself,
// so the state is asked when needed and not fixed at start-up.
static const ArrivalPopup s_newOffer({.turn = ArrivalTurn::News,
                                      .order = 10,
                                      .places = {HudButtonInfo::InHomeCampLevel, HudButtonInfo::InWorldMap},
                                      .isForSale = true,
                                      .tryShow = [] { return Offers().ShowOffer(); },
                                      .isComing = CRMRequestController::IsAsking});

} // namespace game
