/*
 * Drives a two-level browser: cards for item chains, and behind them the cards of one chain's
 * kinds. m_chainId is the whole navigation state: empty means the first level, otherwise it names
 * the chain that is listed, and it survives closing so that opening resumes there. Full-screen
 * popups are listened to only between opening and closing, and hide and show the container
 * meanwhile. Derived classes choose the categories and order and fill the cards.
 */
#include "features/dragon_house/InventoryUI.h"

#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Label.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/FullscreenController.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(InventoryUI)

// --- Opening and closing ---

void InventoryUI::OpenUI() {
    // Setting and testing the flag in one step keeps a second call from registering the popup
    // handlers again.
    if (std::exchange(m_isOpen, true)) return;
    ShowOnPopupClose();
    IsChainOpen() ? LoadItemsInScrollView(m_chainId) : LoadItemSetsInScrollView();
    OnOpenUI();
    FullscreenController::ListenForFullscreen({this, &InventoryUI::HideOnPopupOpen},
                                              {this, &InventoryUI::ShowOnPopupClose});
}
void InventoryUI::CloseUI() {
    if (!std::exchange(m_isOpen, false)) return;
    // Listening ends before the container is hidden; otherwise a popup that closes later would
    // show a closed browser again.
    StopListening();
    HideOnPopupOpen();
    OnCloseUI();
}
void InventoryUI::StopListening() {
    FullscreenController::StopListeningForFullscreen({this, &InventoryUI::HideOnPopupOpen},
                                                     {this, &InventoryUI::ShowOnPopupClose});
}
void InventoryUI::HideOnPopupOpen() {
    UIUtils::SafeSetActive(ContainerRoot.Get(), false);
}
void InventoryUI::ShowOnPopupClose() {
    UIUtils::SafeSetActive(ContainerRoot.Get(), true);
}

// --- What it lists ---

void InventoryUI::ShowTitle(const std::string& term) {
    UIUtils::SafeSetActive(ItemSetHeader.Get(), !term.empty());
    UIUtils::SafeSetActive(ItemSetBackButton.Get(), !term.empty());
    if (!term.empty()) UIUtils::SafeSetText(ItemSetTitle, Localization::Translate(term));
}
void InventoryUI::ClearScrollView() {
    ScrollViewRoot->DestroyChildren();
}
engine::Object& InventoryUI::AddCard(const std::string& look) {
    return *engine::Template::Create(look, ScrollViewRoot);
}

void InventoryUI::LoadItemSetsInScrollView() {
    const std::vector<CategoryID> categories = GetFilterCategoryIds();
    Chains chains;
    // A chain is judged by its first kind alone: one wanted category there lists the whole chain.
    for (const auto& [id, chain] : DiscoveryChain::DiscoveryChains())
        if (std::ranges::any_of(categories,
                                [&](CategoryID each) { return chain->Chain[0]->HasCategory(each); }))
            chains.push_back(chain.get());
    ClearScrollView();
    ShowTitle("");
    for (const DiscoveryChain* chain : SortItemChains(std::move(chains)))
        ConfigureScrollItemSet(AddCard(ScrollItemSetPrefab), *chain);
}

void InventoryUI::LoadItemsInScrollView(const std::string& chainId) {
    m_chainId = chainId; // what was given may go with its card
    ClearScrollView();
    ShowTitle(m_chainId);
    // An id without a chain leaves its title above an empty list.
    if (const auto* chain = DiscoveryChain::DiscoveryChains().Find(m_chainId))
        for (const MatchObjectDefinition* kind : (*chain)->Chain)
            if (kind && FilterScrollViewItem(*kind)) ConfigureScrollItem(AddCard(ScrollItemPrefab), *kind);
}

void InventoryUI::OnClick_BackButton() {
    // The id goes first, so that closing and opening again also starts on the first level.
    m_chainId.clear();
    LoadItemSetsInScrollView();
}

} // namespace game
