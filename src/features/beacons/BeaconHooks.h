#pragma once

namespace game {

// Where features take part in the beacons' missions, which don't know them. Each answers in its own source:
//
//   static const bool s_eventPrizes = (BeaconHooks::ShowEventRewards = EventPopups::ShowPortal, true);
struct BeaconHooks {
    static inline bool (*WereEventsOpen)() = [] { return false; }; // those with a level of their own
    static inline void (*ShowEventRewards)() = [] {};
    static inline bool (*IsSeasonOpen)() = [] { return false; };
    static inline void (*ShowSeason)() = [] {};
};

} // namespace game
