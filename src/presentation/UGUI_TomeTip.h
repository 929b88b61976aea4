#pragma once

#include "presentation/TomeTip.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <memory>

namespace engine {
class Label;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;

// Shows a tip's pages: who speaks, what about, and the text beside it.
class UGUI_TomeTip : public ModalView<TomeTipDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(UGUI_TomeTip, UGUI_UpgradedModalDialog)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> DrawnSpeaker, DrawnFocalObject;
    engine::Ref<engine::Label> LabelFocusObject, TextLabel, HeaderLabel, PageCountLabel;
    engine::Ref<engine::Object> PageCountContainer, NextArrow, DoneCheckmark, PrevArrow;
    engine::Ref<engine::Object> Box; // at the lower edge of the screen; null: it stands elsewhere
    FIELDS(UGUI_TomeTip, DrawnSpeaker, DrawnFocalObject, LabelFocusObject, TextLabel, HeaderLabel,
           PageCountLabel, PageCountContainer, NextArrow, DoneCheckmark, PrevArrow, Box)

    void Tapped();
    void PreviousTapped();
    METHODS(UGUI_TomeTip, Tapped, PreviousTapped)

    void Tick() override;

protected:
    void Fill(const TomeTipDefinition& definition) override;
    void OnClosed() override;

    const TomeTip& Tip() const { return *m_currentTomeTip; }
    virtual void ShowPage();
    void ShowText();
    virtual void LeavePage() {}

private:
    bool IsUnder(engine::Vec2 finger) const;
    void ShowTurnedPage();
    void MakeRoom();
    void LeaveBoxToRead();

    std::shared_ptr<TomeTip> m_currentTomeTip;
    double m_shownSince = 0;
    bool m_hasLifted = false;   // the land
    bool m_hidesRow = false;    // of the screen's buttons
    bool m_isFingerDown = true; // one that was there before the tip isn't about it
};

} // namespace game
