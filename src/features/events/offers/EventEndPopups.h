#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

struct PastEventDefinition : ModalDialogDefinition {
    PastEventDefinition(std::string prefabName, std::string eventId)
        : ModalDialogDefinition(std::move(prefabName)), EventId(std::move(eventId)) {
        CloseWithExternalTap = false;
    }
    std::string EventId;
};

// Offers the prize that the player nearly won.
class Component_NGUI_ModalLiveEvent_Upsell : public ModalView<PastEventDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalLiveEvent_Upsell, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> Title, EventOverItemDescription, ButtonDescription, Count;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Reward;
    engine::Ref<engine::Slider> Bar; // how near he came
    FIELDS(Component_NGUI_ModalLiveEvent_Upsell, Title, EventOverItemDescription, ButtonDescription, Count,
           Reward, Bar)

    void OnPurchaseClicked();
    void OnCloseClicked();
    METHODS(Component_NGUI_ModalLiveEvent_Upsell, OnPurchaseClicked, OnCloseClicked)

protected:
    void Fill(const PastEventDefinition& definition) override;

private:
    const std::string& EventId() const {
        return static_cast<const PastEventDefinition&>(*m_definition).EventId;
    }
};

// Wheels choose which prizes the player gets once more.
class Component_NGUI_ModalLiveEvent_DoubleItems : public ModalView<PastEventDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalLiveEvent_DoubleItems, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> Title, Description, ButtonDescription;
    engine::Ref<engine::ListView> Rewards;
    engine::Ref<engine::StateSwitch> Stage; // "First", or "Again" with the button to collect
    engine::Ref<engine::Picture> SpinButton;
    engine::Ref<engine::Object> SpinAgain; // its words
    FIELDS(Component_NGUI_ModalLiveEvent_DoubleItems, Title, Description, ButtonDescription, Rewards, Stage,
           SpinButton, SpinAgain)

    void OnPurchaseClicked();
    void OnCollectClicked();
    void OnCloseClicked();
    METHODS(Component_NGUI_ModalLiveEvent_DoubleItems, OnPurchaseClicked, OnCollectClicked, OnCloseClicked)

    void Tick() override;

protected:
    void Fill(const PastEventDefinition& definition) override;

private:
    void ShowRewards();
    void Collect();
    bool IsSpinning() const { return m_settled < Rewards->Count(); }
    double m_spunAt = 0;
    int m_settled = 1000; // wheels that stand, from the left
    const std::string& EventId() const {
        return static_cast<const PastEventDefinition&>(*m_definition).EventId;
    }
};

} // namespace game
