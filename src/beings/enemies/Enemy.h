#pragma once

#include "beings/Being.h"

namespace game {

class EnemyDefinition;

// A zomblin. It can't sleep for all the hammering, so it breaks what is loud and drains the land. Who beats
// it does it a favour: it falls asleep.
class Enemy : public Being {
    COMPONENT(Enemy, Being)

public:
    engine::Ref<engine::Object> EyesEvil; // shown while it is up to something
    FIELDS(Enemy, EyesEvil)

    const EnemyDefinition* EnemyDef() const; // null while it has none
    bool IsAnEnemy() const override { return true; }
    static bool MayDoHarm(); // not in the camp, and nowhere once the level has ended
    static int GetNumLivingEnemies() { return int(ObjectsOfCategory(CategoryID::Zomblins).size()); }

    void SpawnInit(); // it has just come out, and looks about for a while
    void SetToIdle() override;
    void Tapped() override; // sends a dragon at it
    void DoubleTapped() override;

    void SetUpOnCreate() override;
    void MainInitialization() override;
    void DieFromNoHP() override;
    void DropLootAndGo(); // once it sleeps

protected:
    void Think() override;

private:
    void ChooseAnAction();
    void ChooseBenignAction();
    bool TryInitiateEvilAction();
    bool TrySetToBreakSomething();
    bool TrySetToKillTile();
    void FallAsleep();

    bool m_justCame = false;
};

} // namespace game
