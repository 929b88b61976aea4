#include "board/objects/merge/MergeEvents.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/ItemFields.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

namespace game::VGAnalyticsHelper {
namespace {

// The merges that weren't told yet, all of one level.
struct Gathered {
    using ByDepth = engine::OrderedMap<int, int>; // how many there were in chains of that depth
    engine::OrderedMap<std::string, engine::OrderedMap<int, ByDepth>> merges; // by kind and number of inputs
    std::string levelId;
    int count = 0;
    float seconds = 0;      // since the last event
    std::size_t length = 0; // of the texts
};
Gathered s_gathered;

void SendIfDue() {
    constexpr float k_minSendSeconds = 10;
    constexpr int k_minSendCount = 5;
    if (s_gathered.seconds > k_minSendSeconds && s_gathered.count > k_minSendCount)
        TrySendCurrentMergeEventCollection();
}

} // namespace

void SendMergeEvent_OLD(const std::string& levelId, const DrawnObject& leader, int inputs) {
    EventFields fields = {{"level", levelId},
                          {"count", std::to_string(inputs)},
                          {"combo", std::to_string(leader.ChainReactionDepth)}};
    AddItemFields(fields, EventItem::Of(&leader));
    SendEvent("merge", fields);
}

void SendMergeEvent(const std::string& levelId, const DrawnObject& leader, int inputs) {
    constexpr std::size_t k_longestEvent = 24'000; // letters
    if (s_gathered.levelId != levelId || s_gathered.length > k_longestEvent)
        TrySendCurrentMergeEventCollection();
    const std::string& kind = leader.Definition->PrefabName;
    s_gathered.levelId = levelId;
    s_gathered.length += kind.size() + 8;
    ++s_gathered.count;
    ++s_gathered.merges[kind][inputs][leader.ChainReactionDepth];
    SendIfDue();
}

void TrySendCurrentMergeEventCollection() {
    const Gathered told = std::exchange(s_gathered, {});
    if (told.merges.IsEmpty()) return;
    nlohmann::ordered_json kinds;
    for (const auto& [kind, byInputs] : told.merges) {
        std::string text;
        for (const auto& [inputs, byDepth] : byInputs)
            for (const auto& [depth, count] : byDepth)
                text += fmt::format("{}{}:{}:{}", text.empty() ? "" : ",", inputs, depth, count);
        kinds[kind] = text;
    }
    SendEvent("merge_v2", {{"level", told.levelId}, {"merge_v2", kinds.dump()}});
}

void UpdateConsolidatedEvents(float seconds) {
    s_gathered.seconds += seconds;
    SendIfDue();
}

} // namespace game::VGAnalyticsHelper
