#include "features/shop/window/Component_UGUI_ModalShopV2.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/time/Timer.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/RectTransform.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/shop/ShopEvents.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/items/ShopV2_ItemData.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "features/shop/window/ShopShelfLayout.h"
#include "features/shop/window/ShopV2_ItemView.h"
#include "game/Game.h"
#include "game/HCConsts.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/VGDoober.h"

#include <set>

namespace game {

using namespace engine;
using View = Component_UGUI_ModalShopV2;

REGISTER_COMPONENT(Component_UGUI_ModalShopV2)

// For the next time that the shop opens.
static View::Tab s_lastShopTab = View::Tab::NUM_BEHAVIORS;
static std::size_t s_lastInBasket = 0;

ModalShopV2Definition::ModalShopV2Definition(Tab tab, bool fromCannotAfford, std::string breadcrumb)
    : ModalDialogDefinition("ModalShopV2"),
      AnalyticsBreadcrumb(std::move(breadcrumb)),
      OpenTab(tab),
      ShowCannotAffordRedirect(fromCannotAfford) {
    EnableGameRendering = false;
}

void View::SetUpOnCreate() {
    UGUI_ModalDialog::SetUpOnCreate();
    List->Initialize(this);
    SystemEventManager::Instance().Subscribe(SystemEventType::GemsPurchased, {this, &View::OnGemsPurchased});
}
void View::OnDestroyed() {
    SystemEventManager::Instance().Unsubscribe(SystemEventType::GemsPurchased,
                                               {this, &View::OnGemsPurchased});
}

void View::Fill(const ModalShopV2Definition& definition) {
    m_shop = &definition;
    ShopV2Manager::BeginFirstVisit();
    ShowTabs();
    m_inBasket = std::min(s_lastInBasket, ShopV2Manager::Basket(Game::CurrentLevelId()).size());
    Basket->Show(ShopV2Manager::Basket(Game::CurrentLevelId()), m_inBasket);
    Open(FirstTab());
}

// The basket is emptied onto the board when the player leaves the shop, not when a question covers it.
void View::OnClosed() {
    if (m_open == Tab::Gems)
        ShopEvents::SendStoreFunnelEvent(HCConsts::STORE_TYPE__IAP,
                                         HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_CLOSE);
    s_lastShopTab = TimedShopManager::HasPurchasedAll() ? m_open : Tab::NUM_BEHAVIORS;
    s_lastInBasket = 0;
    ShopV2Manager::FlushPurchasedItemBasket(Game::CurrentLevelId());
    VGAnalyticsHelper::SendMemoryStatsEvent("shop_opened", false);
}

// --- Tabs ---

void View::ShowTabs() {
    for (const ShopV2Manager::ShopV2TabData& tab : ShopV2Manager::TabsHere()) {
        auto* view = Template::Create("ShopV2_Tab", Tabs)->Get<ShopV2TabView>();
        view->Init(tab, [this, behavior = tab.Behavior] { Tapped(behavior); });
        m_tabs.push_back(view);
    }
}

View::Tab View::FirstTab() const {
    for (const Tab tab : {m_shop->OpenTab, s_lastShopTab})
        if (tab != Tab::NUM_BEHAVIORS && ShopV2Manager::CanOpen(tab)) return tab;
    if (ShopV2Manager::CanOpen(Tab::Zazo) && !TimedShopManager::HasPurchasedAll()) return Tab::Zazo;
    const Level* level = Game::CurrentLevel();
    const bool isRaceOrEvent = level && (level->Data->IsEventLevel() || level->Data->IsChallenge);
    if (isRaceOrEvent && ShopV2Manager::CanOpen(Tab::Treasure)) return Tab::Treasure;
    if (ShopV2Manager::CanOpen(Tab::Gems)) return Tab::Gems;
    for (const auto& view : m_tabs)
        if (ShopV2Manager::CanOpen(view->Tab().Behavior)) return view->Tab().Behavior;
    return Tab::NUM_BEHAVIORS;
}

void View::Tapped(Tab tab) {
    if (ShopV2Manager::CanOpen(tab)) return Open(tab);
    for (const auto& view : m_tabs) view->ShowChosen(view->Tab().Behavior == m_open);
    if (!Game::CanMakePurchase())
        PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                               "Script/Dialog_PurchaseFail_NoPurchaseMode_Title",
                               "Script/Dialog_PurchaseFail_NoPurchaseMode_Body"),
                           PopupAdditionMode::STACK);
    else
        Billing::HandleFailBillingNotReady(PopupAdditionMode::STACK);
}

void View::TurnTo(Tab tab, bool fromCannotAfford) {
    m_shop->ShowCannotAffordRedirect = fromCannotAfford;
    if (tab != m_open && tab != Tab::NUM_BEHAVIORS) return Tapped(tab);
    ShowHint();
}

