/*
 * Declares the dialog that offers the gold pass of the season. Tapping a locked gold reward opens
 * it by name through PopupManager, and so does the gold pass button of the boost tooltip. It has
 * no definition type of its own, so InitFromDefinition gets the plain base pointer and no season
 * data comes with it.
 */
#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// What the gold pass gives in this season, and its price.
class Component_UGUI_ModalSeasonPurchase : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalSeasonPurchase, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> LabelHeader, LabelRewardsBody, LabelFooter, LabelRewardCoins,
        LabelRewardStones;
    engine::Ref<engine::Object> ContainerRewardCoins, ContainerRewardStones, ContainerSeasonCreatureImage;
    std::vector<engine::Ref<engine::Label>> LabelsSpeed; // all that dragons do faster
    engine::Ref<engine::Label> LabelBoostCompass, LabelBoostResource;
    engine::Ref<engine::Button> ButtonBuy;
    engine::Ref<engine::StateSwitch> Ways; // "Buy", or "Activated"
    // Each widget reference above stands in this list too, and both click handlers stand in
    // METHODS below; keep the lists in step with the declarations.
    FIELDS(Component_UGUI_ModalSeasonPurchase, LabelHeader, LabelRewardsBody, LabelFooter, LabelRewardCoins,
           LabelRewardStones, ContainerRewardCoins, ContainerRewardStones, ContainerSeasonCreatureImage,
           LabelsSpeed, LabelBoostCompass, LabelBoostResource, ButtonBuy, Ways)

    void OnBuyClicked();
    void OnCloseClicked();
    METHODS(Component_UGUI_ModalSeasonPurchase, OnBuyClicked, OnCloseClicked)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;
};

} // namespace game
