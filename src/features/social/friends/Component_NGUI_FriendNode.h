#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace game {

class Portrait;

// The faces of friends under the furthest level that they have reached, like cards in a hand. A tap spreads
// them.
class Component_NGUI_FriendNode : public engine::Component {
    COMPONENT(Component_NGUI_FriendNode, engine::Component)
public:
    std::string framePrefab = "widgets/Portrait";
    float size = 40, collapsedDistance = 8, expandedDistance = 35;
    FIELDS(Component_NGUI_FriendNode, framePrefab, size, collapsedDistance, expandedDistance)

    static void ShowAll(); // on the world map

    void Init(const std::vector<std::string>& pictures);
    void OnNodeTapped();
    METHODS(Component_NGUI_FriendNode, OnNodeTapped)

private:
    engine::Vec2 PlaceOf(std::size_t face) const;

    std::vector<engine::Ref<Portrait>> m_faces;
    bool m_isExpanded = false;
};

} // namespace game
