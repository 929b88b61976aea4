#pragma once

#include "presentation/UGUI_TomeTip.h"

namespace game {

class Component_RegisterObject;

// Where speaker and text of a page stand, in units from the middle of the screen, or from what the page
// points at. Zero leaves them where they are.
struct TomeTipPagePlace {
    engine::Vec2 Dragon, Textbox;
    bool ShowsSpeechTip = false, ShowsArrow = false;
    engine::Vec2 SpeechTip;       // in the text's box
    std::string HUDIconPivotName; // the registered object that the arrow points at
    FIELDS(TomeTipPagePlace, Dragon, Textbox, ShowsSpeechTip, ShowsArrow, SpeechTip, HUDIconPivotName)
};
struct UGUI_CustomTomeTip_MovePositions {
    std::vector<TomeTipPagePlace> MovePositions; // one for each page
    FIELDS(UGUI_CustomTomeTip_MovePositions, MovePositions)
};

// A tip whose speaker flies from place to place and points things out. The places stand in content/data,
// under the tip's Cinematics_ID. Who presses the button that the last page points at has understood.
class UGUI_CustomTomeTip : public UGUI_TomeTip {
    COMPONENT(UGUI_CustomTomeTip, UGUI_TomeTip)
public:
    float _speakerLerpDuration = 2;
    engine::Ref<engine::Object> SpeakerPosition, TextBoxPosition;
    engine::Ref<engine::Object> SpeechTip, TooltipArrow; // in the text's box
    FIELDS_WITH_BASE(UGUI_CustomTomeTip, UGUI_TomeTip, _speakerLerpDuration, SpeakerPosition, TextBoxPosition,
                     SpeechTip, TooltipArrow)

protected:
    void Fill(const TomeTipDefinition& definition) override;
    void ShowPage() override;
    void LeavePage() override;

private:
    void Arrive(const TomeTipPagePlace& place);
    engine::Vec2 Origin() const;
    engine::Vec2 KeepOnScreen(engine::Vec2 textBox) const;

    std::shared_ptr<const UGUI_CustomTomeTip_MovePositions> m_places;
    engine::Ref<Component_RegisterObject> m_pointedObject;
};

} // namespace game
