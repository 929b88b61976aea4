#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
class DensEmblemContainer;

// In the windows of an event for dens: the den, and how far it is from its next prize. Until the player has
// won enough to share the prizes, that comes first.
class DenEventCard : public engine::Component {
    COMPONENT(DenEventCard, engine::Component)
public:
    engine::Ref<DensEmblemContainer> Emblem;
    engine::Ref<engine::Label> DenName, Points;
    engine::Ref<engine::Slider> Bar;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Prize;
    engine::Ref<engine::Object> Lock;
    FIELDS(DenEventCard, Emblem, DenName, Points, Bar, Prize, Lock)

    void OnInfo();
    METHODS(DenEventCard, OnInfo)

    void OnEnabled() override;
};

void ShowDenPrizes(engine::ListView& list); // all that the den can win in the event that runs

// How it works, with all prizes of the den.
class Component_UGUI_ModalLiveEvent_DenEventInfo : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalLiveEvent_DenEventInfo, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> EventName;
    engine::Ref<DensEmblemContainer> Emblem;
    engine::Ref<engine::ListView> Prizes;
    FIELDS(Component_UGUI_ModalLiveEvent_DenEventInfo, EventName, Emblem, Prizes)

    void OnClose() { Hide(); }
    METHODS(Component_UGUI_ModalLiveEvent_DenEventInfo, OnClose)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

} // namespace game
