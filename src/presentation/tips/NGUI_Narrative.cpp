/*
 * Shows a page of a conversation on the side of whoever speaks, then lets the base class fill in
 * that side's character and message.
 */
#include "presentation/tips/NGUI_Narrative.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(NGUI_Narrative)

void NGUI_Narrative::ShowPage() {
    const std::string name = Tip().CurrentStep().Speaker();
    const auto known = std::ranges::find(m_charNames, name);
    // A new speaker gets the index he is about to be stored at. With two sides the third speaker
    // has index 2 and shares side 0.
    const std::size_t side = std::size_t(known - m_charNames.begin());
    if (known == m_charNames.end()) m_charNames.push_back(name);
    for (std::size_t i = 0; i < Sides.size(); ++i)
        UIUtils::SafeSetActive(Sides[i].Root, i == side % Sides.size());
    if (!Sides.empty()) {
        DrawnSpeaker = Sides[side % Sides.size()].Character;
        TextLabel = Sides[side % Sides.size()].Message;
    }
    UGUI_TomeTip::ShowPage();
}

} // namespace game
