/*
 * Sells the item of the active wish for premium currency on a plinth in the level. A routine looks
 * twice a second for what is on offer and shows it or closes the plinth; a tap asks the player,
 * and a yes pays, hands over the item and looks for the next offer. All of it turns on m_item:
 * while it is null nothing is for sale and a tap does nothing.
 */
#include "features/events/well/Component_BoonPlinth.h"

#include "analytics/Track.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HCConsts.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/PermaCostIncManager.h"
#include "data/currencies/PurchaseHistoryManager.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Label.h"
#include "features/events/VGEventManager.h"
#include "features/events/well/VGEventWishingWell.h"
#include "features/shop/ShopEvents.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "presentation/VGCinematicController.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_BoonPlinth)
REGISTER_COMPONENT(BoonPlinthPanel)

static const bool s_boonPlinthTapped =
    CustomCalls::OnObject("CustomCall_OnBoonPlinthTapped", [](DrawnObject* object) {
        if (auto* plinth = object->Get<Component_BoonPlinth>()) plinth->TryShowConfirmPurchasePopup();
    });

DrawnObject& Component_BoonPlinth::Object() const {
    return *Get<DrawnObject>();
}
void Component_BoonPlinth::BeginOnFirstFrame() {
    // An object that is just an icon never starts the watch, so it makes no offers by itself.
    if (!Object().IsIcon) StartRoutine(Watch());
}

// Null whenever there is nothing to sell: no playable event level, a locked item shop, no wish or
// one without an item, no shop entry for it, or a limit that is used up.
static const ShopMenu_ItemDefinition* FindBoon() {
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() ||
        !VGEventManager::IsEventItemShopUnlocked())
        return nullptr;
    const VGEventWishingWell::GoalPtr wish = VGEventWishingWell::ActiveGoal();
    if (!wish || wish->ShoppableItem.empty()) return nullptr;
    const ShopMenu_ItemDefinition* found = nullptr;
    // The search runs to the end, so if several entries share the prefab name the last one wins.
    for (const ShopMenu_ItemDefinition* item : ShopMenu_ItemDefinition::All())
        if (item->ObjectDef && item->ObjectDef->PrefabName == wish->ShoppableItem) found = item;
    // A limit of 0 means no limit. With a limit of 3 the item is still offered after two purchases
    // and gone after the third.
    const bool isSoldOut =
        found && found->Limit > 0 && ShopSaveManager::TimesPurchased(wish->ShoppableItem) >= found->Limit;
    return isSoldOut ? nullptr : found;
}

engine::Routine Component_BoonPlinth::Watch() {
    while (true) {
        const bool isSeen =
            !ModalDialogCounter::AreAnyPopupsShowing() && !VGCinematicController::IsInCinematic();
        // Only the first appearance waits for popups and cinematics to end. Once something is on
        // offer, changes go through even behind a popup.
        Offer(m_item || isSeen ? FindBoon() : nullptr); // the player sees the first one come
        co_await engine::Seconds{0.5f};
    }
}

void Component_BoonPlinth::Offer(const ShopMenu_ItemDefinition* item) {
    UIUtils::SafeSetActive(Open.Get(), item != nullptr);
    UIUtils::SafeSetActive(Closed.Get(), !item);
    // The new item is stored before the early return below, so an empty spell is remembered too,
    // and an item that comes back after it counts as new.
    const bool isNew = std::exchange(m_item, item) != item;
    if (!item) return Object().DetachProgressBar();
    constexpr float k_overThePlinth = -0.2f; // its rays and its cover reach higher
    const Component_ProgressMeter* meter =
        Object().AttachProgressBar("NGUI_InWorld_BoonPlinth", false, k_overThePlinth);
    engine::Object* bubble = meter ? meter->ProgressBar() : nullptr;
    const auto* panel = bubble ? bubble->Get<BoonPlinthPanel>() : nullptr;
    if (!panel || !panel->Item) return;
    panel->Item->CreateLayeredObject(item->ObjectDef->PrefabName, true);
    // Reached at every look, not just for a new item, so the cost shown follows a price that
    // changes.
    UIUtils::SafeSetText(panel->TextGemCost, std::to_string(item->GetCurrentCost()));
    if (!isNew) return;
    engine::Object* thing = panel->Item->Owner();
    // From nothing to full size, after 0.3 seconds and over 0.8, slightly past it and back.
    // Without the test above this would start again every half second.
    thing->SetLocalScale({0, 0, 1});
    engine::Tween::ScaleTo(thing, engine::Vec2{1, 1}, 0.8f).After(0.3f).With(engine::Ease::OutBack);
}

void Component_BoonPlinth::TryShowConfirmPurchasePopup() {
    if (!m_item) return;
    // The answer may come after the plinth is gone, so the action holds a Ref and tests it. It
    // also holds the item itself, since the watch can change m_item in the meantime.
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           "Dialogs/DenEvent_Zazo_UI_Shop_Title", "Dialogs/DenEvent_Zazo_Buy_Item_CTA",
                           CurrencyID::Premium, m_item->GetCurrentCost(), true, m_item->ObjectDef, true,
                           Action([plinth = engine::Ref<Component_BoonPlinth>(this), asked = m_item] {
                               if (plinth) plinth->CompletePurchase(*asked);
                           })),
                       PopupAdditionMode::REPLACE);
}

// What was asked for, also when another wish has begun behind the question.
void Component_BoonPlinth::CompletePurchase(const ShopMenu_ItemDefinition& item) {
    const Level* level = Game::CurrentLevel();
    if (!level) return;
    const MatchObjectDefinition& kind = *item.ObjectDef;
    // The cost is read once, before the purchase is counted and can raise it; the tracking below
    // reports this same amount.
    const Price price{CurrencyID::Premium, item.GetCurrentCost(), EnumEconSpendType::BUY_ITEM_BOON, &kind};
    const Goods boon{.objects = {kind.PrefabName},
                     .source = ItemSource::Custom("boon_item"),
                     .levelID = level->ID,
                     .from = Object().DrawnCenter().XY()};
    // Payment goes first inside the action: if it fails, neither the limit, the cost increment nor
    // the history moves.
    const bool isBought = boon.Give([&] {
        if (!price.TryPay()) return false;
        // Counted under the prefab name, which equals the wish's ShoppableItem by which FindBoon
        // reads the count back.
        if (item.Limit > 0) ShopSaveManager::CountLimitedPurchase(kind.PrefabName);
        if (item.PermaCostIncrement > 0)
            PermaCostIncManager::ItemPurchasedWithIncrementTag(item.PermaIncrementTag,
                                                               item.PermaCostIncrement);
        PurchaseHistoryManager::IncPurchaseCount(kind.PrefabName);
        return true;
    });
    // Sent for both outcomes, so it must stay above the return for a failed purchase.
    ShopEvents::SendStoreFunnelEvent(HCConsts::STORE_TYPE__BOON, isBought ? "success" : "fail", &kind);
    if (!isBought) return Currencies::ShowNotEnoughPremiumCurrency();
    Track::PurchasedStoreOrBuildItem(kind.PrefabName, price.amount);
    AudioManager::Play(SoundClipId::SFX_Zazo_TapGiveButton);
    engine::Template::CreateAt("ParticleRoot_ShopBuyImpact", Object().DrawnCenter());
    m_item = nullptr; // the next one is new, even when it is the same
    // At once instead of at the next look. If this purchase used up the limit, FindBoon gives null
    // and the plinth closes.
    Offer(FindBoon());
}

} // namespace game
