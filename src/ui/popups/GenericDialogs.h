/*
 * Fills and runs the plain message and question dialogs. A definition comes in through
 * InitFromDefinition of ModalView, which calls Fill; the derived Fill calls its base first and
 * then sets its own buttons. Pressing an answer runs its callback and then Hide, and Hide leads to
 * OnClosed, where the closing callback gets its turn. The toolkit is a template parameter, so the
 * same logic serves NGUI and UGUI views, and the classes at the end give the pairings in use a
 * name.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
void ShowFocalObject(Component_UGUI_DrawnObjectIcon* view, const MatchObjectDefinition* object);
void ShowAnswerLook(engine::Label* yes, AnswerLook look); // on the button around the text
void PressByReturn(engine::Label* answer);                // the button around it, when that key goes down

// A dialog with a header, a text, and a picture of a board object if its definition has one. The text is
// short beside a picture, else tall.
template <class Definition, class Toolkit> class MessageDialog : public ModalView<Definition, Toolkit> {
public:
    engine::Ref<engine::Label> HeaderText, BodyTallText, BodyShortText;
    engine::Ref<engine::Object> SpinningRays;
    engine::Ref<engine::Object> FocalPlace; // of the rays and the object; takes no room without one
    engine::Ref<Component_UGUI_DrawnObjectIcon> FocalObjectView;
    FIELDS(MessageDialog, HeaderText, BodyTallText, BodyShortText, SpinningRays, FocalPlace, FocalObjectView)

protected:
    void Fill(const Definition& definition) override {
        const MatchObjectDefinition* object = definition.FocalObjectDefinition;
        const std::string body = Localization::Translate(definition.BodyText);
        UIUtils::SafeSetText(HeaderText, Localization::Translate(definition.HeaderText));
        // Both labels get the text, and the visibility set below picks one: the tall one without
        // an object, the short one with it.
        UIUtils::SafeSetText(BodyTallText, body);
        UIUtils::SafeSetText(BodyShortText, body);
        UIUtils::SafeSetActive(BodyTallText, !object);
        UIUtils::SafeSetActive(BodyShortText, object != nullptr);
        // The flag alone isn't enough: without an object there are no rays.
        UIUtils::SafeSetActive(SpinningRays, object && definition.ShowRaysForFocalObject);
        UIUtils::SafeSetActive(FocalPlace, object != nullptr);
        ShowFocalObject(FocalObjectView, object);
    }
};

template <class Toolkit>
class OneButtonDialog : public MessageDialog<ModalGeneric1ButtonDefinition, Toolkit> {
    using Base = MessageDialog<ModalGeneric1ButtonDefinition, Toolkit>;

public:
    engine::Ref<engine::Label> ConfirmButtonText;
    FIELDS_WITH_BASE(OneButtonDialog, Base, ConfirmButtonText)

    void BT_ConfirmButtonPressed() {
        // Before Hide, since Hide runs CloseCallback by way of OnClosed: confirm comes first, then
        // close.
        Run(this->m_definition->ConfirmCallback);
        this->Hide();
    }
    void BT_CloseBoxPressed() { this->Hide(); }
    void Tick() override {
        // Once the dialog hides, Return must not confirm a second time while the animation plays.
        if (this->IsShowing()) PressByReturn(ConfirmButtonText);
    }
    METHODS(OneButtonDialog, BT_ConfirmButtonPressed, BT_CloseBoxPressed)

protected:
    void Fill(const ModalGeneric1ButtonDefinition& definition) override {
        Base::Fill(definition);
        UIUtils::SafeSetText(ConfirmButtonText, Localization::Translate(definition.ConfirmButtonLabel));
    }
    // Reached from Hide, so the button, the close box and the back key all end here.
    void OnClosed() override { Run(this->m_definition->CloseCallback); }
};

template <class Toolkit>
class TwoButtonDialog : public MessageDialog<ModalGeneric2ButtonDefinition, Toolkit> {
    using Base = MessageDialog<ModalGeneric2ButtonDefinition, Toolkit>;

public:
    engine::Ref<engine::Label> GreenText, RedText;
    FIELDS_WITH_BASE(TwoButtonDialog, Base, GreenText, RedText)

    void BT_GreenButtonPressed() { Answer(&ModalGeneric2ButtonDefinition::GreenCallback); }
    void BT_RedButtonPressed() { Answer(&ModalGeneric2ButtonDefinition::RedCallback); }
    void BT_CloseBoxPressed() { this->Hide(); }
    METHODS(TwoButtonDialog, BT_GreenButtonPressed, BT_RedButtonPressed, BT_CloseBoxPressed)

protected:
    void Fill(const ModalGeneric2ButtonDefinition& definition) override {
        Base::Fill(definition);
        // A view that is kept gets filled again, and the last answer must not silence the next
        // closing.
        m_answered = false;
        UIUtils::SafeSetText(GreenText, Localization::Translate(definition.GreenText));
        UIUtils::SafeSetText(RedText, Localization::Translate(definition.RedText));
        ShowAnswerLook(GreenText, definition.Look);
    }
    void OnClosed() override {
        if (!m_answered) Run(Own().ClosedCallback);
    }

private:
    const ModalGeneric2ButtonDefinition& Own() const {
        // The cast holds because ModalView calls Fill for this type alone and refuses any other; a
        // refused view counts as closed, so Hide doesn't get as far as OnClosed.
        return static_cast<const ModalGeneric2ButtonDefinition&>(*this->m_definition);
    }
    void Answer(Action ModalGeneric2ButtonDefinition::* callback) {
        // Set before the callback runs, as that may hide the dialog itself and OnClosed reads it.
        // If red has no callback, pressing red runs ClosedCallback; if red has one, ClosedCallback
        // stays out.
        m_answered = bool(Own().*callback); // "Cancel" without a callback counts as closing
        Run(Own().*callback);
        this->Hide();
    }
    bool m_answered = false;
};

class Component_NGUI_ModalDialog1Button : public OneButtonDialog<NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalDialog1Button, NGUI_ModalDialog)
};
class Component_UGUI_ModalDialog1ButtonPlain : public OneButtonDialog<UGUI_ModalDialog> {
    COMPONENT(Component_UGUI_ModalDialog1ButtonPlain, UGUI_ModalDialog)
};
class Component_NGUI_ModalDialog2Button : public TwoButtonDialog<NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalDialog2Button, NGUI_ModalDialog)
};

} // namespace game
