/*
 * Lets the player browse what the house can hold in three levels: the sets, the chains of a set
 * and the things of a chain. m_set chooses between the first two; once it is set, the base class
 * does the listing and asks the overrides here which chains and things to show and how to fill
 * their cards. The numbers come straight from the inventory in the save. Cards of things follow
 * its changes through an event, while cards of sets and chains count once, when they are
 * configured.
 */
#include "features/dragon_house/DragonHouseInventoryUI.h"

#include "board/behaviours/Component_ObjectInfoBar.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/discovery/ChainSetDefinition.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseStorage.h"
#include "framework/events/SystemEventManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupFactory.h"

namespace game {

REGISTER_COMPONENT(DragonHouseInventoryUI)
REGISTER_COMPONENT(DragonHouseInventoryScrollItemSet)
REGISTER_COMPONENT(DragonHouseInventoryScrollItem)

static int CountStored(const MatchObjectDefinition& kind) {
    return DragonHouseManager::SaveData.InventoryData.GetItemAmount(kind);
}

// --- The browser ---

void DragonHouseInventoryUI::Open() {
    static engine::Ref<DragonHouseInventoryUI> s_browser; // goes with the house
    // The browser is created at the first call and used again as long as it exists. When it is
    // destroyed the reference becomes empty, and the next call makes a new one.
    if (!s_browser)
        s_browser = engine::Template::Create("DragonHouseInventory")->Get<DragonHouseInventoryUI>();
    s_browser->OpenUI();
}

// Only the info bar stays: what is selected can be put away, or sold.
static void MakeRoom(bool isOpen) {
    for (const HudGroup group : engine::EnumValues<HudGroup>())
        if (group != HudGroup::Info) HudFrame::Slide(group, isOpen);
    Component_ObjectInfoBar::OnInventoryShown(isOpen);
}
void DragonHouseInventoryUI::OnOpenUI() {
    MakeRoom(true);
}
void DragonHouseInventoryUI::OnCloseUI() {
    MakeRoom(false);
}

void DragonHouseInventoryUI::Tick() {
    constexpr float k_gap = 12, k_tab = 24; // of the bar
    // The top of the bar is divided by the pixels per unit to fit the panel's offsets. At 200
    // pixels and 2 per unit the bar is 100 high, and the panel begins at 100 + 24 + 12 = 136;
    // without a bar it begins at 12. Done at each tick, as the bar can come and go while the
    // browser is open.
    const float bar = Component_ObjectInfoBar::Top() / Get<engine::Canvas>()->PixelsPerUnit();
    engine::RectTransform::Of(Panel)->SetOffsets({k_gap, bar > 0 ? bar + k_tab + k_gap : k_gap},
                                                 {-k_gap, -k_gap});
}

void DragonHouseInventoryUI::LoadItemSetsInScrollView() {
    // With a set chosen, the base class lists the chains and SortItemChains cuts them down to this
    // set.
    if (m_set) {
        InventoryUI::LoadItemSetsInScrollView();
        return ShowTitle(m_set->LocIdName);
    }
    ClearScrollView();
    ShowTitle("");
    for (const ChainSetDefinition* set :
         DiscoveryChain::FindChainSetsWithTag(ChainSetDefinition::DragonHouseInventoryTag)) {
        const auto chains = DiscoveryChain::FindChainsWithSet(set);
        AddCard(ScrollItemSetPrefab)
            .Get<DragonHouseInventoryScrollItemSet>()
            ->Configure(set->SetId, set->LocIdName, {chains.begin(), chains.end()}, [this, set] {
                // Has to be set before the list is loaded again, because that call decides by
                // m_set whether it shows sets or chains.
                m_set = set;
                LoadItemSetsInScrollView();
            });
    }
}
void DragonHouseInventoryUI::OnClick_BackButton() {
    // From the things of a chain the way back leads to the chains, so the set is kept. From the
    // chains it leads to the sets, so it is cleared. This is asked before the base class acts,
    // which may change the answer.
    if (!IsChainOpen()) m_set = nullptr;
    InventoryUI::OnClick_BackButton();
}

DragonHouseInventoryUI::Chains DragonHouseInventoryUI::SortItemChains(Chains chains) const {
    std::erase_if(chains, [this](const DiscoveryChain* chain) { return chain->ChainSet != m_set; });
    return chains;
}
bool DragonHouseInventoryUI::FilterScrollViewItem(const MatchObjectDefinition& kind) const {
    return kind.HasMoodPoints(); // the shelves take nothing else
}
void DragonHouseInventoryUI::ConfigureScrollItemSet(engine::Object& card, const DiscoveryChain& chain) {
    // The chain's id serves as name and title. The callback carries its own copy, as it runs long
    // after this call.
    card.Get<DragonHouseInventoryScrollItemSet>()->Configure(
        chain.ChainId, chain.ChainId, {&chain}, [this, id = chain.ChainId] { LoadItemsInScrollView(id); });
}
void DragonHouseInventoryUI::ConfigureScrollItem(engine::Object& card, const MatchObjectDefinition& kind) {
    card.Get<DragonHouseInventoryScrollItem>()->Configure(kind);
}

// --- Its cards ---

void DragonHouseInventoryScrollItemSet::Configure(const std::string& id, const std::string& titleTerm,
                                                  const std::vector<const DiscoveryChain*>& chains,
                                                  std::function<void()> onSelected) {
    int stored = 0;
    // A chain can have gaps, which are skipped.
    for (const DiscoveryChain* chain : chains)
        for (const MatchObjectDefinition* kind : chain->Chain)
            if (kind) stored += CountStored(*kind);
    // Keeps what follows the last slash: "a/b" becomes "b". Without a slash rfind gives npos, and
    // adding 1 wraps to 0, so the whole id stays.
    Owner()->SetName(id.substr(id.rfind('/') + 1));
    UIUtils::SafeSetText(TextTitle, Localization::Translate(titleTerm));
    UIUtils::SafeSetActive(Highlight.Get(), stored > 0);
    // The first thing of the first chain stands for the whole card. A set without chains gets no
    // picture.
    if (!chains.empty()) Picture->CreateLayeredObject(chains[0]->Chain[0]->PrefabName, true);
    // This adds a handler and doesn't replace one, so a card is to be configured once: a second
    // time, a click would run both.
    Get<engine::Button>()->clicked += std::move(onSelected);
}

void DragonHouseInventoryScrollItem::Configure(const MatchObjectDefinition& kind) {
    // Comes first because UpdateItemAmountLabel reads it.
    m_kind = &kind;
    Owner()->SetName(kind.PrefabName);
    ItemImage->CreateLayeredObject(kind.PrefabName, true);
    UIUtils::SafeSetText(Name, kind.Name());
    UpdateItemAmountLabel();
}
void DragonHouseInventoryScrollItem::UpdateItemAmountLabel() {
    const int stored = CountStored(*m_kind);
    UIUtils::SafeSetText(ItemAmount, "x" + std::to_string(stored));
    // A thing that isn't stored is still listed, but faded and with "x0".
    ItemImage->SetAlpha(stored > 0 ? 1 : 0.4f);
}

void DragonHouseInventoryScrollItem::OnClick_SelectItem() {
    // The amount on the card isn't touched here: it changes when DragonHouseInventoryUpdated
    // arrives. Results other than the two below pass without a word to the player.
    const DropLootResult result = HouseStorage::TryMoveItemFromInventoryToLevel(*m_kind);
    if (result == DropLootResult::Success) AudioManager::Play(SoundClipId::SFX_ObjectGrowsOrMiscAppears);
    if (result == DropLootResult::BoardTooFull)
        PopupFactory::ShowMessage("Script/Info_NotEnoughSpace", "Dialogs/DH_Room_Nospace_Body");
}

void DragonHouseInventoryScrollItem::SetUpOnCreate() {
    SystemEventManager::Instance().Subscribe(SystemEventType::DragonHouseInventoryUpdated,
                                             {this, &DragonHouseInventoryScrollItem::OnInventoryUpdated});
}
void DragonHouseInventoryScrollItem::OnDestroyed() {
    // Takes the same object and method as the subscription did. If it stayed, the event would call
    // a card that no longer exists.
    SystemEventManager::Instance().Unsubscribe(SystemEventType::DragonHouseInventoryUpdated,
                                               {this, &DragonHouseInventoryScrollItem::OnInventoryUpdated});
}

} // namespace game
