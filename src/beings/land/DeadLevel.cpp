/*
 * Keeps the dead levels in a map sorted by number; adding a number again replaces the earlier
 * entry.
 */
#include "beings/land/DeadLevel.h"

namespace game {

static std::map<int, DeadLevel>& Levels() {
    static std::map<int, DeadLevel> levels;
    return levels;
}

const std::map<int, DeadLevel>& DeadLevel::All() {
    return Levels();
}
int DeadLevel::Highest() {
    return Levels().empty() ? 0 : Levels().rbegin()->first;
}
void DeadLevel::Add(const DeadLevel& level) {
    Levels()[level.Level] = level;
}

} // namespace game
