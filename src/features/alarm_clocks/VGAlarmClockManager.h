#pragma once

#include <set>
#include <string>
#include <string_view>

namespace game {

struct SaveData_PlayerData;

// One of the alarm clocks that are sold: it shortens the sleep of all dragons for good.
struct VGAlarmClock {
    static constexpr int k_sleepReduction = 15; // percent

    const char* id; // also the store's
    int timeout;    // seconds for which it is offered
    int discount;   // percent, as the offer says
};

// Stars that are earned in the camp let alarm clocks fall onto the board. Each is an offer that ends soon.
class VGAlarmClockManager {
public:
    static const VGAlarmClock* GetAlarmClockWithId(std::string_view id); // or null
    static const VGAlarmClock* GetNextAlarmClock(); // neither bought nor on the board; or null

    static void OnEnterHome();        // stars from elsewhere use up their clocks, but for the last three
    static void OnStarCountUpdated(); // in the camp
    static void OnAlarmsMerge();      // the merged clock works better
    static std::string OfferText(const std::string& term, int sleepReduction); // in place of {SLEEPBONUS}

    static void SendAlarmFunnelEvent(const char* step, const VGAlarmClock& clock); // to the analytics

    static void Save(SaveData_PlayerData& saved);
    static void Restore(const SaveData_PlayerData& saved);

    static inline std::set<std::string> PurchasedAlarmIds;
    static inline std::set<int> SpawnedStarGoals; // that had their clock

private:
    static void SpawnForReachedGoals();
};

} // namespace game
