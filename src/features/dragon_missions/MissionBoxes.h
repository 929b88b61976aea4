#pragma once

#include "engine/base/Enum.h"
#include "save/records/features/SaveData_DragonMissions.h"

#include <string>
#include <vector>

namespace game {

// The boxes that dragons brought home, and what the player has found in them so far. Whichever he opens, the
// free rewards come in their order. After the last of these the others show what they hold, and it can be
// bought.
class MissionBoxes {
public:
    using Reward = SaveData_DragonMissionReward;

    ENUM_IN_CLASS(State, int, Hidden = 0, Revealed, Premium, Purchased, Locked)

    explicit MissionBoxes(const SaveData_DragonMissionInstance& mission) : m_mission(mission) {}

    int Count() const;
    int FreeLeft() const;
    int Bought() const;
    State StateOf(int box) const;
    const Reward* RewardIn(int box) const; // null: nobody knows yet
    std::vector<Reward> Taken() const;     // the free ones and what was bought

    int GemCost() const; // of the next one

    // Each is stored at once. False: there is nothing to open or buy, or too few gems.
    static bool Open(const std::string& missionId, int box);
    static bool Buy(const std::string& missionId, int box);

private:
    const std::vector<int>& Touched() const { return m_mission.InProgressRewardScreen.RevealedSlots; }
    int TurnOf(int box) const; // -1: it wasn't touched

    const SaveData_DragonMissionInstance& m_mission;
};

// To the camp, in one bubble. False: none of them is an object.
bool GiveMissionRewards(const std::vector<SaveData_DragonMissionReward>& rewards);

} // namespace game
