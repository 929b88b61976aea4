/*
 * Keeps two lists of weak references: who uses an object, and which dragons harvest it. Users that
 * have ended stay listed as dead references, so counts skip them. HasSlotFor only asks, while
 * TryAddHarvester makes room if it must, reserves the object and then lists the harvester.
 */
#include "board/objects/Reservations.h"

#include "beings/dragons/Monster.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

#include <algorithm>

namespace game {

template <class User> static int CountLiving(const std::vector<engine::Ref<User>>& users) {
    return int(std::ranges::count_if(users, [](const engine::Ref<User>& user) { return bool(user); }));
}
// Takes out one entry at most, so a user added twice must be released twice. An unknown user
// changes nothing.
template <class User> static void EraseOne(std::vector<engine::Ref<User>>& users, const User& user) {
    const auto found = std::ranges::find_if(users, [&](const auto& other) { return other.Get() == &user; });
    if (found != users.end()) users.erase(found);
}

bool Reservations::HasUsers() const {
    return CountLiving(m_users) > 0;
}
bool Reservations::Has(const DrawnObject& user) const {
    return std::ranges::any_of(m_users, [&](const auto& other) { return other.Get() == &user; });
}
void Reservations::Release(const DrawnObject& user) {
    EraseOne(m_users, user);
}

int Reservations::Harvesters() const {
    return CountLiving(m_harvesters);
}
bool Reservations::HasFreeSlot() const {
    return Harvesters() < m_object.Definition->MaxConcurrentHarvesters;
}
bool Reservations::HasSlotFor(AutonomyLevelID autonomy) const {
    // With a limit of 2 and both slots taken, a dragon sent by the player still gets a yes if one
    // of the two came by itself.
    return HasFreeSlot() || (autonomy == AutonomyLevelID::UserDirected &&
                             std::ranges::any_of(m_harvesters, [](const engine::Ref<Monster>& harvester) {
                                 return harvester && harvester->AutonomyLevel == AutonomyLevelID::Autonomous;
                             }));
}

void Reservations::DisplaceOne() {
    const auto harvesters = m_harvesters; // one that stops leaves the list
    for (const engine::Ref<Monster>& harvester : harvesters)
        if (harvester && harvester->AutonomyLevel == AutonomyLevelID::Autonomous &&
            harvester->SetToIdleIfInterruptible(false))
            return;
}

bool Reservations::TryAddHarvester(Monster& harvester) {
    if (!HasFreeSlot()) DisplaceOne();
    // The slot is checked first, so no reservation is made when nobody could be displaced. That
    // can happen even after HasSlotFor said yes, since a harvester may refuse to be interrupted.
    if (!HasFreeSlot() || !m_object.TryReserveForGeneralUse(harvester)) return false;
    m_harvesters.emplace_back(&harvester);
    return true;
}
void Reservations::ReleaseHarvester(const Monster& harvester) {
    EraseOne(m_harvesters, harvester);
    // A harvester holds a general use as well, and both must end together.
    Release(harvester);
}

} // namespace game
