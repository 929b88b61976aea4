/*
 * Checks the player that plays by itself: which merge it picks, and how it gets on in a whole
 * level. The choice is tested on a small board with nothing else on it, the rest in a real level
 * with tutorials off.
 */
#include "features/debug/AutoMergeUtility.h"

#include "assembly/StartUp.h"
#include "config/switches/DebugSwitches.h"
#include "features/debug/AutoPlayActions.h"
#include "game/Game.h"
#include "levels/WindLoot.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

using namespace AutoPlayActions;

class AutoPlayChoice : public ObjectFixture {};

// Two flowers stand corner to corner: of the two tiles beside both, a rock lies on one.
TEST_F(AutoPlayChoice, NothingIsDroppedOnARock) {
    Open(5, 5);
    // The flowers at (1,1) and (2,2) have (2,1) and (1,2) beside both of them; the third at (4,4)
    // is the one to be moved. With the rock on (2,1), only (1,2) is left.
    for (const auto& [x, y] : {std::pair(1, 1), {2, 2}, {4, 4}}) Put("Dreamflower_1", x, y);
    Put("Rock", 2, 1);
    Run(1);
    // Asked many times, since a choice among equals could hit the right tile by luck.
    for (int i = 0; i < 20; ++i) {
        const PossibleAction merge = FindBestMergeInLevel(FindAllMergeableGroups());
        ASSERT_TRUE(merge);
        EXPECT_EQ(merge->MoveTarget, Board::Instance()->GetCell(1, 2));
    }
}

class AutoPlay : public GameTest {};

TEST_F(AutoPlay, ALevelThatIsPlayedPassesItsOwnChecks) {
    // Switched on before StartUp, so the checks run from the beginning; what they find goes to the
    // log, which is searched below.
    DebugSwitches::CheckErrors_ThisIsASlowOperation = true;
    Game::TutorialOn = false;
    StartUp("Level_Grasslands_5");
    Run(1);
    AutoMergeUtility::AutoPlayLevel();
    Run(60);
    for (const char* fault : {"it doesn't belong", "No finger", "uses this already", "it doesn't use"})
        EXPECT_EQ(LogText().find(fault), std::string::npos) << fault;
}

TEST_F(AutoPlay, WhatTheWindCarriesIsCaught) {
    Game::TutorialOn = false;
    StartUp("Level_Grasslands_5");
    Run(1);
    DrawnObject* gift = DrawnObject::Create("Magic_Coin_2_Root", ItemSource::Untracked);
    gift->Owner()->Add<Component_WindCarried>()->Init(0);
    gift->SetRootPosition(Board::Instance()->Center().x, Board::Instance()->Center().y);
    AutoMergeUtility::AutoPlayLevel();
    // The reference turns false once the component is gone, so the loop ends as soon as the gift
    // is caught, or after 30 seconds.
    const engine::Ref<Component_WindCarried> wind = gift->Get<Component_WindCarried>();
    for (int second = 0; second < 30 && wind; ++second) Run(1);
    EXPECT_FALSE(wind);
}

} // namespace
} // namespace game
