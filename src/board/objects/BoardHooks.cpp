/*
 * Defines the accessors for the news declared in BoardHooks, each handing out one News object that
 * senders and listeners share.
 */
#include "board/objects/BoardHooks.h"

namespace game {

// The object is a static local, made on the first call, so a listener in another source can
// subscribe during static initialisation, whatever order the sources run in. The variadic part
// carries the argument types, commas included.
#define BOARD_NEWS(Name, what, ...)                                                                          \
    engine::News<__VA_ARGS__>& BoardHooks::Name() {                                                          \
        static engine::News<__VA_ARGS__> news(what);                                                         \
        return news;                                                                                         \
    }
// The types here must match the declaration in the header.
BOARD_NEWS(DragonPowerChanged, "dragon power changed", int, int)
BOARD_NEWS(TookCells, "an object took cells", const DrawnObject&)
BOARD_NEWS(LeavesCells, "an object leaves its cells", const DrawnObject&)
BOARD_NEWS(Moved, "an object was moved", const DrawnObject&, engine::Vec2)
BOARD_NEWS(MergeBegan, "a merge began", const DrawnObject&, int)
BOARD_NEWS(Merged, "a merge made something", DrawnObject&)
BOARD_NEWS(ChainEnded, "a chain of merges ended", int)
BOARD_NEWS(UnlockedForGems, "an object was unlocked for gems", DrawnObject&, int)
BOARD_NEWS(GaveLoot, "a tap gave something", const DrawnObject&, const std::vector<std::string>&)
BOARD_NEWS(Flipped, "an object was flipped", const DrawnObject&)
BOARD_NEWS(FoundStorageFull, "a storage was full", CurrencyID)
BOARD_NEWS(Greets, "a place greets the player", std::string&)
#undef BOARD_NEWS

} // namespace game
