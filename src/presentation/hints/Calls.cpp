#include "presentation/hints/Calls.h"

#include "board/objects/DrawnObject.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/goals/Goal.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTipManager.h"

#include <algorithm>
#include <functional>

namespace game {

bool Calls::IsCampBelow(int stars) {
    return Game::TutorialOn && Game::InHomeCampArea() &&
           Game::CurrentLevel()->Data->GoalsCompleteInAllChains() < stars;
}

bool Calls::IsFirstDragonToCome() {
    if (!Game::InHomeCampArea()) return false;
    const LevelData::Goals goals = Game::CurrentLevel()->Data->AllStarGoals();
    return !goals.empty() && !goals.front()->Complete;
}

bool Calls::IsGuideLeading() {
    return Game::TutorialOn && Game::InHomeCampArea() &&
           (IsFirstDragonToCome() || TomeTipManager::AnyTutorialShowing() ||
            Component_FogArea::AnyCallsForTap());
}

bool Calls::IsTaken() {
    constexpr int k_knowsHisCamp = 10;
    return IsGuideLeading() ||
           (IsCampBelow(k_knowsHisCamp) &&
            (BouncingArrow::IsAnyShown() ||
             std::ranges::any_of(DrawnObject::All(), std::mem_fn(&DrawnObject::HasTapArrow))));
}

} // namespace game
