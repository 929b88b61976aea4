#pragma once

#include "engine/object/Component.h"
#include "engine/ui/widgets/DefaultWidgets.h"
#include "ui/UIPanelType.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// The view of a popup, as PopupManager knows it. A new popup derives from ModalView (below) and needs little
// more than its fields and its reactions; its template may be a single line, since the missing widgets are
// made in a frame.
class IModalDialog : public engine::Component, public engine::FramedView {
    COMPONENT(IModalDialog, engine::Component)
public:
    // Overrides call the base first.
    virtual void InitFromDefinition(const ModalDialogDefinitionPtr& definition);
    virtual void Show();
    virtual bool IsShowing() const { return m_isShowing; } // until Hide is called
    virtual void Hide();
    virtual void Destroy();
    virtual UIPanelType PanelType() const = 0;

    // A popup is set aside while another is stacked on it; it comes back from its definition. Once it hides
    // itself, it is closed for good.
    void SetAside();
    bool IsClosed() const { return m_isClosed; }
    bool IsTransitionOver() const;

    void SetUpOnCreate() override;
    std::string TextOfButton(const std::string& words) const override; // in the player's language

protected:
    // Once for each showing, when it has closed for good: the place for callbacks and rewards.
    virtual void OnClosed() {}
    virtual void PlayHide() = 0;         // ends with the object switched off
    void Refuse() { m_isClosed = true; } // instead of filling it: it never shows, and nothing is called back

    ModalDialogDefinitionPtr m_definition;

private:
    bool m_isShowing = false, m_isClosed = false, m_isBeingSetAside = false;
};

// A view that takes definitions of one type; with any other it doesn't show.
//
//   class Component_Greeting : public ModalView<GreetingDefinition, UGUI_ModalDialog> {
//       COMPONENT(Component_Greeting, UGUI_ModalDialog)
//   public:
//       engine::Ref<engine::Label> Header, Body;
//       FIELDS(Component_Greeting, Header, Body)
//       void BT_OkayPressed() { Hide(); }
//       METHODS(Component_Greeting, BT_OkayPressed)
//   protected:
//       void Fill(const GreetingDefinition& definition) override { UIUtils::SafeSetText(Body,
//       definition.Text); }
//   };
template <class Definition, class Toolkit> class ModalView : public Toolkit {
public:
    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override {
        Toolkit::InitFromDefinition(definition);
        if (const auto* own = dynamic_cast<const Definition*>(definition.get()))
            Fill(*own);
        else
            this->Refuse();
    }

protected:
    virtual void Fill(const Definition& definition) = 0;
};

} // namespace game
