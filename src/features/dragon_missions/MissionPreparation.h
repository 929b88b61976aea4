#pragma once

#include "features/dragon_missions/DragonMissionsManager.h"
#include "save/records/board/SaveData_DrawnObject.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// Who stands on the altars before a mission begins, and who might. Nothing of it is paid or kept until the
// start.
class MissionPreparation {
public:
    // One of the player's dragons, one for hire, or nobody.
    struct Choice {
        std::uint64_t own = 0;
        std::optional<DragonForHire> hired;

        explicit operator bool() const { return own != 0 || hired; }
        bool operator==(const Choice& other) const;
        const MatchObjectDefinition* Kind() const; // null: nobody
        int GemCost() const { return hired ? hired->GetPremiumCost() : 0; }
    };

    static constexpr int k_boosterPlaces = 3;

    explicit MissionPreparation(const std::string& missionId);

    const DragonMission& Mission() const { return m_mission; }
    const DragonMissionMasteryLevelConfig& Level() const { return m_level; }
    int Places() const { return int(assigned.size()); }

    std::vector<Choice> assigned;                       // by their altar
    int selectedPlace = -1;                             // of the altar for which somebody is chosen now
    Choice pending;                                     // for it
    std::vector<std::string> boosters{k_boosterPlaces}; // ids

    // The strongest of the player's with the altar's element, also those who can't go now.
    const std::vector<SaveData_DrawnObject>& Eligible(int place) const {
        return m_eligible[std::size_t(place)];
    }
    const std::vector<DragonForHire>& ForHire(int place) const { return m_forHire[std::size_t(place)]; }
    bool IsOnAnotherAltar(std::uint64_t dragon) const;

    void Select(int place); // who stands there is the choice, until it is changed
    void Deselect() { Select(-1); }
    int Confirm(); // the choice takes its place; the next free altar, or -1

    // Dragons of one element go where one is asked for, those of several where these are scarce; anybody
    // fills the rest.
    void Autofill();
    bool CanAutofill() const; // into something else

    DragonMissionParams Chosen() const;
    bool CanStart() const;
    bool IsFull() const;
    int AssignedPower() const; // without the altar for which somebody is chosen
    int PowerWithPending() const;
    int GemCost() const;

private:
    std::vector<std::uint64_t> FindBest() const; // by altar; 0 is nobody

    const DragonMission& m_mission;
    const DragonMissionMasteryLevelConfig& m_level;
    std::vector<std::vector<SaveData_DrawnObject>> m_eligible;
    std::vector<std::vector<DragonForHire>> m_forHire;
};

} // namespace game
