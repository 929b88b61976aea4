/*
 * Builds definitions of the two-button question. The short preset passes its values on to the long
 * one, which writes them to the fields one by one. Actions go to GreenCallback, RedCallback and
 * ClosedCallback; the two callbacks of the base stay empty here.
 */
#include "ui/popups/ModalGeneric2ButtonDefinition.h"

namespace game {

ModalGeneric2ButtonDefinition::Ptr ModalGeneric2ButtonDefinition::SetLook(AnswerLook look) {
    Look = look;
    // shared_from_this gives the base type; the object is known to be of this one, so the cast
    // needs no check.
    return std::static_pointer_cast<ModalGeneric2ButtonDefinition>(shared_from_this());
}

ModalGeneric2ButtonDefinition::Ptr
ModalGeneric2ButtonDefinition::Presets::Simple2Button(const std::string& header, const std::string& body,
                                                      const std::string& actionText, bool obscureScreen,
                                                      Action confirmed) {
    // The two empty actions are red and closed: Cancel just closes the dialog, and the true lets a
    // tap outside do the same.
    return Simple2Button(header, body, actionText, "Script/Button_Cancel", std::move(confirmed), {}, {}, true,
                         obscureScreen);
}

ModalGeneric2ButtonDefinition::Ptr ModalGeneric2ButtonDefinition::Presets::Simple2Button(
    const std::string& header, const std::string& body, const std::string& greenText,
    const std::string& redText, Action green, Action red, Action closed, bool closeWithOutsideTap,
    bool obscureScreen, const MatchObjectDefinition* focalObject, bool spinningRays) {
    auto definition = std::make_shared<ModalGeneric2ButtonDefinition>();
    definition->HeaderText = header;
    definition->BodyText = body;
    definition->GreenText = greenText;
    definition->RedText = redText;
    definition->GreenCallback = std::move(green);
    definition->RedCallback = std::move(red);
    definition->ClosedCallback = std::move(closed);
    definition->CloseWithExternalTap = closeWithOutsideTap;
    definition->ObscureScreen = obscureScreen;
    definition->FocalObjectDefinition = focalObject;
    definition->ShowRaysForFocalObject = spinningRays;
    // Without an object the template from the constructor stays.
    if (focalObject) definition->PrefabName = "ModalDialogGeneric2ButtonFocalObj";
    return definition;
}

} // namespace game
