#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Button;
class Label;
class Object;
} // namespace engine

namespace game {

class Component_NGUI_DrawnObjectIcon;
class MatchObjectDefinition;

// One of the rewards that there may be. Those that this player can't get yet are grey.
class Component_NGUI_RewardScrollItem : public engine::Component {
    COMPONENT(Component_NGUI_RewardScrollItem, engine::Component)
public:
    engine::Ref<engine::Button> m_button;
    engine::Ref<Component_NGUI_DrawnObjectIcon> m_drawnRewardItemIcon;
    engine::Ref<engine::Label> m_itemName, m_itemLevel, m_itemDesc, m_rarity;
    engine::Ref<engine::Object> m_redX, m_greenCheck, m_eliteStars, m_exaltedStars, m_eliteOnly,
        m_exaltedOnly;
    FIELDS(Component_NGUI_RewardScrollItem, m_button, m_drawnRewardItemIcon, m_itemName, m_itemLevel,
           m_itemDesc, m_rarity, m_redX, m_greenCheck, m_eliteStars, m_exaltedStars, m_eliteOnly,
           m_exaltedOnly)

    // Tier 1 is for the elite, 2 for the exalted.
    void SetInfo(const MatchObjectDefinition& kind, int tier, bool enabled);
};

} // namespace game
