#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace game {

class Cell;
class DrawnObject;
class MatchObjectDefinition;
struct MergeCluster;
enum class GameActionTypeID : int;

// When hints come, and what they may show.
struct MergeHintConfig {
    bool Enabled = true;
    float Delay = 3;          // idle seconds before each hint
    float PractiseDelay = 10; // the same where the player knows how to merge, and wants to think
    float PuzzleDelay = 30;   // and once all levels that teach are behind him
    int LoopFor = 2;          // hints in a round
    bool EmptyCellsOnly = false;
    bool Merge5Only = false;
    bool IncludeDeadLand = true; // what lies there counts, too
    bool RequireDeadLand = false;
    bool ShowTwoSteps = true; // where nothing merges with one move, the first of two
    // Only of this kind, this chain, this category. Empty and ANY: of all.
    std::string PrefabName, ChainName;
    CategoryID Category = CategoryID::ANY;
};

// Shows a player who hasn't merged for a while where he could: a hand drags a pale copy beside the like
// objects, which lean towards it.
class HintController : public engine::Component {
    COMPONENT(HintController, engine::Component)
public:
    MergeHintConfig Config;

    void RestartHint();
    void ClearActiveHints();

    void OnEnabled() override;
    void Tick() override;
    void OnDisabled() override;

private:
    void OnGameAction(GameActionTypeID id, DrawnObject* object, int count);
    engine::Routine ShowHintSequence();

    struct Hint {
        engine::Ref<DrawnObject> moved;
        engine::Vec2 target;
        std::vector<engine::Ref<DrawnObject>> members; // none when it is only the first of two steps
        explicit operator bool() const { return bool(moved); }
    };
    engine::Routine ShowPlaceOf(const Hint& hint) const;
    engine::Routine ShowLastGoal();
    bool ExplainsGreyLand(const Hint& hint) const;
    engine::Routine Visualise(Hint hint);
    void LeanTowards(engine::Vec2 target, const DrawnObject& member);

    bool MayHint(const MatchObjectDefinition& kind) const;
    Hint FindHint() const;
    Hint FindHintAmong(const std::vector<DrawnObject*>& all) const;
    static Hint FindKey(const std::vector<DrawnObject*>& all);
    // `partners`: so many at least merge with what the hand moves.
    Hint FindHintAmong(const std::vector<DrawnObject*>& all, int partners) const;
    Hint FindMerge(std::vector<DrawnObject*> objects, int partners) const;
    Hint FindMergeWith(const MergeCluster& cluster, std::vector<DrawnObject*> others, int partners) const;
    Hint FindFirstStep(std::vector<DrawnObject*> objects) const;
    Cell* NearestPlaceToMerge(DrawnObject& moved, std::vector<Cell*> placements, int partners) const;
    bool WouldMerge(DrawnObject& moved, const Cell& target, int partners) const;

    bool m_isPlayerIdle = false, m_hasShownLastGoal = false;
};

} // namespace game
