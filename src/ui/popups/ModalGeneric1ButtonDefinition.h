#pragma once

#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// A message with one button, and a picture of a board object if wanted. Texts are terms, or stand as they
// are.
class ModalGeneric1ButtonDefinition : public ModalDialogDefinition {
public:
    using Ptr = std::shared_ptr<ModalGeneric1ButtonDefinition>;

    explicit ModalGeneric1ButtonDefinition(std::string prefabName = "ModalDialogGeneric1Button")
        : ModalDialogDefinition(std::move(prefabName)) {}
    static Ptr Create() { return std::make_shared<ModalGeneric1ButtonDefinition>(); }

    std::string HeaderText, BodyText, ConfirmButtonLabel = "Script/Button_Okay";
    const MatchObjectDefinition* FocalObjectDefinition = nullptr;
    bool ShowRaysForFocalObject = false;

    Ptr SetTexts(std::string header, std::string body);
    Ptr SetConfirmLabel(std::string text);
    Ptr SetFocalObject(const MatchObjectDefinition* definition, bool showRays);

    // The closed callback runs once when the dialog has gone, whatever closed it, after the confirm callback.
    struct Presets {
        static Ptr Simple1Button(const std::string& header, const std::string& body,
                                 const std::string& buttonText = {}, bool obscureScreen = true,
                                 Action closed = {}, Action confirmed = {});
        static Ptr Simple1Button(const std::string& header, const std::string& body,
                                 const std::string& buttonText, bool obscureScreen,
                                 const MatchObjectDefinition* focalObject, bool spinningRays,
                                 Action closed = {}, Action confirmed = {});
        static Ptr Simple1Button_UGUI(const std::string& header, const std::string& body,
                                      const std::string& buttonText = {});
    };

protected:
    // For those that keep a template of their own, whether there is a focal object or not.
    void Describe(std::string header, std::string body, bool obscureScreen, bool externalTapClose,
                  const MatchObjectDefinition* focalObject, bool showRays, Action confirmed, Action closed);

private:
    Ptr Self() { return std::static_pointer_cast<ModalGeneric1ButtonDefinition>(shared_from_this()); }
};

} // namespace game