static void TellOfTab(const ShopV2Manager::ShopV2TabData& tab, const std::string& breadcrumb) {
    VGAnalyticsHelper::SendUIEvent("ShopV2", tab.StatsName);
    const char* storeType = tab.Behavior == View::Tab::Egg        ? "egg_shop"
                            : tab.Behavior == View::Tab::Treasure ? HCConsts::STORE_TYPE__SHOP
                            : tab.Behavior == View::Tab::Gems     ? HCConsts::STORE_TYPE__IAP
                            : tab.Behavior == View::Tab::Build    ? HCConsts::STORE_TYPE__BUILD
                            : tab.Behavior == View::Tab::Zazo     ? HCConsts::STORE_TYPE__ZAZO
                                                                  : HCConsts::STORE_TYPE__BOUTIQUE;
    ShopEvents::SendStoreFunnelEvent(storeType, HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_OPEN);
    if (tab.Behavior == View::Tab::Zazo) ShopEvents::SendZazoShopEvent(ZazoShopType::Visible);
    if (tab.Behavior == View::Tab::Boutique)
        ShopEvents::SendBoutiqueEvent(breadcrumb.empty() ? "shop_tab" : breadcrumb);
}

void View::Open(Tab tab) {
    const bool comesBack = std::exchange(m_shop->OpenTab, tab) == tab && m_shop->Place;
    if (m_open == Tab::Gems && tab != Tab::Gems)
        ShopEvents::SendStoreFunnelEvent(HCConsts::STORE_TYPE__IAP,
                                         HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_CLOSE);
    m_open = tab;
    Arrange();
    ShowShelf(comesBack ? m_shop->Place : std::nullopt);
    ShowHint();
    if (tab == Tab::NUM_BEHAVIORS) return;
    ShopV2Manager::MarkTabSeen(tab);
    for (const auto& view : m_tabs) {
        view->ShowChosen(view->Tab().Behavior == tab);
        view->ShowBadge();
        if (view->Tab().Behavior == tab && !comesBack) TellOfTab(view->Tab(), m_shop->AnalyticsBreadcrumb);
    }
    if (comesBack) return;
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    if (tab == Tab::Gems) AudioManager::Play(SoundClipId::SFX_OpenSpecialMenu);
}

// --- The shelf ---

std::string View::GetScrollViewElement(const VGScrollViewElementData& data) {
    return dynamic_cast<const ShopV2_PremiumCurrencyItemData*>(&data) ? "ShopV2_Gems" : "ShopV2_Item";
}

void View::Arrange() {
    const ShopShelfLayout layout(RectTransform::Of(Panel)->Size(), m_open,
                                 ShopV2Manager::GetAnchoredItem(m_open) != nullptr);
    m_arrangedFor = layout.panel;
    layout.Apply(*List);
    layout.Put(*Pinned, layout.pinned);
    layout.Put(*Zazo, layout.zazo);
    UIUtils::SafeSetActive(Zazo.Get(), m_open == Tab::Zazo);
    for (const auto& view : m_tabs)
        view->Owner()->GetOrAdd<LayoutElement>()->width =
            layout.TabWidth(RectTransform::Of(Tabs)->Width(), m_tabs.size());
}

std::string View::StatsNameOf(Tab tab) const {
    for (const auto& view : m_tabs)
        if (view->Tab().Behavior == tab) return view->Tab().StatsName;
    return "";
}

void View::ShowShelf(const std::optional<VGScrollPosition>& place) {
    const ShopV2Manager::Item pinned = ShopV2Manager::GetAnchoredItem(m_open);
    List->Clear();
    for (const ShopV2Manager::Item& item : ShopV2Manager::GetVisibleItems(m_open))
        if (!pinned || !item->Equals(*pinned)) {
            const ShopShelfLayout::Spot spot = ShopShelfLayout::SpotOf(List->Data().size());
            item->Row = spot.row;
            item->Column = spot.column;
            item->Location = FormatText("{0}:[{1},{2}]", StatsNameOf(m_open), spot.row, spot.column);
            List->AddElement(item);
        }
    List->JumpToStart();
    if (place) List->LoadScrollPosition(place, true);
    ShowPinned(pinned);
    ShowTimes();
}

void View::ShowPinned(const ShopV2Manager::Item& item) {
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
    for (const auto& item : shelf) ids.insert(static_cast<const BaseShopItemData&>(*item).SaveId);
    return ids;
}
bool View::HasOldGoods() const {
    std::set<std::string> shown = IdsOn(List->Data());
    if (const auto* pinned = Pinned->GetInChildren<VGScrollViewElement>())
        shown.insert(pinned->DataAs<BaseShopItemData>()->SaveId);
    return shown != IdsOn(ShopV2Manager::GetVisibleItems(m_open));
}

void View::Refresh() {
    m_nextRefresh = Time::Now() + 1;
    if (HasOldGoods()) {
        Arrange();
        return ShowShelf(List->SaveScrollPosition());
    }
    for (VGScrollViewElement* view : List->GetVisibleElements()) view->Render();
    if (auto* pinned = Pinned->GetInChildren<VGScrollViewElement>()) pinned->Render();
    for (const auto& tab : m_tabs) tab->ShowBadge();
    ShowTimes();
}

