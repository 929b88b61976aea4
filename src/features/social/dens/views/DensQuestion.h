#pragma once

#include "engine/object/Task.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Toggle.h"
#include "features/social/dens/DensEmblem.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Portrait;

// A question about the den or somebody in it. Once it is answered with yes, the dialog waits until that is
// done.
struct DensQuestionDefinition : ModalDialogDefinition {
    explicit DensQuestionDefinition(std::string name, std::string prefabName = "Dens-Popup-Question")
        : ModalDialogDefinition(std::move(prefabName)), Clicks(std::move(name)) {}

    std::string Clicks;                           // its name for the analytics: "DenKick"
    std::string YesClick = "OK";                  // and what yes is called there
    std::string Title, Text;                      // ready to be shown; the text may have marks
    std::string Emblem;                           // of a den; or
    std::optional<std::string> Picture;           // of a player
    std::string Yes, No = "Script/Button_Cancel"; // terms; "" is no such button
    AnswerLook Look = AnswerLook::Go;
    bool IsRefused = false; // yes can't be pressed: the text says why
    std::string Choice;     // a further one, which stays as it was the last time
    std::function<engine::Promise<void>(bool isChosen)> Answer;
};

class DensQuestion : public ModalView<DensQuestionDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(DensQuestion, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> HeaderText, Body, ChoiceText;
    engine::Ref<engine::Object> Waiting, ChoiceRow;
    engine::Ref<engine::Toggle> Choice;
    engine::Ref<engine::Button> Yes, No;
    engine::Ref<DensEmblemContainer> Emblem;
    engine::Ref<Portrait> Face;
    FIELDS(DensQuestion, HeaderText, Body, ChoiceText, Waiting, ChoiceRow, Choice, Yes, No, Emblem, Face)

    void SetUpOnCreate() override;
    void OnYes();
    void OnNo();
    METHODS(DensQuestion, OnYes, OnNo)

protected:
    void Fill(const DensQuestionDefinition& definition) override;

private:
    engine::Task<> Answer(bool isChosen);
    const DensQuestionDefinition& Own() const {
        return static_cast<const DensQuestionDefinition&>(*m_definition);
    }
};

} // namespace game
