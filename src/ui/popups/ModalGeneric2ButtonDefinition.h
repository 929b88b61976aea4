#pragma once

#include "engine/base/Enum.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// What the two answers mean: the player came to do it (green), we ask and both are right (blue), or something
// goes for good (red).
ENUM(AnswerLook, int, Go, Free, Lose)

// A question with two buttons, the no at the left. Texts are terms, or stand as they are.
class ModalGeneric2ButtonDefinition : public ModalDialogDefinition {
public:
    using Ptr = std::shared_ptr<ModalGeneric2ButtonDefinition>;

    ModalGeneric2ButtonDefinition() : ModalDialogDefinition("ModalDialogGeneric2Button") {}

    std::string HeaderText, BodyText, GreenText, RedText;
    Action GreenCallback, RedCallback;
    Action ClosedCallback; // runs when the dialog has gone without one of the other two
    const MatchObjectDefinition* FocalObjectDefinition = nullptr;
    bool ShowRaysForFocalObject = false;
    AnswerLook Look = AnswerLook::Go;

    Ptr SetLook(AnswerLook look);

    struct Presets {
        // The red button says "Cancel".
        static Ptr Simple2Button(const std::string& header, const std::string& body,
                                 const std::string& actionText, bool obscureScreen, Action confirmed);
        static Ptr Simple2Button(const std::string& header, const std::string& body,
                                 const std::string& greenText, const std::string& redText, Action green,
                                 Action red, Action closed, bool closeWithOutsideTap, bool obscureScreen,
                                 const MatchObjectDefinition* focalObject = nullptr,
                                 bool spinningRays = false);
    };
};

} // namespace game
