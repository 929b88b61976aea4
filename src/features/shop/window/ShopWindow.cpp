/*
 * Runs a shop window whose tabs, goods and layout come from the virtual methods of a derived shop.
 * Fill makes the tabs and hands over to Open, which sizes the shelf with Arrange and then fills it
 * with ShowShelf; the same pair runs again when the goods or the panel's size change. Tick drives
 * the rest: a refresh about once a second, the stored scroll position, and the flights of bought
 * things to the basket. What has to outlast the window lives in the mutable fields of its
 * definition, reached through m_shop, so Fill must set that pointer before the other steps.
 */
#include "features/shop/window/ShopWindow.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/PurchaseHistoryManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/RectTransform.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/items/ShopV2_ItemData.h"
#include "features/shop/window/ShopShelfLayout.h"
#include "game/Game.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupFactory.h"
#include "ui/widgets/VGDoober.h"

#include <set>

namespace game {

using namespace engine;

REGISTER_COMPONENT(ShopWindow)

ShopWindowDefinition::ShopWindowDefinition(std::string prefabName, int tab, bool fromCannotAfford)
    : ModalDialogDefinition(std::move(prefabName)), OpenTab(tab), ShowCannotAffordRedirect(fromCannotAfford) {
    EnableGameRendering = false;
}

void ShopWindow::SetUpOnCreate() {
    UGUI_ModalDialog::SetUpOnCreate();
    List->Initialize(this);
    SystemEventManager::Instance().Subscribe(SystemEventType::GemsPurchased,
                                             {this, &ShopWindow::OnGemsPurchased});
}
void ShopWindow::OnDestroyed() {
    HudFrame::Fade(false);
    SystemEventManager::Instance().Unsubscribe(SystemEventType::GemsPurchased,
                                               {this, &ShopWindow::OnGemsPurchased});
}

void ShopWindow::Fill(const ShopWindowDefinition& definition) {
    m_shop = &definition;
    HudFrame::Fade(true); // it would peek out beside the tabs
    Begin();
    ShowTabs();
    const std::vector<SaveData_BoughtItem> things = ThingsInBasket();
    // The first time, all things lie in the basket at once. Later the stored count is kept, so
    // with 2 stored and 3 bought it shows 2, and FillBasket lets the third fly in. The outer min
    // covers a basket that has shrunk meanwhile.
    m_shop->InBasket = std::min(m_shop->InBasket.value_or(things.size()), things.size());
    Basket->Show(things, *m_shop->InBasket);
    Open(FirstTab(definition.OpenTab));
}

// --- Tabs ---

void ShopWindow::ShowTabs() {
    for (const ShopTab& tab : TabsHere()) {
        auto* view = Template::Create("ShopV2_Tab", Tabs)->Get<ShopV2TabView>();
        // The id is copied into the callback, because the tabs come from a temporary list that is
        // gone after the loop.
        view->Init(tab, [this, id = tab.id] { Tapped(id); });
        view->ShowBadge(BadgeOf(tab.id));
        m_tabs.push_back(view);
    }
}

void ShopWindow::ExplainClosedStore() {
    // Two cases are told apart: purchases are allowed but the store isn't ready, or they aren't
    // allowed at all.
    if (Game::CanMakePurchase()) return Billing::HandleFailBillingNotReady(PopupAdditionMode::STACK);
    PopupFactory::ShowMessage("Script/Dialog_PurchaseFail_NoPurchaseMode_Title",
                              "Script/Dialog_PurchaseFail_NoPurchaseMode_Body");
}

void ShopWindow::Tapped(int tab) {
    if (TryOpen(tab)) return Open(tab);
    // After a refusal each tab is marked again from m_open, so the tapped one doesn't stay chosen.
    for (const auto& view : m_tabs) view->ShowChosen(view->Tab().id == m_open);
}

void ShopWindow::TurnTo(int tab, bool fromCannotAfford) {
    // Set before Tapped, because Open ends up in ShowHint, which reads it. For the tab that is
    // already open, or k_noTab, only the hint is shown anew.
    m_shop->ShowCannotAffordRedirect = fromCannotAfford;
    if (tab != m_open && tab != ShopWindowDefinition::k_noTab) return Tapped(tab);
    ShowHint();
}

void ShopWindow::Open(int tab) {
    // True when the definition already names this tab and Tick has stored a scroll position for
    // it, as after another popup covered the window. Then the position is kept, and neither
    // OnOpened nor the sounds follow. For another tab the old position means nothing and is
    // dropped.
    const bool comesBack = std::exchange(m_shop->OpenTab, tab) == tab && m_shop->Place;
    if (!comesBack) m_shop->Place.reset();
    // m_open changes before the shelf is built, since Arrange, ShowShelf and ShowHint all read it.
    // A new window starts at k_noTab and so has no tab to leave.
    if (const int before = std::exchange(m_open, tab);
        before != tab && before != ShopWindowDefinition::k_noTab)
        OnLeft(before);
    Arrange();
    ShowShelf(m_shop->Place);
    ShowHint();
    if (tab == ShopWindowDefinition::k_noTab) return;
    // Comes before the loop, so that the badges are read after the tab counts as seen.
    MarkSeen(tab);
    for (const auto& view : m_tabs) {
        view->ShowChosen(view->Tab().id == tab);
        view->ShowBadge(BadgeOf(view->Tab().id));
        if (view->Tab().id == tab && !comesBack) OnOpened(view->Tab());
    }
    if (comesBack) return;
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    if (SellsGems(tab)) AudioManager::Play(SoundClipId::SFX_OpenSpecialMenu);
}

// --- The shelf ---

std::string ShopWindow::GetScrollViewElement(const VGScrollViewElementData& data) {
    // ShowPinned adds "_Pinned" to this name, so a kind of card that can be pinned needs a second
    // template.
    return dynamic_cast<const ShopV2_PremiumCurrencyItemData*>(&data) ? "ShopV2_Gems" : "ShopV2_Item";
}

void ShopWindow::Arrange() {
    ShopShelfLayout layout = LayoutOf(m_open, RectTransform::Of(Panel)->Size());
    layout.FitTo(ShelfOf(m_open).size());
    // Tick compares this with the panel's present size; if the two didn't match after arranging,
    // the shelf would be rebuilt on each tick.
    m_arrangedFor = layout.panel;
    layout.Apply(*List);
    layout.Put(*Pinned, layout.pinned);
    layout.Put(*Zazo, layout.zazo);
    UIUtils::SafeSetActive(Zazo.Get(), IsZazoAt(m_open));
    for (const auto& view : m_tabs)
        view->Owner()->GetOrAdd<LayoutElement>()->width =
            layout.TabWidth(RectTransform::Of(Tabs)->Width(), m_tabs.size());
}

ShopShelf ShopWindow::ShelfOf(int tab) const {
    ShopShelf shelf = ItemsOn(tab);
    if (const Item pinned = PinnedOn(tab))
        std::erase_if(shelf, [&](const Item& item) { return item->Equals(*pinned); });
    return shelf;
}

// What was sold out would go to the end, and the next tap would buy what took its place.
static void KeepPlaces(ShopShelf& shelf, std::vector<std::string>& order) {
    const auto placeOf = [&](const auto& item) {
        return std::ranges::find(order, item->SaveId) - order.begin();
    };
    // The old order holds only if the count is equal and each id is found in it; placeOf gives
    // order.size() for an unknown one. With a, b, c remembered, a shelf of c, a, b is sorted back
    // to a, b, c. A shelf of b, c, d has the right count, but d gets place 3, so b, c, d becomes
    // the new order.
    const bool isSame = order.size() == shelf.size() && std::ranges::all_of(shelf, [&](const auto& item) {
                            return placeOf(item) < std::ssize(order);
                        });
    if (isSame) {
        std::ranges::sort(shelf, {}, placeOf);
        return;
    }
    order.clear();
    for (const auto& item : shelf) order.push_back(item->SaveId);
}

void ShopWindow::ShowShelf(const std::optional<VGScrollPosition>& place) {
    std::string name;
    for (const auto& view : m_tabs)
        if (view->Tab().id == m_open) name = view->Tab().statsName;
    const Item wanted = PinnedOn(m_open);
    Item pinned; // it counts as one of the shelf
    ShopShelf shelf = ItemsOn(m_open);
    // For a tab not seen before, the map creates an empty order here, which KeepPlaces then fills
    // from the shelf.
    KeepPlaces(shelf, m_shop->Order[m_open]);
    List->Clear();
    for (std::size_t i = 0; i < shelf.size(); ++i) {
        const Item& item = shelf[i];
        const ShopShelfLayout::Spot spot = ShopShelfLayout::SpotOf(i);
        item->Row = spot.row;
        item->Column = spot.column;
        item->Location = FormatText("{0}:[{1},{2}]", name, spot.row, spot.column);
        // The object from the shelf is pinned, not the one from PinnedOn, because it has just been
        // given its row, column and location. If the wanted item isn't on the shelf, pinned stays
        // null and ShowPinned hides the place.
        if (wanted && item->Equals(*wanted))
            pinned = item;
        else
            List->AddElement(item);
    }
    List->JumpToStart();
    if (place) List->LoadScrollPosition(place, true);
    ShowPinned(pinned);
    ShowTimes();
}
void ShopWindow::ShowTabAnew() {
    Arrange();
    ShowShelf(std::nullopt);
}

void ShopWindow::ShowPinned(const Item& item) {
    for (const auto& old : Pinned->Children()) engine::Destroy(old.Get());
    UIUtils::SafeSetActive(Pinned.Get(), item != nullptr);
    if (item)
        Template::Create(GetScrollViewElement(*item) + "_Pinned", Pinned)
            ->Get<VGScrollViewElement>()
            ->SetData(item);
}

// Some goods come and go while the player looks: those that were bought once, and those whose time is over.
static std::set<std::string> IdsOn(const auto& shelf) {
    std::set<std::string> ids;
    // The cast relies on the list holding shop items, which is what ShowShelf puts in. As a set,
    // the result ignores order.
    for (const auto& item : shelf) ids.insert(static_cast<const BaseShopItemData&>(*item).SaveId);
    return ids;
}
// The pinned card is added to those of the list because ItemsOn includes it; without that, a tab
// with a pinned card would look changed at each refresh. Only ids are compared: a new price or
// state is left to Render.
bool ShopWindow::HasOldGoods() const {
    std::set<std::string> shown = IdsOn(List->Data());
    if (const auto* pinned = Pinned->GetInChildren<VGScrollViewElement>())
        shown.insert(pinned->DataAs<BaseShopItemData>()->SaveId);
    return shown != IdsOn(ItemsOn(m_open));
}

void ShopWindow::Refresh() {
    m_nextRefresh = Time::Now() + 1;
    if (HasOldGoods()) {
        Arrange();
        // The position is read before ShowShelf clears the list, so the player stays at the same
        // place.
        return ShowShelf(List->SaveScrollPosition());
    }
    for (VGScrollViewElement* view : List->GetVisibleElements()) view->Render();
    if (auto* pinned = Pinned->GetInChildren<VGScrollViewElement>()) pinned->Render();
    for (const auto& tab : m_tabs) tab->ShowBadge(BadgeOf(tab->Tab().id));
    ShowTimes();
}

void ShopWindow::ShowTimes() {
    if (IsZazoAt(m_open)) UIUtils::SafeSetText(ZazoTime, WhatZazoSays());
    ShowMore();
}

void ShopWindow::Tick() {
    if (!IsShowing()) return;
    if (RectTransform::Of(Panel)->Size() != m_arrangedFor) {
        Arrange();
        // Place still holds what the last tick stored, from before the panel changed its size.
        ShowShelf(m_shop->Place);
    }
    if (Time::Now() >= m_nextRefresh) Refresh();
    // Stored on each tick, because the window can go when another popup covers it; Open looks for
    // this value to recognize a return.
    m_shop->Place = List->SaveScrollPosition();
    FillBasket();
}

// --- The basket ---

void ShopWindow::FillBasket() {
    const std::vector<SaveData_BoughtItem> bought = ThingsInBasket();
    if (*m_shop->InBasket >= bought.size()) return;
    // Counted at the start of the flight, not at its end, so the next tick can send the next
    // thing. With 2 shown and 3 bought, count becomes 3 and bought[2] flies.
    const std::size_t count = ++*m_shop->InBasket;
    const std::string& kind = bought[count - 1].ItemId;
    Object* flying = Template::Create("ShopV2_Doober", Owner());
    for (const VGScrollViewElement* view : List->GetVisibleElements()) // from its card
        if (const auto* item = view->DataAs<BaseShopItemData>();
            item && item->Kind && item->Kind->PrefabName == kind) {
            flying->SetPosition(view->Owner()->Position());
            const char* why = item->WhyDearer();
            // The reason for a higher price is told only while the history counts a single
            // purchase of this kind.
            if (why && PurchaseHistoryManager::GetPurchaseCount(kind) == 1) Say(why);
        }
    auto* doober = flying->Get<VGDoober>();
    doober->Target = Basket->Owner();
    doober->Render(kind);
    // The window or the flying object may be gone on arrival, so both are held as Ref and checked.
    // The count is captured by value, because InBasket may have grown by then through later
    // flights.
    const auto arrive = [self = Ref<ShopWindow>(this), flying = Ref<Object>(flying), count] {
        if (flying) engine::Destroy(flying);
        if (!self) return;
        self->Basket->Show(self->ThingsInBasket(), count);
        self->Basket->Bounce();
        self->Refresh();
    };
    doober->Fly(0.5f, arrive).Forget();
}

void ShopWindow::BT_BasketTap() {
    UIUtils::SafeSetActive(BasketTip.Get(), !BasketTip->IsActive());
}

// --- Gems ---

void ShopWindow::ShowHint() {
    static bool s_knowsPrices = false; // since the start
    UIUtils::SafeSetActive(Hint.Get(), false);
    if (!SellsGems(m_open)) return;
    const std::string note = Billing::Store().Note();
    // This hint goes first, and the note isn't used up by it: s_knowsPrices is set only when the
    // note is really shown, not when it is empty either.
    if (m_shop->ShowCannotAffordRedirect)
        Say("Shop/MoreGems");
    else if (!note.empty() && !std::exchange(s_knowsPrices, true))
        Say(note);
}
void ShopWindow::Say(const std::string& term) {
    UIUtils::SafeSetActive(Hint.Get(), true);
    UIUtils::SafeSetText(Hint->GetInChildren<Label>(), Localization::Translate(term));
    Tween::StopNamed(Hint, "Said"); // the end of the one before
    Tween::Delay(Hint, 4, [self = Ref<ShopWindow>(this)] {
        if (self) self->BT_HintTap();
    }).Named("Said");
}
void ShopWindow::BT_HintTap() {
    // Say calls this too when its four seconds are over, so the flag is cleared even without a
    // tap, and the hint doesn't come again with the next tab that sells gems.
    m_shop->ShowCannotAffordRedirect = false;
    UIUtils::SafeSetActive(Hint.Get(), false);
}

void ShopWindow::OnGemsPurchased(const SystemEvent& event) {
    const auto* pack = event.DataAs<PremiumCurrencyPackDefinition>();
    if (!pack || !IsShowing()) return;
    // Refreshes at once instead of waiting for the next second, so cards and badges follow the
    // purchase.
    Refresh();
    constexpr float k_seconds = 1.5f;
    Celebration->SetActive(true);
    UIUtils::SafeSetSprite(CelebrationPicture, pack->IconPrefab);
    UIUtils::SafeSetText(CelebrationText, Localization::Translate("Script/Dialog_BoughtGems_Body",
                                                                  Localization::Number(pack->NumberOfGems)));
    AudioManager::Play(SoundClipId::SFX_PremiumPurchased);
    Template::Create("ParticleRoot_GemPurchase", Celebration);
    // Set small first, so that the tween has something to grow from: 0.6 to 1 in 0.3 seconds. The
    // whole celebration is hidden after 1.5.
    Celebration->SetLocalScale(0.6f);
    Tween::ScaleTo(Celebration, Vec2{1, 1}, 0.3f).With(Ease::OutBack);
    Tween::Delay(Celebration, k_seconds, [shown = Ref<Object>(Celebration.Get())] {
        if (shown) shown->SetActive(false);
    });
}

} // namespace game
