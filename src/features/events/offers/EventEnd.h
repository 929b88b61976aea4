#pragma once

#include "features/events/EventPrizes.h"
#include "save/records/features/SaveData_Event.h"

#include <optional>

namespace game {

// Once an event is over, who missed prizes may buy the next one, and who won many may have some of them
// again. Events are named by their ids, for their records move.
class EventEnd {
public:
    static SaveData_Event* Find(const std::string& eventId); // null when it is forgotten

    // Points of which the server never heard are lost for the den, but the player's own prizes are his.
    static void CountUntoldPoints();

    // The past event with something to offer. Those without are settled.
    static const SaveData_Event* FindForNextPrize();
    static const SaveData_Event* FindForDoubling();

    struct NextPrize {
        EventPrizes::Reward reward;
        int missingPoints = 0;
        float share = 0; // of the way from the prize before
        int cost = 0;    // gems
    };
    static std::optional<NextPrize> NextPrizeOf(const SaveData_Event& record); // none: no more is worth it
    static bool BuyNextPrize(const std::string& eventId);

    // Wheels choose the prizes. A spin that was paid for waits until its prizes are taken, also after the
    // game has ended.
    static int SpinCost(const SaveData_Event& record);
    static int SpinsOf(const std::string& eventId); // that were paid for
    static int PrizesPerSpin(const SaveData_Event& record);
    static bool Spin(const std::string& eventId);
    static std::vector<int> Doubled(const std::string& eventId); // by the last spin; none before the first
    static bool TakeDoubled(const std::string& eventId);
};

} // namespace game
