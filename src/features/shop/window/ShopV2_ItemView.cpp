/*
 * Draws one item of the shop as a card and handles unlocking and buying it. Render brings the item
 * up to date and then sets the picture, the line at the bottom and the marks, all from its state:
 * locked, waiting for a tap, or unlocked and perhaps sold out. Taps bring the item up to date as
 * well, act on its state and draw the card again. Since a card can change its state, each part is
 * switched off as explicitly as it is switched on.
 */
#include "features/shop/window/ShopV2_ItemView.h"

#include "board/objects/discovery/ShowsKind.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HCConsts.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Theme.h"
#include "features/shop/items/ShopPurchase.h"
#include "features/shop/items/ThingInfo.h"
#include "features/shop/window/ShopV2_ItemInfoView.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

using namespace engine;
using ItemState = BaseShopItemData::ItemState;

REGISTER_COMPONENT(ShopV2_ItemView)

static std::string ShopText(const char* term) {
    return Localization::Translate(term);
}
static bool IsFromBoutique(const BaseShopItemData& item) {
    return item.StoreType() == HCConsts::STORE_TYPE__BOUTIQUE;
}

// Null when the view has no data or data of another type. The pointer shares ownership, so callers
// can hold the item while they work with it.
std::shared_ptr<BaseShopItemData> ShopV2_ItemView::Item() const {
    return std::dynamic_pointer_cast<BaseShopItemData>(Data());
}

// --- What it shows ---

void ShopV2_ItemView::Render() {
    const auto item = Item();
    if (!item || !item->Kind) return;
    // Has to come before the drawing, which reads the state this may change.
    item->RefreshDynamicProperties();
    Owner()->SetName(item->SaveId);
    // A gift stays a mystery until it is unlocked, even while it waits for the tap, so neither its
    // name nor its description may show.
    const bool isHiddenGift = item->IsGift() && item->State != ItemState::Unlocked;
    const std::string shortName = item->Kind->NameShort();
    UIUtils::SafeSetText(Name, isHiddenGift        ? ShopText("Shop/Mystery")
                               : shortName.empty() ? item->Kind->Name()
                                                   : shortName);
    UIUtils::SafeSetText(Words,
                         isHiddenGift ? ShopText("Shop/Mystery_Body") : item->Kind->DescriptionShort_Base());
    ShowObject(*item);
    ShowLine(*item);
    ShowMarks(*item);
}

// The kind's own shelf colour appears only once the item is unlocked.
static Color ShelfColor(const BaseShopItemData& item) {
    return item.State == ItemState::Locked        ? Theme::Current().GetColor("ShelfLocked")
           : item.State == ItemState::TapToUnlock ? Theme::Current().GetColor("ShelfLegendary")
                                                  : ShelfColorOf(*item.Kind);
}

void ShopV2_ItemView::ShowObject(const BaseShopItemData& item) {
    const bool isOpen = item.State == ItemState::Unlocked;
    // The player sees what he works for.
    const bool isWish = item.State == ItemState::Locked && !item.IsGift();
    UIUtils::SafeSetColor(Recess, ShelfColor(item));
    UIUtils::SafeSetActive(WorldIconView, isOpen || isWish);
    UIUtils::SafeSetActive(Lock, !isOpen && !isWish);
    UIUtils::SafeSetActive(SmallLock.Get(), isWish);
    // Null for a wish too: its dark shape is shown, but its kind isn't.
    ShowsKind::ShowIn(*Owner(), isOpen ? item.Kind : nullptr);
    if ((isOpen || isWish) && WorldIconView) {
        // A wish is drawn without particles and tweens and in one dark colour. When a card changes
        // between the two looks, the old drawing is unloaded so that the new one is built with its
        // own settings.
        if (std::exchange(m_isDark, isWish) != isWish) WorldIconView->Unload();
        WorldIconView->CreateLayeredObject(item.Kind->PrefabName, {.removeParticleSystems = isWish,
                                                                   .killTweens = item.Kind->IsEgg || isWish,
                                                                   .scale = item.IconScale});
        // Leaves before the alpha below, which is meant for unlocked items.
        if (isWish) return WorldIconView->SetColor(Color::Rgb(0x3b2f57));
        WorldIconView->SetAlpha(item.IsSoldOut() ? 0.4f : 1);
    } else if (Lock) {
        Lock->SetSprite(SpriteLibrary::Get(item.IsGift() ? "icon_question" : "icon_lock"));
        // Tilted only while it waits for the tap; the 0 sets it straight again in other states.
        Lock->Owner()->SetLocalRotation(Vec3{0, 0, item.State == ItemState::TapToUnlock ? 8.f : 0.f});
    }
}

void ShopV2_ItemView::ShowLine(const BaseShopItemData& item) {
    // The lock is tested before the stock, so SoldOut appears only on unlocked items. Locked gifts
    // have their own line with the ticks.
    UIUtils::SafeSetState(Line, item.State == ItemState::Locked        ? (item.IsGift() ? "Ticks" : "Locked")
                                : item.State == ItemState::TapToUnlock ? "Unlock"
                                : item.IsSoldOut()                     ? "SoldOut"
                                                                       : "Price");
    if (Cost) Cost->Show(item.CostCurrency, item.Cost);
    // Over the button that unlocks for nothing a price would seem to be its own. The clock of an offer has
    // that place.
    const bool opensLater = item.State == ItemState::Locked && !item.IsGift() && !item.Offer;
    UIUtils::SafeSetActive(LaterCost, opensLater);
    if (LaterCost && opensLater) LaterCost->Show(item.CostCurrency, item.Cost);
    UIUtils::SafeSetText(LockedStarCount, item.LockText());
    UIUtils::SafeSetSprite(LockedIcon, SpriteLibrary::Get(item.LockIcon()));
    UIUtils::SafeSetText(UnlockText, ShopText("Script/TapToUnlock"));
    UIUtils::SafeSetText(SoldOutText, ShopText("Shop/SoldOut"));
    // With two of three sold, the first two checks are on and the third is off.
    for (std::size_t i = 0; i < MysteryItemSoldChecks.size(); ++i)
        UIUtils::SafeSetActive(MysteryItemSoldChecks[i].Get(), int(i) < item.SoldOfThree);
}