static std::string WhatZazoSays() {
    const TimeSpan left = DailyQuestManager::GetTimeRemaining();
    return left <= TimeSpan() ? Localization::Translate("Dialogs/ShopV2_ZazoShop_TimerComplete_Label")
                              : Localization::Translate("Dialogs/ShopV2_ZazoShop_TimerInProgress_Label",
                                                        Timer::GetDisplayString(left, 2));
}
void View::ShowTimes() {
    UIUtils::SafeSetActive(BoutiqueTime, m_open == Tab::Boutique);
    if (BoutiqueTime && m_open == Tab::Boutique) BoutiqueTime->Show(&VGBoutiqueManager::SecondsLeft, true);
    UIUtils::SafeSetText(ZazoTime, WhatZazoSays());
}

// Now and then one of the eggs or chests wants to be noticed.
void View::JiggleOne() {
    const bool isFirst = m_nextJiggle == 0;
    m_nextJiggle = Time::Now() + Globals::Random(5, 67);
    if (isFirst || (m_open != Tab::Egg && m_open != Tab::Treasure)) return;
    std::vector<ShopV2_ItemView*> seen;
    for (VGScrollViewElement* view : List->GetVisibleElements())
        if (List->VisibilityOf(*view) >= ViewportVisibility::InViewport)
            if (auto* item = view->As<ShopV2_ItemView>()) seen.push_back(item);
    if (!seen.empty()) Globals::RandomElement(seen)->Jiggle();
}

void View::Tick() {
    if (!IsShowing()) return;
    if (RectTransform::Of(Panel)->Size() != m_arrangedFor) {
        Arrange();
        ShowShelf(std::nullopt);
    }
    if (Time::Now() >= m_nextRefresh) Refresh();
    if (Time::Now() >= m_nextJiggle) JiggleOne();
    m_shop->Place = List->SaveScrollPosition();
    FillBasket();
}

// --- The basket ---

void View::FillBasket() {
    const auto& bought = ShopV2Manager::Basket(Game::CurrentLevelId());
    if (m_inBasket >= bought.size()) return;
    s_lastInBasket = ++m_inBasket;
    const std::string& kind = bought[m_inBasket - 1].ItemId;
    Object* flying = Template::Create("ShopV2_Doober", Owner());
    for (const VGScrollViewElement* view : List->GetVisibleElements()) // from its card
        if (const auto* item = view->DataAs<BaseShopItemData>();
            item && item->Kind && item->Kind->PrefabName == kind)
            flying->SetPosition(view->Owner()->Position());
    auto* doober = flying->Get<VGDoober>();
    doober->Target = Basket->Owner();
    doober->Render(kind);
    const auto arrive = [self = Ref<View>(this), flying = Ref<Object>(flying), count = m_inBasket] {
        if (flying) engine::Destroy(flying);
        if (!self) return;
        self->Basket->Show(ShopV2Manager::Basket(Game::CurrentLevelId()), count);
        self->Basket->Bounce();
        self->Refresh();
    };
    doober->Fly(0.5f, arrive).Forget();
}

void View::BT_BasketTap() {
    UIUtils::SafeSetActive(BasketTip.Get(), !BasketTip->IsActive());
}

// --- Gems ---

void View::ShowHint() {
    const bool isWanted = m_shop->ShowCannotAffordRedirect && m_open == Tab::Gems;
    UIUtils::SafeSetActive(Hint.Get(), isWanted);
    if (isWanted)
        Tween::Delay(Hint, 4, [self = Ref<View>(this)] {
            if (self) self->BT_HintTap();
        });
}
void View::BT_HintTap() {
    m_shop->ShowCannotAffordRedirect = false;
    UIUtils::SafeSetActive(Hint.Get(), false);
}

void View::OnGemsPurchased(const SystemEvent& event) {
    const auto* pack = event.DataAs<PremiumCurrencyPackDefinition>();
    if (!pack || !IsShowing()) return;
    Refresh();
    constexpr float k_seconds = 1.5f;
    Celebration->SetActive(true);
    UIUtils::SafeSetSprite(CelebrationPicture, pack->IconPrefab);
    UIUtils::SafeSetText(CelebrationText,
                         Localization::Translate("Script/Dialog_BoughtGems_Body", pack->NumberOfGems));
    AudioManager::Play(SoundClipId::SFX_PremiumPurchased);
    Template::Create("ParticleRoot_GemPurchase", Celebration);
    Celebration->SetLocalScale(0.6f);
    Tween::ScaleTo(Celebration, Vec2{1, 1}, 0.3f).With(Ease::OutBack);
    Tween::Delay(Celebration, k_seconds, [shown = Ref<Object>(Celebration.Get())] {
        if (shown) shown->SetActive(false);
    });
}

void View::ShowInfo(const MatchObjectDefinition& kind, std::shared_ptr<BaseShopItemData> item) {
    if (ItemInfoPopUp) ItemInfoPopUp->Setup(kind, std::move(item));
}

} // namespace game
