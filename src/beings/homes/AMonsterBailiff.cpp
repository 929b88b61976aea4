/*
 * Common ground for the bailiffs: decides whether a dragon must sleep, and sends it to a home by
 * starting a RestAction there.
 */
#include "beings/homes/AMonsterBailiff.h"

#include "beings/actions/RestAction.h"
#include "beings/dragons/Monster.h"
#include "beings/homes/MonsterHomeManager.h"
#include "config/switches/DebugSwitches.h"

namespace game {

bool AMonsterBailiff::Send(Monster& dragon, Component_MonsterHome* home, HomeEnterReasonID reason) {
    // Null starts nothing, and the pointer itself becomes the result.
    if (home) dragon.Start<RestAction>(dragon, *home, reason);
    return home;
}
bool AMonsterBailiff::MustSleep(const Monster& dragon) {
    return DebugSwitches::ForceAllMonstersToSleep || dragon.IsTired();
}
bool AMonsterBailiff::TrySendToSleep(Monster& dragon) {
    return Send(dragon, MonsterHomeManager::GetBestHome(), HomeEnterReasonID::Sleep);
}

} // namespace game