void ShopV2_ItemView::ShowMarks(const BaseShopItemData& item) {
    const bool canBeBought = item.State == ItemState::Unlocked && !item.IsSoldOut();
    // Things from the boutique never count as new, seen or not.
    const bool isNew = canBeBought && !item.HasSeen && !IsFromBoutique(item);
    UIUtils::SafeSetActive(NewFlag.Get(), isNew && !item.Offer);
    if (NewFlag) UIUtils::SafeSetText(NewFlag->GetInChildren<Label>(true), ShopText("Shop/New"));
    const bool isRare = IsFromBoutique(item) || item.IsGift();
    // Wider than the flag above: a new item on offer has no flag but still has rays, and so do
    // boutique items and gifts for as long as they can be bought.
    UIUtils::SafeSetActive(PremiumRaysVfx.Get(),
                           isNew || item.State == ItemState::TapToUnlock || (canBeBought && isRare));
    // A Remaining of 0 on an item that isn't sold out shows no badge.
    UIUtils::SafeSetActive(ItemRemainingBadge.Get(), canBeBought && item.Remaining > 0);
    UIUtils::SafeSetText(ItemCount,
                         FormatText(ShopText("Script/Smart_Timed_Shop_Quantity_Left"), item.Remaining));
    UIUtils::SafeSetActive(InfoButton.Get(), canBeBought && !item.IsConstruction() && !IsFromBoutique(item));

    // An offer without a discount counts as 0 and hides the badge, but its time is still shown
    // below.
    const int discount = item.Offer ? item.Offer->DiscountPercent : 0;
    UIUtils::SafeSetActive(OfferBadge.Get(), discount > 0);
    if (OfferBadge)
        UIUtils::SafeSetText(OfferBadge->GetInChildren<Label>(true),
                             FormatText(ShopText("Dialogs/Seasonal_Offers_Discount_Badge_Label"), discount));
    ShowOfferTime(OfferTime, item.Offer ? &*item.Offer : nullptr);
    const std::string& season = k_seasonalOffers->AssetData.cardHeaderImagePrefab;
    UIUtils::SafeSetActive(SeasonIcon, item.Offer && !season.empty());
    if (SeasonIcon && item.Offer && !season.empty()) SeasonIcon->CreateLayeredObject(season);
}

void ShopV2_ItemView::Jiggle() {
    // A shake that still runs is left to finish; no second one is added to it.
    if (WorldIconView && Tween::CountNamed(WorldIconView->Owner(), "Jiggle") == 0)
        Tween::ShakePosition(WorldIconView->Owner(), {7, 10.8f}, 0.6f).Named("Jiggle");
}

// --- What the player does with it ---

void ShopV2_ItemView::Unlock(BaseShopItemData& item) {
    item.Unlock();
    AudioManager::Play(SoundClipId::SFX_Unlock);
    AudioManager::Play(item.IsConstruction() ? SoundClipId::SFX_LevelComplete_2
                                             : SoundClipId::SFX_LevelComplete_1);
    // Draws the unlocked state first, so that the burst and the growing below play on the real
    // picture and not on the lock.
    Render();
    if (!WorldIconView) return;
    constexpr float k_boardUnit = 128; // of the interface
    // Placed beside the icon under the same parent and not inside it, or the icon's scaling below
    // would scale the burst too.
    if (Object* burst = Template::CreateAt("ParticleRoot_ChestUnlock", WorldIconView->Owner()->Position(),
                                           WorldIconView->Owner()->Parent()))
        burst->SetLocalScale(k_boardUnit);
    // The tween starts from the present scale, so this has to be set first: the icon springs from
    // 0.6 to full size.
    WorldIconView->Owner()->SetLocalScale(0.6f);
    Tween::ScaleTo(WorldIconView->Owner(), Vec2{1, 1}, 0.3f).With(Ease::OutBack);
}

void ShopV2_ItemView::BT_Tap() {
    const auto item = Item();
    if (!item || m_guard.IsOn()) return;
    // Begun for each tap that gets this far, even on a locked or sold-out item.
    m_guard.Begin();
    // The state may have changed since the card was last drawn, and the tap must go by the present
    // one.
    item->RefreshDynamicProperties();
    // Unlocking uses up the tap; buying takes another.
    if (item->State == ItemState::TapToUnlock) return Unlock(*item);
    if (item->State == ItemState::Locked || item->IsSoldOut()) return;
    // The purchase may destroy this card, so it is drawn again only if the reference still holds.
    // The local item pointer keeps the item alive meanwhile.
    const Ref<ShopV2_ItemView> self = this;
    TryPurchase(item);
    if (self) Render();
}

void ShopV2_ItemView::BT_ItemInfoPressed() {
    // The item goes along, which gives the info view its price and buy button. If the popup has no
    // such view, nothing happens.
    if (const auto item = Item()) ShopV2_ItemInfoView::ShowIn(*this, *item->Kind, item);
}

} // namespace game
