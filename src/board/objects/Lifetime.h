#pragma once

#include "data/time/TimeStamp.h"

#include <cstdint>
#include <memory>
#include <optional>

namespace game {

class DrawnObject;
struct SaveData_DrawnObject;

// A board object's way from its first frame to its last: it enters the lists of its level, its counters and
// timers run, it dies and leaves something behind.
class Lifetime {
public:
    explicit Lifetime(DrawnObject& object) : m_object(object) {}

    // --- The lists of its level ---

    static void ReserveGuid(std::uint64_t guid);
    void TakeNewGuid();
    void EnterByGuid(); // with a new one, where its own is taken
    void EnterLists();
    void LeaveLists();
    void TallyDragonPower();
    void UntallyDragonPower();

    // --- Its counters ---

    void FillCounters(); // a restored object keeps its own
    void RestoreCounters(const SaveData_DrawnObject& saved);
    bool hasOwnCounters = false;
    std::optional<float> strength;                       // of kinds whose objects have their own
    std::shared_ptr<const SaveData_DrawnObject> realOne; // a restored placeholder has no parts to hold it

    // --- Each frame ---

    void Rest();
    void UpdateTimers();
    void UpdateDying();
    void EndAndLeaveLoot();
    std::optional<TimeStamp> lastActivation; // by a tap
    bool staysAwake = false;                 // also while it rests
    bool diesAtOnce = false;                 // without shrinking

    // --- Its end ---

    bool hasLeftBoard = false;
    bool wasNeverOnBoard = false; // the lists don't know it

private:
    DrawnObject& m_object;
    bool m_hasRested = false;
    bool m_isDragonPowerTallied = false;
};

} // namespace game
