#pragma once

#include "engine/base/OrderedMap.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

// Things that are found by a key. Nothing can be added before Init, which also empties it.
template <class K, class V> class AbstractFactory {
public:
    virtual ~AbstractFactory() = default;

    // With preventValueOverride the first value of a key stays, else the last.
    virtual void Init(bool preventValueOverride) {
        m_values.Clear();
        m_preventValueOverride = preventValueOverride;
        m_isInitialized = true;
    }
    bool IsInitialized() const { return m_isInitialized; }

    void Add(const K& key, V value) {
        if (!m_isInitialized) return;
        if (m_preventValueOverride)
            m_values.Add(key, std::move(value));
        else
            m_values.Set(key, std::move(value));
    }
    V Get(const K& key) const { return m_values.GetOr(key, V{}); }
    void Remove(const K& key) { m_values.Erase(key); }
    bool Contains(const K& key) const { return m_values.Contains(key); }
    int Count() const { return int(m_values.Size()); }

private:
    engine::OrderedMap<K, V> m_values;
    bool m_preventValueOverride = false;
    bool m_isInitialized = false;
};

class ISingletonInstance {
public:
    virtual ~ISingletonInstance() = default;
    virtual std::string GetSingletonKey() const = 0;
};

// Holds one instance for each key, from a list made when it is initialised.
class SingletonFactory : public AbstractFactory<std::string, std::shared_ptr<ISingletonInstance>> {
public:
    using Initializer = std::function<std::vector<std::shared_ptr<ISingletonInstance>>()>;
    explicit SingletonFactory(Initializer initializer) : m_initializer(std::move(initializer)) {}

    void Init(bool preventValueOverride) override {
        AbstractFactory::Init(preventValueOverride);
        for (const auto& instance : m_initializer()) Add(instance->GetSingletonKey(), instance);
    }

private:
    Initializer m_initializer;
};

} // namespace game
