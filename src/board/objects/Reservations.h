#pragma once

#include "engine/object/Ref.h"

#include <vector>

namespace game {

class DrawnObject;
class Monster;
enum class AutonomyLevelID : int;

// Who uses a board object at present, and who of them harvests it. They may end without a word.
class Reservations {
public:
    explicit Reservations(DrawnObject& object) : m_object(object) {}

    void Add(DrawnObject& user) { m_users.emplace_back(&user); }
    void Release(const DrawnObject& user);
    bool HasUsers() const;
    bool Has(const DrawnObject& user) const;

    int Harvesters() const;
    // Who comes on the player's order may take the place of one who came by itself.
    bool HasSlotFor(AutonomyLevelID autonomy) const;
    bool TryAddHarvester(Monster& harvester);
    void ReleaseHarvester(const Monster& harvester);

private:
    bool HasFreeSlot() const;
    void DisplaceOne();

    DrawnObject& m_object;
    std::vector<engine::Ref<DrawnObject>> m_users;
    std::vector<engine::Ref<Monster>> m_harvesters;
};

} // namespace game
