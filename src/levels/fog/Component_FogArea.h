#pragma once

#include "data/time/Timer.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "levels/fog/FogGroupID.h"

#include <optional>
#include <vector>

namespace game {

class DrawnObject;
class FogMap;
class Goal;
enum class GameActionTypeID : int;
struct IntCoordinate2D;

// One area of fog. A key opens it, or a goal, after which it waits for a tap. It clears a piece at a time,
// under which the board makes the land.
class Component_FogArea : public engine::Component {
    COMPONENT(Component_FogArea, engine::Component)

public:
    void Init(FogMap& map, FogGroupID group);
    void Add(DrawnObject& piece);
    void LockInFinalPosition();

    // Its sign shows only while the fog touches open land.
    void SetVisibilityBasedOnNeighbors();
    void UpdateCountText(); // how far its goal is
    void GoalComplete();
    void Tapped();
    void Unfog();
    bool IsAnyPremiumType() const; // money opens it
    bool IsBought() const;
    void RemindOfSign();                // after a restart, until he has opened his first clouds
    static bool AnyCallsForTap();       // the tutor speaks of its sign: other arrows wait
    DrawnObject* PieceToOpenBy() const; // a tap on it opens the area; null: its goal isn't met yet

    void Tick() override;
    void AfterTick() override;

private:
    static constexpr float k_fogHealDelay = 0.2f;
    static constexpr float k_meterOffset = -1.45f; // below its sign

    // Land that is sold for money. The shop defines these.
    static bool WasBought(GameActionTypeID land);
    static void OfferLand(GameActionTypeID land, bool goalsAreMet);
    static void LandCanBeBought(GameActionTypeID land); // from now on

    bool TouchesLand() const;
    bool OpensNext() const;
    void ShowGoal(bool show);
    void ExplainSign();
    void CallForTap();
    engine::Rect HiddenLand() const;
    void GlideThere();
    void GlideBack() const;
    void UnfogATile();
    void Clear(DrawnObject& piece);
    DrawnObject* TakeFogAt(const IntCoordinate2D& square); // null when it has none there
    void DestroyFogArea();

    FogMap* m_map = nullptr;
    Goal* m_fogGoal = nullptr; // null: a key opens it
    FogGroupID m_fogGroup = FogGroupID::NONE;
    std::vector<engine::Ref<DrawnObject>> m_fog; // in the order in which they clear
    Timer m_healDelayTimer{k_fogHealDelay};
    bool m_inCompletionPhase = false;
    engine::Rect m_land;                    // that it hid, when it began to open
    std::optional<engine::Vec2> m_cameFrom; // the view goes back there
    engine::Ref<DrawnObject> m_gate;        // it lay under this fog
};

} // namespace game
