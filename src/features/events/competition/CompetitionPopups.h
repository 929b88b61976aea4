#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/social/dens/DenResults.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// The backend doesn't answer. It goes by itself once it does.
class Component_NGUI_ModalDialogCompetitionTimeout : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_ModalDialogCompetitionTimeout, NGUI_ModalDialog)
public:
    static void Open(); // unless it is open

    void OnClick_GoToCamp();
    void OnClick_GoToWorldmap();
    METHODS(Component_NGUI_ModalDialogCompetitionTimeout, OnClick_GoToCamp, OnClick_GoToWorldmap)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;

private:
    double m_nextLook = 0;
};

struct Event_EndOfCompetitionPopupDefinition : ModalDialogDefinition {
    Event_EndOfCompetitionPopupDefinition(std::string eventId, DenResults::Event results)
        : ModalDialogDefinition("ModalDialog_LiveEvent_EndOfEvent"),
          EventId(std::move(eventId)),
          Results(std::move(results)) {
        CloseWithExternalTap = false;
    }
    std::string EventId;
    DenResults::Event Results;
};

// What the player's den has won for him. He has it when this shows.
class Component_NGUI_ModalLiveEvent_EndOfCompetition
    : public ModalView<Event_EndOfCompetitionPopupDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalLiveEvent_EndOfCompetition, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> Header, BigSubtitle, SmallSubtitle;
    engine::Ref<engine::Picture> ImageTeaser; // of the event, when it had one
    FIELDS(Component_NGUI_ModalLiveEvent_EndOfCompetition, Header, ImageTeaser, BigSubtitle, SmallSubtitle)

    void BT_Okay() { Hide(); }
    METHODS(Component_NGUI_ModalLiveEvent_EndOfCompetition, BT_Okay)

protected:
    void Fill(const Event_EndOfCompetitionPopupDefinition& definition) override;
};

} // namespace game
