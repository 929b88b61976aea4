#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace engine {
class Label;
class Object;
} // namespace engine

namespace game {

class DiscoveryChain;
class MatchObjectDefinition;

// A browser of things over the whole screen: first the chains of some categories, then the things of one.
// Full-screen popups hide it. Each browser says which chains these are, and what the cards show.
class InventoryUI : public engine::Component {
    COMPONENT(InventoryUI, engine::Component)
public:
    engine::Ref<engine::Object> ContainerRoot; // shown while it is open
    engine::Ref<engine::Object> ScrollViewRoot;
    engine::Ref<engine::Object> ItemSetHeader, ItemSetBackButton; // hidden on the first level
    engine::Ref<engine::Label> ItemSetTitle;
    std::string ScrollItemSetPrefab, ScrollItemPrefab; // templates of the cards
    FIELDS(InventoryUI, ContainerRoot, ScrollViewRoot, ItemSetHeader, ItemSetBackButton, ItemSetTitle,
           ScrollItemSetPrefab, ScrollItemPrefab)

    void OpenUI(); // where the player left it
    void CloseUI();
    virtual void OnClick_BackButton();
    METHODS(InventoryUI, CloseUI, OnClick_BackButton)

    void OnDestroyed() override { StopListening(); } // what made way for it goes with it

protected:
    using Chains = std::vector<const DiscoveryChain*>;

    virtual std::vector<CategoryID> GetFilterCategoryIds() const = 0;
    virtual Chains SortItemChains(Chains chains) const { return chains; } // may leave some out
    virtual bool FilterScrollViewItem(const MatchObjectDefinition& /*kind*/) const { return true; }
    virtual void ConfigureScrollItemSet(engine::Object& card, const DiscoveryChain& chain) = 0;
    virtual void ConfigureScrollItem(engine::Object& card, const MatchObjectDefinition& kind) = 0;
    virtual void OnOpenUI() {}
    virtual void OnCloseUI() {}

    virtual void LoadItemSetsInScrollView();
    void LoadItemsInScrollView(const std::string& chainId);
    bool IsChainOpen() const { return !m_chainId.empty(); }

    void ShowTitle(const std::string& term); // none on the first level
    void ClearScrollView();
    engine::Object& AddCard(const std::string& look);

private:
    void StopListening();
    void HideOnPopupOpen();
    void ShowOnPopupClose();

    std::string m_chainId; // whose things are listed
    bool m_isOpen = false;
};

} // namespace game
