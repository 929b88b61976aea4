#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "features/events/VGEventDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
class TimeLeft;

// Packs that are sold while an event runs, each once. What is in them goes to the camp, to the event's level,
// or to both.
class VGEventOfferManager {
public:
    static std::vector<VGEventOffer> GetOffers(); // that can still be bought
    static void ShowOffers();
    // Opens them for who hasn't seen them yet, when so much land was healed since he came.
    static void Update();
};

class Component_NGUI_ModalDoubleEventOffer : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_ModalDoubleEventOffer, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> Title;
    engine::Ref<engine::ListView> Offers;
    engine::Ref<TimeLeft> Time;
    FIELDS(Component_NGUI_ModalDoubleEventOffer, Title, Offers, Time)

    void OnClose() { Hide(); }
    METHODS(Component_NGUI_ModalDoubleEventOffer, OnClose)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;
};

class Component_EventOffer_Item : public engine::Component {
    COMPONENT(Component_EventOffer_Item, engine::Component)
public:
    engine::Ref<engine::Label> PackLabel, PriceLabel, DiscountLabel;
    engine::Ref<engine::ListView> Rewards;
    FIELDS(Component_EventOffer_Item, PackLabel, PriceLabel, DiscountLabel, Rewards)

    void Purchase();
    METHODS(Component_EventOffer_Item, Purchase)

    void SetItem(const VGEventOffer& offer, int index);

private:
    std::string m_key;
};

// One thing that an event gives, and where.
class Modal_FinalEventMissionReward_Item : public engine::Component {
    COMPONENT(Modal_FinalEventMissionReward_Item, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> DrawnObjectIcon;
    engine::Ref<engine::Label> ItemName, ItemAmount, Level;
    engine::Ref<engine::Object> UniqueBadge, CampBadge, EventLevelBadge;
    FIELDS(Modal_FinalEventMissionReward_Item, DrawnObjectIcon, ItemName, ItemAmount, Level, UniqueBadge,
           CampBadge, EventLevelBadge)

    void SetItem(const VGEventRewardItem& item);
};

} // namespace game
