#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "ui/widgets/Component_NGUI_UITransition.h"

namespace game {

ENUM(VGBoosterType, int, None = 0, ShovelSelected, BombSelected, SwapperSelected)

// Sells the boosters of score puzzles, one or five at a time.
class Component_NGUI_Modal_BoosterShop : public engine::Component {
    COMPONENT(Component_NGUI_Modal_BoosterShop, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Booster; // what is said of each, by the names of VGBoosterType
    engine::Ref<engine::Label> labelCostOfOne, labelCostOfBundle;
    engine::Ref<Component_NGUI_UITransition> m_transitioner;
    FIELDS(Component_NGUI_Modal_BoosterShop, Booster, labelCostOfOne, labelCostOfBundle, m_transitioner)

    void Show(VGBoosterType type);
    void ClosePopup();
    void OnPurchaseSingleClicked();
    void OnPurchaseBundleClicked();
    METHODS(Component_NGUI_Modal_BoosterShop, ClosePopup, OnPurchaseSingleClicked, OnPurchaseBundleClicked)

private:
    void PurchaseAndCreditBooster(int quantity, int cost);

    VGBoosterType m_type = VGBoosterType::None;
};

// How many lives the player has.
class Currency_Lives : public engine::Component {
    COMPONENT(Currency_Lives, engine::Component)
public:
    engine::Ref<engine::Label> label;
    FIELDS(Currency_Lives, label)

    void Tick() override;
};

} // namespace game
