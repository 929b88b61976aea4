/*
 * Holds the number of dragons on the board to a limit. A dragon that thinks while the board is
 * over it vanishes straight into the best home, to sleep if it must and else to relax; otherwise
 * tired ones are sent to bed by an action. When the player calls dragons out, those with the least
 * energy are sent in first, by the same teleport.
 */
#include "beings/homes/HardcapMonsterBailiff.h"

#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "beings/homes/MonsterHomeManager.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/object/Template.h"
#include "presentation/FloatingText.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

bool HardcapMonsterBailiff::TrySleepBehaviour(Monster& dragon) {
    if (Monster::IsBoardOverActiveMonsterLimit())
        return TryTeleport(dragon, MustSleep(dragon) ? HomeEnterReasonID::Sleep : HomeEnterReasonID::Relax);
    if (MustSleep(dragon)) return TrySendToSleep(dragon);
    return DebugSwitches::ForceAllMonstersToRelax && TrySendToRelax(dragon);
}
bool HardcapMonsterBailiff::TrySendToRelax(Monster& dragon) {
    return Send(dragon, MonsterHomeManager::GetBestHome(), HomeEnterReasonID::Relax);
}

bool HardcapMonsterBailiff::TryTeleport(Monster& dragon, HomeEnterReasonID reason) {
    Component_MonsterHome* home = MonsterHomeManager::GetBestHome();
    if (!home) return false;
    const engine::Vec3 place = dragon.DrawnObjectPosition();
    FloatingText::CreateInfoText(Localization::Translate("Dialogs/Max_Concurrent_Dragons_Feedback_1"),
                                 InfoTextColorID::Blue, dragon);
    engine::Template::CreateAt("ParticleRoot_MaxDragonsReached", place);
    AudioManager::PlayAt(SoundClipId::SFX_UnSummonDragon, nullptr, place);
    // Comes after the effects, which belong where the dragon stood.
    home->EnterHome(dragon, reason);
    return true;
}

bool HardcapMonsterBailiff::MayComeOut() const {
    return Monster::CanExitOnToBoard();
}

int HardcapMonsterBailiff::MakeRoomFor(int sleepers) {
    // With a limit of 10, 12 woken and 4 slots left, 10 may leave, and the 6 with the least energy
    // go in for them.
    const int leaving = std::min(sleepers, Monster::MaxActiveMonsters());
    for (Monster* tired : Monster::GetLowestEnergyDragons(leaving - Monster::MonsterSlotsLeftBeforeCap()))
        TryTeleport(*tired, HomeEnterReasonID::Relax);
    return leaving;
}
void HardcapMonsterBailiff::MakeRoomForRelaxer() {
    constexpr int k_lowestStaminaSelectionAmount = 5;
    if (MayComeOut()) return;
    // Picks one of the five weakest by chance. If there is none, nobody is sent in.
    if (Monster* tired =
            Globals::RandomElement(Monster::GetLowestEnergyDragons(k_lowestStaminaSelectionAmount)))
        TryTeleport(*tired, HomeEnterReasonID::Relax);
}

void HardcapMonsterBailiff::LoseHome(Component_MonsterHome&, Monster& dragon, HomeEnterReasonID reason) {
    MonsterHomeManager::RelocateToRandomHome(dragon, reason);
}

} // namespace game
