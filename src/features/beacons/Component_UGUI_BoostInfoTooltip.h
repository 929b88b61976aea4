/*
 * Declares a tooltip with two labels, whose Show takes a boost besides position and alignment.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "ui/tooltips/UGUITooltip.h"

namespace game {

// Declared without its values, which is enough to pass it on.
enum class SeasonQuestRewardType : int;

// What one of the season's boosts does.
class Component_UGUI_BoostInfoTooltip final : public UGUITooltip {
    COMPONENT(Component_UGUI_BoostInfoTooltip, UGUITooltip)
public:
    engine::Ref<engine::Label> LabelBoostName, LabelDescription;
    FIELDS(Component_UGUI_BoostInfoTooltip, LabelBoostName, LabelDescription)

    void Show(SeasonQuestRewardType boost, float x, float y, RectTransformPresets alignment);
};

} // namespace game
