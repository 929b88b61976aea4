/*
 * Counts merges and taps by level and kind of object and sends them to analytics in batches. A
 * count goes through Gathered::Of, which first sends what belongs to another level or has grown
 * too long; Update(0) then looks whether a batch is due. UpdateConsolidatedEvents supplies the
 * passing time, and the TrySend functions send at once. Merges and uses are gathered apart, each
 * with its own clock. The _OLD functions send one event for each call instead.
 */
#include "board/objects/PlayEvents.h"

#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/ItemFields.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "game/Game.h"
#include "levels/Level.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

namespace game::VGAnalyticsHelper {
namespace {

// What wasn't told yet, by kind of object, all of one level.
template <class Data> class Gathered {
public:
    using Write = std::string (*)(const Data&);
    Gathered(const char* event, Write write) : m_event(event), m_write(write) {}

    // The reference points into the map, which Send replaces, so count with it before the next
    // Update or Send. The length grows with each event, even of a known kind: 100 events of a kind
    // with 12 letters add 2000.
    Data& Of(const std::string& levelId, const std::string& kind) {
        constexpr std::size_t k_longestEvent = 24'000; // letters
        if ((!m_levelId.empty() && m_levelId != levelId) || m_length > k_longestEvent) Send();
        m_levelId = levelId;
        m_length += kind.size() + 8;
        ++m_count;
        return m_byKind[kind];
    }

    // Both limits must be passed: seven events in four seconds wait for the clock, and three
    // events in a minute wait for the sixth.
    void Update(float seconds) {
        constexpr float k_minSendSeconds = 10;
        constexpr int k_minSendCount = 5;
        m_seconds += seconds;
        if (m_seconds > k_minSendSeconds && m_count > k_minSendCount) Send();
    }

    void Send() {
        // Count, clock and length start again together with the map, even when there was nothing
        // to send.
        const Gathered told = std::exchange(*this, Gathered(m_event, m_write));
        if (told.m_byKind.IsEmpty()) return;
        nlohmann::ordered_json kinds;
        for (const auto& [kind, data] : told.m_byKind) kinds[kind] = m_write(data);
        SendEvent(m_event, {{"level", told.m_levelId}, {m_event, kinds.dump()}});
    }

private:
    const char* m_event;
    Write m_write;
    engine::OrderedMap<std::string, Data> m_byKind;
    std::string m_levelId;
    int m_count = 0;
    float m_seconds = 0;      // since the last event
    std::size_t m_length = 0; // of the texts
};

// How many merges of so many inputs there were in chains of that depth.
using MergeCounts = engine::OrderedMap<int, engine::OrderedMap<int, int>>;

// Three inputs at depth 0, counted twice, and five at depth 1, counted once, become "3:0:2,5:1:1".
Gathered<MergeCounts> s_merges("merge_v2", [](const MergeCounts& byInputs) {
    std::string text;
    for (const auto& [inputs, byDepth] : byInputs)
        for (const auto& [depth, count] : byDepth)
            text += fmt::format("{}{}:{}:{}", text.empty() ? "" : ",", inputs, depth, count);
    return text;
});
Gathered<int> s_uses("use_v2", [](const int& count) { return std::to_string(count); });

} // namespace

void SendMergeEvent_OLD(const std::string& levelId, const DrawnObject& leader, int inputs) {
    EventFields fields = {{"level", levelId},
                          {"count", std::to_string(inputs)},
                          {"combo", std::to_string(leader.ChainReactionDepth)}};
    AddItemFields(fields, EventItem::Of(&leader));
    SendEvent("merge", fields);
}
void SendUseEvent_OLD(const std::string& levelId, const DrawnObject& tapped) {
    EventFields fields = {{"level", levelId}};
    AddItemFields(fields, EventItem::Of(&tapped));
    SendEvent("use", fields);
}

void SendMergeEvent(const std::string& levelId, const DrawnObject& leader, int inputs) {
    // Of comes before Update, which may send and empty the map; the new count then goes along.
    ++s_merges.Of(levelId, leader.Definition->PrefabName)[inputs][leader.ChainReactionDepth];
    s_merges.Update(0);
}
void SendUseEvent(const std::string& levelId, const DrawnObject& tapped) {
    ++s_uses.Of(levelId, tapped.Definition->PrefabName);
    s_uses.Update(0);
}

void TrySendCurrentMergeEventCollection() {
    s_merges.Send();
}
void TrySendCurrentUseEventCollection() {
    s_uses.Send();
}
void UpdateConsolidatedEvents(float seconds) {
    s_merges.Update(seconds);
    s_uses.Update(seconds);
}

std::string ZoneOf(const DrawnObject& object) {
    // Outside a zone of its own the object counts for the current level.
    std::string zone = BoardHooks::ZoneOf(object.Position2D());
    return zone.empty() ? Game::CurrentLevel()->ID : zone;
}

} // namespace game::VGAnalyticsHelper
