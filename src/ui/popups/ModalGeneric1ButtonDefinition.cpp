/*
 * Builds definitions of the one-button message. The setters change the object and return it by its
 * own type. The presets start from Create, which brings the default template and label, and go on
 * with setters; the longer Simple1Button builds on the shorter one, as does the UGUI one, which
 * then swaps the template. Describe fills the fields in one go for derived definitions.
 */
#include "ui/popups/ModalGeneric1ButtonDefinition.h"

namespace game {

ModalGeneric1ButtonDefinition::Ptr ModalGeneric1ButtonDefinition::SetTexts(std::string header,
                                                                           std::string body) {
    HeaderText = std::move(header);
    BodyText = std::move(body);
    return Self();
}

ModalGeneric1ButtonDefinition::Ptr ModalGeneric1ButtonDefinition::SetConfirmLabel(std::string text) {
    // An empty text keeps the label there is, at first Script/Button_Okay, so presets can pass on
    // their empty default.
    if (!text.empty()) ConfirmButtonLabel = std::move(text);
    return Self();
}

ModalGeneric1ButtonDefinition::Ptr
ModalGeneric1ButtonDefinition::SetFocalObject(const MatchObjectDefinition* definition, bool showRays) {
    FocalObjectDefinition = definition;
    ShowRaysForFocalObject = showRays;
    // Replaces whatever template was set, even if the object is null.
    PrefabName = "ModalDialogGeneric1ButtonFocalObj";
    return Self();
}

void ModalGeneric1ButtonDefinition::Describe(std::string header, std::string body, bool obscureScreen,
                                             bool externalTapClose, const MatchObjectDefinition* focalObject,
                                             bool showRays, Action confirmed, Action closed) {
    // PrefabName and ConfirmButtonLabel stay as they are, so the template of a derived definition
    // survives a focal object.
    HeaderText = std::move(header);
    BodyText = std::move(body);
    ObscureScreen = obscureScreen;
    CloseWithExternalTap = externalTapClose;
    FocalObjectDefinition = focalObject;
    ShowRaysForFocalObject = showRays;
    ConfirmCallback = std::move(confirmed);
    CloseCallback = std::move(closed);
}

ModalGeneric1ButtonDefinition::Ptr
ModalGeneric1ButtonDefinition::Presets::Simple1Button(const std::string& header, const std::string& body,
                                                      const std::string& buttonText, bool obscureScreen,
                                                      Action closed, Action confirmed) {
    const Ptr definition = Create()->SetTexts(header, body);
    definition->SetConfirmLabel(buttonText);
    // Statements of their own, since the inherited setters return the base type, which doesn't
    // convert back to this Ptr.
    definition->SetObscureScreen(obscureScreen);
    // The order turns round here: this preset takes closed before confirmed, SetCallbacks confirm
    // before close.
    definition->SetCallbacks(std::move(confirmed), std::move(closed));
    return definition;
}

ModalGeneric1ButtonDefinition::Ptr ModalGeneric1ButtonDefinition::Presets::Simple1Button(
    const std::string& header, const std::string& body, const std::string& buttonText, bool obscureScreen,
    const MatchObjectDefinition* focalObject, bool spinningRays, Action closed, Action confirmed) {
    const Ptr definition =
        Simple1Button(header, body, buttonText, obscureScreen, std::move(closed), std::move(confirmed));
    // Asked first, because SetFocalObject would switch the template for null too.
    return focalObject ? definition->SetFocalObject(focalObject, spinningRays) : definition;
}

ModalGeneric1ButtonDefinition::Ptr
ModalGeneric1ButtonDefinition::Presets::Simple1Button_UGUI(const std::string& header, const std::string& body,
                                                           const std::string& buttonText) {
    const Ptr definition = Simple1Button(header, body, buttonText);
    definition->PrefabName = "ModalDialogGeneric1Button_UGUI";
    return definition;
}

} // namespace game
