/*
 * Collects named power thresholds while static objects are constructed, and finds the lowest one
 * above a given power.
 */
#include "data/DragonPowerGoal.h"

#include "texts/Localization.h"

#include <utility>
#include <vector>

namespace game {

using PowerGoals = std::vector<std::pair<const char*, std::function<int()>>>;
// Static inside the function, so the list exists before the first goal adds itself, whatever order
// the source files are initialized in.
static PowerGoals& AllPowerGoals() {
    static PowerGoals all;
    return all;
}

DragonPowerGoal::DragonPowerGoal(const char* name, std::function<int()> power) {
    AllPowerGoals().emplace_back(name, std::move(power));
}

std::string DragonPowerGoal::Next(int power) {
    const char* name = nullptr;
    int least = 0;
    for (const auto& [goal, needed] : AllPowerGoals())
        if (const int at = needed(); at > power && (!name || at < least)) {
            name = goal;
            least = at;
        }
    if (!name) return "";
    return Localization::Translate("Script/DragonPower_Next", least, Localization::Translate(name));
}

} // namespace game
