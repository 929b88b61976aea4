#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Random.h"
#include "features/ads/service/AdEvents.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

// A place for an ad, as the ads' server knows it.
struct AdSlotDefinition {
    std::string AdSlot;
    std::string Group = {}; // the network that fills it
    float Weight = 1;
};
using AdSlots = engine::OrderedMap<AdType, std::vector<AdSlotDefinition>>;

ENUM(AdSlotPickBehavior, int, Randomized, Ordered, AlwaysFirst, Weighted)

// The slots of the game. One of each type is in use.
class AdSlotRepository {
public:
    explicit AdSlotRepository(AdSlots slots = {}) : m_slots(std::move(slots)) {}

    // Picks one, of a group if wanted. False when there is none.
    bool Next(AdType type, AdSlotPickBehavior behavior, const std::string& group = {});
    const std::string& GetCurrent(AdType type) const; // "" before the first pick
    void SetCurrent(AdType type, const std::string& slot);

    int GetCount(AdType type) const;
    bool Exists(AdType type, const std::string& slot) const;
    std::optional<AdType> GetAdType(const std::string& slot) const;

private:
    std::size_t Pick(const std::vector<const AdSlotDefinition*>& slots, AdSlotPickBehavior behavior,
                     int& turn);

    AdSlots m_slots;
    std::map<AdType, std::string> m_current;
    std::map<std::pair<AdType, std::string>, int> m_turns; // by type and group: which came last
};

struct AdSlotManager {
    AdSlotRepository Repository, TestRepository;
    bool IsTestMode = false;

    AdSlotRepository& InUse() { return IsTestMode ? TestRepository : Repository; }
};

} // namespace game
