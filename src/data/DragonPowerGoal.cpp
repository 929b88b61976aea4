#include "data/DragonPowerGoal.h"

#include "engine/base/TextFormat.h"
#include "texts/Localization.h"

#include <utility>
#include <vector>

namespace game {

using PowerGoals = std::vector<std::pair<const char*, std::function<int()>>>;
static PowerGoals& AllPowerGoals() {
    static PowerGoals all;
    return all;
}

DragonPowerGoal::DragonPowerGoal(const char* term, std::function<int()> power) {
    AllPowerGoals().emplace_back(term, std::move(power));
}

std::string DragonPowerGoal::Next(int power) {
    const char* term = nullptr;
    int least = 0;
    for (const auto& [what, needed] : AllPowerGoals())
        if (const int at = needed(); at > power && (!term || at < least)) {
            term = what;
            least = at;
        }
    return term ? engine::FormatText(Localization::Translate(term), least) : "";
}

} // namespace game
