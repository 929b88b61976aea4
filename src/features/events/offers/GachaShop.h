/*
 * Declares the chest dialog and its cards, which refer to each other: the dialog hands itself and
 * a level to each card, and a pressed card passes that level back to Buy.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "features/events/offers/VGGachaManager.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// Named only, as references to them are all that this header needs.
class Component_UGUI_DrawnObjectIcon;
class Component_UGUI_LootInfoButton;

class Component_NGUI_Gacha : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_Gacha, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> TitlePopup, CountdownText;
    engine::Ref<engine::ListView> Chests;
    FIELDS(Component_NGUI_Gacha, TitlePopup, CountdownText, Chests)

    void OnClose() { Hide(); }
    METHODS(Component_NGUI_Gacha, OnClose)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;
    // Public because the cards call it. A free chest is taken at once, a paid one after a
    // confirmation.
    void Buy(VGGachaManager::GachaLevel level);

private:
    void ShowChests();
    // In the real time of the engine's clock, the moment from which Tick may refresh again.
    double m_nextUpdate = 0;
};

// One chest: its points, two things that it may hold, its price.
class GachaChestCard : public engine::Component {
    COMPONENT(GachaChestCard, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Chest, FirstReward, SecondReward;
    engine::Ref<engine::Label> Points, Cost, Chances; // how many things the largest one draws
    engine::Ref<engine::Object> Gem;                  // before the price
    engine::Ref<Component_UGUI_LootInfoButton> Odds;
    FIELDS(GachaChestCard, Chest, FirstReward, SecondReward, Points, Cost, Chances, Gem, Odds)

    void BuyPressed();
    METHODS(GachaChestCard, BuyPressed)

    void SetData(Component_NGUI_Gacha& shop, VGGachaManager::GachaLevel level);

private:
    // Set by SetData; until then a press does nothing.
    engine::Ref<Component_NGUI_Gacha> m_shop;
    VGGachaManager::GachaLevel m_level = VGGachaManager::GachaLevel::Small;
};

} // namespace game
