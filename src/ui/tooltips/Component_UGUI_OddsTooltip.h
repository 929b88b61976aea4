#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "ui/tooltips/LootInfo.h"
#include "ui/tooltips/UGUITooltip.h"

namespace game {

// A card with the odds of a surprise.
class Component_UGUI_OddsTooltip final : public UGUITooltip {
    COMPONENT(Component_UGUI_OddsTooltip, UGUITooltip)
public:
    engine::Ref<engine::Label> GuaranteedReward, ItemsLabel;
    engine::Ref<engine::ListView> Items;
    FIELDS(Component_UGUI_OddsTooltip, GuaranteedReward, ItemsLabel, Items)

    void Show(const LootInfo& info, engine::Vec2 place); // beside a point of the UI's world
};

class Component_UGUI_OddsTooltipItem final : public engine::Component {
    COMPONENT(Component_UGUI_OddsTooltipItem, engine::Component)
public:
    engine::Ref<engine::Label> Probability, Label;
    FIELDS(Component_UGUI_OddsTooltipItem, Probability, Label)

    void SetData(const LootInfoItem& item);
};

} // namespace game
