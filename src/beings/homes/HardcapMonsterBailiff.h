#pragma once

#include "beings/homes/AMonsterBailiff.h"

namespace game {

// Never lets more dragons out than may be there at once. Those that are too many vanish into a home.
class HardcapMonsterBailiff : public AMonsterBailiff {
public:
    bool TrySleepBehaviour(Monster& dragon) override;
    bool TrySendToRelax(Monster& dragon) override;
    bool MayComeOut() const override;
    bool WandersAfterSleep() const override { return true; }
    int MakeRoomFor(int sleepers) override;
    void MakeRoomForRelaxer() override;
    void LoseHome(Component_MonsterHome& home, Monster& dragon, HomeEnterReasonID reason) override;

private:
    static bool TryTeleport(Monster& dragon, HomeEnterReasonID reason);
};

} // namespace game
