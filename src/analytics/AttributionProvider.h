#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"

#include <string>

namespace game {

// Somebody who finds out which advertisement brought a player, and hears what became of him.
class IAttributionProvider {
public:
    virtual ~IAttributionProvider() = default;
    virtual std::string GetProviderId() const = 0;
    virtual void Start() {}
    virtual void Destroy() {}

    // What an event is worth to it. The first word holds.
    void RegisterAttributionProviderEvent(const std::string& key, engine::Value value) {
        if (!key.empty() && !value.IsNone()) m_events.Add(key, std::move(value));
    }
    // Whether it took the event.
    virtual bool SendAttributionProviderEvent(const std::string& key, const engine::ValueMap& parameters) = 0;
    virtual void SendRevenueEvent(int /*amount*/, const std::string& /*currency*/,
                                  const engine::ValueMap& /*parameters*/) {}

protected:
    engine::OrderedMap<std::string, engine::Value> m_events;
};

// It asks other systems than this one, and takes no events.
class AdjustAttributionProvider : public IAttributionProvider {
public:
    std::string GetProviderId() const override { return "ADJUST"; }
    bool SendAttributionProviderEvent(const std::string&, const engine::ValueMap&) override { return false; }
};

} // namespace game
