/*
 * Chooses which ad slot of each type is in use and answers questions about the known ones. Next
 * narrows the list to a group, lets Pick choose an index when two or more remain, and keeps the
 * chosen name in m_current, where GetCurrent finds it. The definitions stay as the constructor
 * received them; only the choice and the turns change.
 */
#include "features/ads/service/AdSlots.h"

#include "framework/logging/Logger.h"

#include <algorithm>

namespace game {

bool AdSlotRepository::Next(AdType type, AdSlotPickBehavior behavior, const std::string& group) {
    std::vector<const AdSlotDefinition*> slots;
    // A slot without a group answers to "Default" as well, and an empty group takes them all.
    if (const auto* all = m_slots.Find(type))
        for (const AdSlotDefinition& slot : *all)
            if (group.empty() || slot.Group == group || (slot.Group.empty() && group == "Default"))
                slots.push_back(&slot);
    if (slots.empty()) {
        Logger::Factory::Create<AdSlotRepository>().Debug(
            "No AdSlots has been found for AdType '{0}' with Behavior '{1}'", type, behavior);
        return false;
    }
    std::size_t picked = 0;
    // The turn starts at -1, so the first ordered pick gives index 0. It is kept by type and
    // group, so picks in one group don't move another's.
    if (slots.size() > 1)
        picked = Pick(slots, behavior, m_turns.try_emplace({type, group}, -1).first->second);
    m_current[type] = slots[picked]->AdSlot;
    return true;
}

std::size_t AdSlotRepository::Pick(const std::vector<const AdSlotDefinition*>& slots,
                                   AdSlotPickBehavior behavior, int& turn) {
    engine::Random& random = engine::Random::Shared();
    switch (behavior) {
    case AdSlotPickBehavior::Randomized:
        return std::size_t(random.Int(0, int(slots.size())));
    case AdSlotPickBehavior::Ordered:
        return std::size_t(turn = (turn + 1) % int(slots.size()));
    case AdSlotPickBehavior::Weighted: {
        double sum = 0;
        for (const AdSlotDefinition* slot : slots) sum += slot->Weight;
        double left = random.Unit() * sum;
        // With weights 1 and 3 the sum is 4. A draw of 0.5 leaves 2, which isn't below 1; then 1
        // is left, which is below 3: index 1. When all weights are 0 nothing matches, and the
        // first slot is taken.
        for (std::size_t i = 0; i < slots.size(); left -= slots[i++]->Weight)
            if (left < slots[i]->Weight) return i;
        return 0;
    }
    case AdSlotPickBehavior::AlwaysFirst:
        return 0;
    }
    Logger::Factory::Create<AdSlotRepository>().Error(
        "Undefined behavior for picking AdSlots from repository: '{0}'.", int(behavior));
    return 0;
}

const std::string& AdSlotRepository::GetCurrent(AdType type) const {
    static const std::string s_none;
    const auto found = m_current.find(type);
    return found == m_current.end() ? s_none : found->second;
}
void AdSlotRepository::SetCurrent(AdType type, const std::string& slot) {
    // An unknown name leaves the choice as it was. The turn isn't touched, so ordered picks go on
    // from their own last index.
    if (Exists(type, slot)) m_current[type] = slot;
}

int AdSlotRepository::GetCount(AdType type) const {
    const auto* slots = m_slots.Find(type);
    return slots ? int(slots->size()) : 0;
}
static bool HasSlot(const std::vector<AdSlotDefinition>& slots, const std::string& name) {
    return std::ranges::find(slots, name, &AdSlotDefinition::AdSlot) != slots.end();
}
bool AdSlotRepository::Exists(AdType type, const std::string& slot) const {
    const auto* slots = m_slots.Find(type);
    return slots && HasSlot(*slots, slot);
}
std::optional<AdType> AdSlotRepository::GetAdType(const std::string& slot) const {
    for (const auto& [type, slots] : m_slots)
        if (HasSlot(slots, slot)) return type;
    return {};
}

} // namespace game
