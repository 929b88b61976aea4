#pragma once

#include "board/objects/ItemSource.h"
#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// A bubble that holds other objects until it is tapped.
class LootOrb : public engine::Component {
    COMPONENT(LootOrb, engine::Component)

public:
    static DrawnObject* Create(std::vector<std::string> kindsInside, const ItemSource& source);
    // At the object's place, with the same kind inside. The caller removes the object.
    static DrawnObject* CreateFromInstance(DrawnObject& object, bool playSound);

    void AddTreasure(const std::string& kind) { m_inside.push_back(kind); }
    const std::vector<std::string>& Inside() const { return m_inside; }
    void Open(); // everything inside flies to free places, and the orb goes

private:
    std::vector<std::string> m_inside;
};

} // namespace game
