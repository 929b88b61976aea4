#pragma once

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "framework/services/AbstractService.h"

#include <string>

namespace game {

// Numbers that change while the game runs, by name, for whoever wants to hear of it at once. They aren't
// saved.
class IGameStatsService : public IService {
public:
    static constexpr const char* HomeTotalStar = "hometotalstar"; // the goals that are done in the camp

    using Changed = engine::Event<const std::string&, int>;
    virtual void TrackStat(const std::string& key, Changed::Listener listener) = 0;
    virtual void Update(const std::string& key, int value) = 0;
    virtual void Increment(const std::string& key, int delta) = 0;
};

class GameStatsService : public AbstractService, public IGameStatsService {
public:
    void TrackStat(const std::string& key, Changed::Listener listener) override {
        if (!key.empty()) m_stats[key].changed += std::move(listener);
    }
    void Update(const std::string& key, int value) override {
        if (key.empty()) return;
        m_stats[key].value = value;
        const Changed changed = m_stats[key].changed; // a listener may track others
        changed(key, value);
    }
    void Increment(const std::string& key, int delta) override {
        if (!key.empty()) Update(key, m_stats[key].value + delta);
    }

private:
    struct Stat {
        int value = 0;
        Changed changed;
    };
    engine::OrderedMap<std::string, Stat> m_stats;
};

} // namespace game
