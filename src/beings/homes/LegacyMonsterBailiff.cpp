/*
 * Sends tired dragons to sleep and, now and then, others to relax in a random home when the board
 * has as many active dragons as it may. The debug switch makes every dragon that isn't tired
 * relax.
 */
#include "beings/homes/LegacyMonsterBailiff.h"

#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "beings/homes/MonsterHomeManager.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"

#include <algorithm>

namespace game {

bool LegacyMonsterBailiff::TrySleepBehaviour(Monster& dragon) {
    constexpr float k_relaxChanceWhenBoardTooFullOfMonsters = 0.33f;
    if (MustSleep(dragon)) return TrySendToSleep(dragon);
    // The chance is drawn only with the switch off and the board at its limit, as the operators
    // stop early.
    const bool relaxes =
        DebugSwitches::ForceAllMonstersToRelax || (Monster::IsBoardAtOrOverActiveMonsterLimit() &&
                                                   Globals::Chance(k_relaxChanceWhenBoardTooFullOfMonsters));
    return relaxes && TrySendToRelax(dragon);
}
bool LegacyMonsterBailiff::TrySendToRelax(Monster& dragon) {
    return Send(dragon, MonsterHomeManager::GetRandomHome(), HomeEnterReasonID::Relax);
}

bool LegacyMonsterBailiff::WandersAfterSleep() const {
    return Monster::IsBoardOverActiveMonsterLimit();
}
int LegacyMonsterBailiff::MakeRoomFor(int sleepers) {
    constexpr int k_maxExitCountOnWake = 4;
    // 7 sleepers give 4, 2 give 2.
    return std::min(sleepers, k_maxExitCountOnWake);
}

void LegacyMonsterBailiff::LoseHome(Component_MonsterHome& home, Monster& dragon, HomeEnterReasonID reason) {
    home.ExitHome(dragon, ExitHomeMovementTypeID::SwoopToAnywhere, reason == HomeEnterReasonID::Relax);
}

} // namespace game
