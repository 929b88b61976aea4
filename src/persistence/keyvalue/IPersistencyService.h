#pragma once

#include "engine/base/Event.h"
#include "framework/services/IService.h"
#include "persistence/keyvalue/IDataStore.h"

namespace game {

// What is known of a key for which an adapter on trial disagreed with the store; never its value.
struct AdapterFailedEventArgs {
    engine::ValueMap Payload;
};

// The typed key-value store of the whole game: settings, flags, counters, cached answers.
class IPersistencyService : public IService, public IDataStore {
public:
    using OnKeyChangedEvent = engine::Delegate<void(const std::string& key, const engine::Value& value)>;

    // Called after each write of the key, in the order of adding.
    virtual void AddListener(const std::string& key, OnKeyChangedEvent callback) = 0;
    virtual void RemoveListener(const std::string& key, const OnKeyChangedEvent& callback) = 0;

    engine::Event<const AdapterFailedEventArgs&> OnAdapterFailed;
};

} // namespace game
