#pragma once

#include "beings/homes/AMonsterBailiff.h"

namespace game {

// Who is rested comes out, however many are there. Some of them go back inside by and by.
class LegacyMonsterBailiff : public AMonsterBailiff {
public:
    bool TrySleepBehaviour(Monster& dragon) override;
    bool TrySendToRelax(Monster& dragon) override;
    bool MayComeOut() const override { return true; }
    bool WandersAfterSleep() const override;
    int MakeRoomFor(int sleepers) override;
    void MakeRoomForRelaxer() override {}
    void LoseHome(Component_MonsterHome& home, Monster& dragon, HomeEnterReasonID reason) override;
};

} // namespace game
