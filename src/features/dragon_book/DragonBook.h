#pragma once

#include "beings/dragons/DragonBreed.h"
#include "save/records/features/SaveData_DragonBook.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
class MatchObjectDefinition;

// A dragon or an egg on the board.
struct DragonBookItem {
    std::uint64_t guid = 0;
    const MatchObjectDefinition* kind = nullptr;
    bool isDragon = false;
    bool isOnMission = false;
    std::string name; // "" for a dragon without one
    int merge = 0;    // so many of its kind can merge now: 5, 3 or 0
};

struct DragonBookTab {
    DragonBreed breed;
    std::string egg; // a template
    bool isDiscovered = false;
    bool isSeen = false;               // the player has opened it since
    std::vector<DragonBookItem> items; // eggs first, then by level

    int DragonPower() const;
    bool CanMerge() const;                  // as many as the player waits for
    std::vector<int> CountPerLevel() const; // an egg counts for the level below
};

// All breeds of dragons, and who lives here now. Which breeds the player knows and has looked at is saved.
class DragonBook {
public:
    // Null for what the book doesn't show.
    static const DragonBreed* BreedOf(const DrawnObject& object);

    void Load();    // what the player knows
    void Refresh(); // who lives here now

    const std::vector<DragonBookTab>& Tabs() const { return m_tabs; } // those that are known come first
    const DragonBookTab* Find(const std::string& breedId) const;
    void SetSeen(const std::string& breedId);

    // Merges it with others of its kind, wherever they are and whatever they do. False, and nothing changes,
    // when there are too few.
    static bool TryMerge(std::uint64_t guid, int count);

private:
    DragonBookTab* FindTab(const std::string& breedId);
    void AddTab(const DragonBreed& breed);

    SaveData_DragonBook m_marks;
    std::vector<DragonBookTab> m_tabs;
};

} // namespace game
