#pragma once

#include "beings/homes/HomeEnterReasonID.h"
#include "board/objects/ObjectPart.h"
#include "data/time/TimeStamp.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace engine {
class ParticleSystem;
}

namespace game {

class Component_DragonSleepControl;
class Component_ProgressMeterRider;
class Monster;
enum class SoundClipId : int;

ENUM(ExitHomeMovementTypeID, int, OverlapHome = 0, SwoopNearby, SwoopToAnywhere)

// Makes a board object a home for dragons. The tired ones sleep, one after the other and also while the game
// is closed; the rested ones relax until there is room for them outside.
class Component_MonsterHome : public engine::Component, public ObjectPart {
    COMPONENT(Component_MonsterHome, engine::Component)

public:
    engine::Ref<engine::Object> Door, Chimney;
    FIELDS(Component_MonsterHome, Door, Chimney)

    engine::Vec2 DoorStep() const; // before the door, where dragons go in and come out

    // Who is inside, in the order in which they came. The first sleeper is the one whose sleep runs.
    std::vector<Monster*> Sleepers, Relaxers;

    float SleepSeconds() const; // of one dragon, whatever shortens it
    int SecondsLeft() const;    // until the first sleeper wakes; 0 when none sleeps
    float GetSleepSecondsLeftForAllOccupants() const;
    Monster* GetBestMonster() const; // whom to wake first: the one that can do most; or null

    // From now on the dragon is off the board.
    void EnterHome(Monster& dragon, HomeEnterReasonID reason);
    // And on it again.
    void ExitHome(Monster& dragon, ExitHomeMovementTypeID movement, bool setToWander);
    void Leave(Monster& dragon); // for those who do something else now, wherever they are
    void Empty();                // the home goes away
    // A dragon that is being restored: into the home in which it was saved, if there is one.
    static void TryGoBackInside(Monster& dragon, std::uint64_t guid);

    // --- Getting them out. Who finds no room outside relaxes ---

    void Tapped(); // by the player: one that relaxes comes out; with gems those who sleep
    Monster* EjectARelaxer(bool forceEject); // or null: nobody relaxes, or there is no room
    std::vector<Monster*> Wake_N_Sleepers(int numToWake, int bonusEnergy); // they stay inside
    int WakeAllSleepers();
    void WakeDragonAfterVideoReward(Monster& dragon);
    int GetSpeedUpCost() const; // of waking all now, in gems; 0 when none sleeps
    void AskToWakeAllForGems();

    void CatchUp(); // on the time in which nobody looked

    void BeginOnFirstFrame() override;
    void Tick() override;
    void OnDestroyed() override;
    void SaveTo(SaveData_DrawnObject& saved) const override;
    void RestoreFrom(const SaveData_DrawnObject& saved) override;
    void Describe(std::string& text) const override;
    void OnSelected() override;

private:
    engine::Vec2 BesideTheHouse() const;
    void Admit(Monster& dragon, HomeEnterReasonID reason);
    void Wake(Monster& dragon, int bonusEnergy, ExitHomeMovementTypeID movement, bool setToWander);
    void WakeAllForGems(int agreedCost);
    static int GetNewPlayerBonusEnergyForSingleDragon();
    void PlayDoorSound(SoundClipId clip);
    void ShowSleepGameTips() const;

    void UpdateSleep();
    void UpdateProgressMeter();
    void UpdateParticles();
    void UpdateSleepControl();

    std::optional<TimeStamp> m_sleepEnds; // of the first sleeper
    engine::Ref<Component_ProgressMeterRider> m_sleepBar;
    engine::Ref<Component_DragonSleepControl> m_sleepControl;
    engine::Ref<engine::ParticleSystem> m_zzzParticles, m_chimneySmoke;
    float m_lastDoorSound = -1;
};

} // namespace game
