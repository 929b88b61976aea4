#pragma once

namespace game {

class Component_MonsterHome;
class Monster;
enum class HomeEnterReasonID : int;

// Says which dragons rest, and when those who are rested come out again. An experiment chooses one of two.
class AMonsterBailiff {
public:
    virtual ~AMonsterBailiff() = default;

    // A dragon thinks what to do. False: it stays outside.
    virtual bool TrySleepBehaviour(Monster& dragon) = 0;
    virtual bool TrySendToRelax(Monster& dragon) = 0;
    static bool TrySendToSleep(Monster& dragon); // where it is its turn first

    virtual bool MayComeOut() const = 0; // else it relaxes inside
    virtual bool WandersAfterSleep() const = 0;
    // The player paid to wake so many. Returns how many of them may come out at once.
    virtual int MakeRoomFor(int sleepers) = 0;
    virtual void MakeRoomForRelaxer() = 0; // whom the player calls out

    // The home around the dragon goes away.
    virtual void LoseHome(Component_MonsterHome& home, Monster& dragon, HomeEnterReasonID reason) = 0;

protected:
    static bool MustSleep(const Monster& dragon);
    // False without a home.
    static bool Send(Monster& dragon, Component_MonsterHome* home, HomeEnterReasonID reason);
};

} // namespace game
