/*
 * Reports merges and uses to analytics. The _OLD functions send one event at once, while the newer
 * ones add to two shared gatherers that send counts per kind in batches, one level to a batch. A
 * batch goes out when enough time and entries have built up, when the level changes, when its text
 * grows long, or on request. UpdateConsolidatedEvents has to be called with the time passed, as it
 * alone moves the gatherers' clocks.
 */
#include "board/objects/merge/MergeEvents.h"

#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/ItemFields.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/json/Json.h"
#include "game/Game.h"
#include "game/HalcyraAppConfig.h"
#include "levels/Level.h"

#include <fmt/format.h>

namespace game::VGAnalyticsHelper {
namespace {

// What the player did with each kind in one level and wasn't told yet.
class GatheredEvents {
public:
    explicit GatheredEvents(const char* name) : m_name(name) {}

    // Merges count by their inputs and by the depth of the chain; uses have neither.
    void Add(const std::string& levelId, const std::string& kind, int inputs = 0, int depth = 0) {
        constexpr std::size_t k_longestEvent = 24'000; // letters
        // Has to come before the level is stored, because Send() labels the batch with the old
        // one. On the first call there is nothing gathered, so nothing goes out.
        if (m_levelId != levelId || m_length > k_longestEvent) Send();
        m_levelId = levelId;
        // A rough upper measure: a name of 12 letters adds 20, even if that kind is already in the
        // batch.
        m_length += kind.size() + 8;
        ++m_count;
        ++m_kinds[kind][inputs][depth];
        SendIfDue();
    }

    void Update(float seconds) {
        m_seconds += seconds;
        SendIfDue();
    }

    void Send() {
        // The batch is taken out and the counters reset before sending, so the gatherer is ready
        // for new entries. An empty batch sends nothing but still restarts the clock.
        const auto kinds = std::exchange(m_kinds, {});
        m_seconds = 0;
        m_count = 0;
        m_length = 0;
        if (kinds.IsEmpty()) return;
        engine::Json told;
        for (const auto& [kind, byInputs] : kinds) told[kind] = TextOf(byInputs);
        SendEvent(m_name, {{"level", m_levelId}, {m_name, engine::JsonText(told)}});
    }

private:
    using ByDepth = engine::OrderedMap<int, int>;
    using ByInputs = engine::OrderedMap<int, ByDepth>;

    // Merges are written as inputs:depth:count, so two merges of 3 at depth 0 and one of 5 at
    // depth 1 give "3:0:2,5:1:1". Uses are stored under 0 inputs and give just their count.
    static std::string TextOf(const ByInputs& byInputs) {
        std::string text;
        for (const auto& [inputs, byDepth] : byInputs)
            for (const auto& [depth, count] : byDepth)
                text += inputs == 0
                            ? std::to_string(count)
                            : fmt::format("{}{}:{}:{}", text.empty() ? "" : ",", inputs, depth, count);
        return text;
    }

    void SendIfDue() {
        constexpr float k_minSendSeconds = 10;
        constexpr int k_minSendCount = 5;
        // Both limits must be passed: five entries wait however long it takes, while a sixth after
        // 12 quiet seconds goes out at once.
        if (m_seconds > k_minSendSeconds && m_count > k_minSendCount) Send();
    }

    const char* m_name;
    engine::OrderedMap<std::string, ByInputs> m_kinds;
    std::string m_levelId;
    int m_count = 0;
    float m_seconds = 0;      // since the last event
    std::size_t m_length = 0; // of the texts
};
GatheredEvents s_merges("merge_v2"), s_uses("use_v2");

} // namespace

bool IsWorthTelling(const DrawnObject& object) {
    const MatchObjectDefinition& kind = *object.Definition;
    // A kind without a rarity doesn't count as common, nor does a dragon or an egg, so these are
    // told whatever the setting.
    const bool isCommon = kind.ItemRarity && kind.ItemRarity->Rareness == RarityID::Common &&
                          !object.IsAMonster() && !kind.IsEgg;
    return !isCommon || HalcyraAppConfig::Settings.CommonItemReportingEnabled;
}
std::string ZoneOf(const DrawnObject& object) {
    const std::string room = BoardHooks::ZoneOf(object.Position2D());
    // Outside any named room, the level's ID stands in.
    return room.empty() ? Game::CurrentLevel()->ID : room;
}

void SendMergeEvent_OLD(const std::string& levelId, const DrawnObject& leader, int inputs) {
    EventFields fields = {{"level", levelId},
                          {"count", std::to_string(inputs)},
                          {"combo", std::to_string(leader.ChainReactionDepth)}};
    AddItemFields(fields, EventItem::Of(&leader));
    SendEvent("merge", fields);
}
void SendUseEvent_OLD(const std::string& levelId, const DrawnObject& object) {
    EventFields fields = {{"level", levelId}};
    AddItemFields(fields, EventItem::Of(&object));
    SendEvent("use", fields);
}

void SendMergeEvent(const std::string& levelId, const DrawnObject& leader, int inputs) {
    s_merges.Add(levelId, leader.Definition->PrefabName, inputs, leader.ChainReactionDepth);
}
void SendUseEvent(const std::string& levelId, const DrawnObject& object) {
    s_uses.Add(levelId, object.Definition->PrefabName);
}

// Sends both batches however small or recent they are. Entries below the limits would otherwise go
// on waiting.
void TrySendCurrentMergeEventCollection() {
    s_merges.Send();
    s_uses.Send();
}

void UpdateConsolidatedEvents(float seconds) {
    s_merges.Update(seconds);
    s_uses.Update(seconds);
}

} // namespace game::VGAnalyticsHelper
