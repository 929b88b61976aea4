#pragma once

#include "presentation/UGUI_TomeTip.h"

namespace game {

struct NarrativeSide {
    engine::Ref<engine::Object> Root;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Character;
    engine::Ref<engine::Label> Message;
    FIELDS(NarrativeSide, Root, Character, Message)
};

// A conversation: each who speaks has a side of his own, in the order in which they first say something.
class NGUI_Narrative : public UGUI_TomeTip {
    COMPONENT(NGUI_Narrative, UGUI_TomeTip)
public:
    std::vector<NarrativeSide> Sides;
    FIELDS_WITH_BASE(NGUI_Narrative, UGUI_TomeTip, Sides)

protected:
    void ShowPage() override;

private:
    std::vector<std::string> m_charNames;
};

} // namespace game
