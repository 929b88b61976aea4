#include "levels/ScoreBackdrop.h"

#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "game/Game.h"
#include "levels/Level.h"

namespace game {

REGISTER_COMPONENT(ScoreBackdrop)

void ScoreBackdrop::Tick() {
    auto* picture = Get<engine::Picture>();
    if (!picture || !Game::CurrentLevel() || !Game::CurrentLevel()->LoadComplete) return;
    picture->SetAlpha(Game::InAnEventArea_Type2_ScorePuzzle() ? eventLevelAlpha : normalAlpha);
    SetEnabled(false);
}

} // namespace game
