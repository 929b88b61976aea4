/*
 * Draws three offers for a decision egg and remembers them under the egg's id, so that closing and
 * reopening the dialog can't bring better ones. They live in memory until ClearCache is called for
 * that id.
 */
#include "features/egg_bank/VGDecisionEggManager.h"

#include "features/egg_bank/VGEggBankItemDropManager.h"
#include "features/egg_bank/VGEggBankManager.h"

#include <algorithm>
#include <map>

namespace game {

static std::map<std::string, VGDecisionEggManager::Choices> s_choicesOfEggs;

const VGDecisionEggManager::Choices& VGDecisionEggManager::ChoicesOf(const std::string& eggId,
                                                                     const EggContent& content) {
    // A new entry starts with three empty strings. The reference stays valid while other eggs are
    // added to the map, but not after ClearCache for this id.
    const auto [known, isNew] = s_choicesOfEggs.try_emplace(eggId);
    Choices& choices = known->second;
    if (!isNew) return choices;
    // Refuses nothing found, another egg to open, and a kind already offered in an earlier slot.
    const auto isGood = [&](const std::string& kind) {
        return !kind.empty() && !VGEggBankManager::CanOpen(kind) && std::ranges::count(choices, kind) == 0;
    };
    constexpr int k_mostDraws = 10; // then a double is better than nothing
    for (std::size_t i = 0; i < choices.size(); ++i) {
        // Relies on the three decision slots following each other in the enum: an i of 2 gives
        // Decision3.
        const auto slot = EggContentSlot(int(EggContentSlot::Decision1) + int(i));
        std::string drawn;
        // After ten draws the last one stands, even if it is a double or empty.
        for (int draw = 0; draw < k_mostDraws && !isGood(drawn); ++draw)
            drawn = VGEggBankItemDropManager::DrawContent(slot, content);
        choices[i] = std::move(drawn);
    }
    return choices;
}

void VGDecisionEggManager::ClearCache(const std::string& eggId) {
    s_choicesOfEggs.erase(eggId);
}

} // namespace game
