#pragma once

#include "features/dragon_house/InventoryUI.h"

#include <functional>

namespace game {

class ChainSetDefinition;
class Component_UGUI_DrawnObjectIcon;
struct SystemEvent;

// Everything that a dragon house can hold, by its sets and chains, and how many of each lie on the player's
// shelves. A tap puts one into the rooms.
class DragonHouseInventoryUI : public InventoryUI {
    COMPONENT(DragonHouseInventoryUI, InventoryUI)
public:
    engine::Ref<engine::Object> Panel; // stands above the info bar
    FIELDS_WITH_BASE(DragonHouseInventoryUI, InventoryUI, Panel)

    static void Open(); // in the house

    void OnClick_BackButton() override;
    void Tick() override;

protected:
    std::vector<CategoryID> GetFilterCategoryIds() const override { return {CategoryID::HouseItems}; }
    Chains SortItemChains(Chains chains) const override;
    bool FilterScrollViewItem(const MatchObjectDefinition& kind) const override;
    void ConfigureScrollItemSet(engine::Object& card, const DiscoveryChain& chain) override;
    void ConfigureScrollItem(engine::Object& card, const MatchObjectDefinition& kind) override;
    void OnOpenUI() override;
    void OnCloseUI() override;
    void LoadItemSetsInScrollView() override;

private:
    const ChainSetDefinition* m_set = nullptr; // whose chains are listed, or one of them; null: all sets are
};

// A set, or a chain of one.
class DragonHouseInventoryScrollItemSet : public engine::Component {
    COMPONENT(DragonHouseInventoryScrollItemSet, engine::Component)
public:
    engine::Ref<engine::Label> TextTitle;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Picture;
    engine::Ref<engine::Object> Highlight; // something of it can be put up
    FIELDS(DragonHouseInventoryScrollItemSet, TextTitle, Picture, Highlight)

    void Configure(const std::string& id, const std::string& titleTerm,
                   const std::vector<const DiscoveryChain*>& chains, std::function<void()> onSelected);
};

// A thing, also one that the player doesn't have.
class DragonHouseInventoryScrollItem : public engine::Component {
    COMPONENT(DragonHouseInventoryScrollItem, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> ItemImage;
    engine::Ref<engine::Label> Name, ItemAmount;
    FIELDS(DragonHouseInventoryScrollItem, ItemImage, Name, ItemAmount)

    void Configure(const MatchObjectDefinition& kind);
    void OnClick_SelectItem();
    METHODS(DragonHouseInventoryScrollItem, OnClick_SelectItem)

    void SetUpOnCreate() override;
    void OnDestroyed() override;

private:
    void UpdateItemAmountLabel();
    void OnInventoryUpdated(const SystemEvent&) { UpdateItemAmountLabel(); }

    const MatchObjectDefinition* m_kind = nullptr;
};

} // namespace game
