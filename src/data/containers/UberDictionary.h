#pragma once

#include "engine/base/NumberText.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

// The name and place of a registry. It makes the reports in its own source, as this header is included
// everywhere.
class RegistryName {
protected:
    RegistryName(std::string name, std::string location)
        : m_name(std::move(name)), m_location(std::move(location)) {}

    void ReportDuplicate(const std::string& key) const; // throws ArgumentError, unless DEBUG wants reports
    void ReportMissing(const std::string& key) const;

private:
    std::string m_name, m_location;
};

// A registry: a map that is walked in the order of adding, where a missing key reads as the default value and
// adding a key twice is an error. Its name and place go into reports.
template <class K, class V> class UberDictionary : RegistryName {
public:
    UberDictionary(std::string name, std::string location)
        : RegistryName(std::move(name), std::move(location)) {}

    // Throws ArgumentError when the key is there already.
    V& Add(const K& key, V value) {
        if (V* existing = m_entries.Find(key)) {
            ReportDuplicate(Text(key));
            return *existing;
        }
        return m_entries.Set(key, std::move(value));
    }
    void Set(const K& key, V value) { m_entries.Set(key, std::move(value)); }

    const V& operator[](const K& key) const {
        if (const V* value = m_entries.Find(key)) return *value;
        ReportMissing(Text(key));
        static const V none{};
        return none;
    }
    V* Find(const K& key) { return m_entries.Find(key); }
    const V* Find(const K& key) const { return m_entries.Find(key); }
    bool ContainsKey(const K& key) const { return m_entries.Contains(key); }
    bool Remove(const K& key) { return m_entries.Erase(key); }
    void Clear() { m_entries.Clear(); }
    int Count() const { return int(m_entries.Size()); }

    auto begin() { return m_entries.begin(); }
    auto end() { return m_entries.end(); }
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

private:
    static std::string Text(const K& key) {
        if constexpr (std::is_convertible_v<K, std::string>)
            return key;
        else if constexpr (requires { engine::ToText(key); })
            return engine::ToText(key);
        else
            return "?";
    }

    engine::OrderedMap<K, V> m_entries;
};

} // namespace game
