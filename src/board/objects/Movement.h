#pragma once

#include "engine/base/Math.h"
#include "engine/object/Ref.h"

#include <functional>
#include <vector>

namespace engine {
class Object;
}

namespace game {

class DrawnObject;
class MetaCell;

// How a board object comes to where it shall be: to cells from which others give way, over the board, or into
// the interface.
class Movement {
public:
    explicit Movement(DrawnObject& object) : m_object(object) {}

    // --- To cells ---

    void HeadFor(const MetaCell& target, bool showsArrow = false);
    void Land();
    void Settle(); // the player let go of it
    bool TryPushOthersAway();
    void ReturnFromBadPlace();
    void FindNewPlaceNear(MetaCell formerPlace); // in a loot orb, when the board is full
    bool SwapCellsWith(DrawnObject& other);
    void ReleasePushed();

    // --- Elsewhere ---

    void HeadOffGridFor(engine::Vec2 place, bool byPlayer);
    engine::Vec2 PlaceOffGrid() const; // where it is, or will be when it has flown there
    void FlyInto(engine::Object* widget, std::function<void()> whenThere);

    void Update(); // each frame, until it is there

    bool CountsMoodPoints() const; // in the room where its cells are

    bool fallsFromHand = false; // dust rises when it lands
    bool isDragEnabled = true;
    engine::Vec3 lastPlace; // in the frame before

private:
    void UpdateToCell();
    void UpdateOffGrid();
    void UpdateToInterface();
    bool CanTake(const MetaCell& target) const;
    MetaCell FreePlaceNear(const MetaCell& around, int radius = -1) const;
    void TellMoveBetweenRooms(const MetaCell& from) const;
    void ShowWhoGivesWay();

    DrawnObject& m_object;
    std::vector<engine::Ref<DrawnObject>> m_pushed; // they give way if it is dropped now
    engine::Vec2 m_offGridTarget;
    bool m_isSentByPlayer = false; // off the grid
    bool m_gaveWay = false;        // and is on its way to another place
    engine::Ref<engine::Object> m_widget;
    std::function<void()> m_whenInWidget;
};

} // namespace game
