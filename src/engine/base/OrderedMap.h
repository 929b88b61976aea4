/*
 * Keeps keys in the order of their arrival and still finds them by hash. A linked list owns the
 * entries in order, and a hash index maps each key to its list node; this works because list
 * iterators stay valid while other entries come and go. Each change must touch both, so that every
 * node has exactly one index entry. The set is built the same way, with the members themselves in
 * the list.
 */
#pragma once

#include "engine/base/Errors.h"

#include <initializer_list>
#include <list>
#include <unordered_map>
#include <utility>

namespace engine {

// A map that is walked in the order in which its keys came; replacing a value keeps its place.
// References to values stay valid until their entry goes.
template <class K, class V, class HashOf = std::hash<K>> class OrderedMap {
    using Entries = std::list<std::pair<const K, V>>;

public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<const K, V>;
    using iterator = typename Entries::iterator;
    using const_iterator = typename Entries::const_iterator;

    OrderedMap() = default;
    // A key that is listed twice keeps its first place and gets its last value: {a,1}, {b,2},
    // {a,3} is walked as a=3, b=2.
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries) Set(key, value);
    }
    // The other map's index points into the other map's list, so it can't be copied along; a new
    // one is built over the copied nodes.
    OrderedMap(const OrderedMap& other) : m_entries(other.m_entries) { Reindex(); }
    OrderedMap(OrderedMap&& other) noexcept
        : m_entries(std::move(other.m_entries)), m_index(std::move(other.m_index)) {
        // A moved-from container may hold anything valid; clearing both leaves an empty map whose
        // list and index agree.
        other.Clear();
    }
    // The parameter is already a copy or a moved map, so swapping is enough and assigning a map to
    // itself works. The swap keeps the iterators in the index valid, and the old entries go with
    // the parameter.
    OrderedMap& operator=(OrderedMap other) noexcept {
        m_entries.swap(other.m_entries);
        m_index.swap(other.m_index);
        return *this;
    }

    V* Find(const K& key) {
        const auto found = m_index.find(key);
        return found == m_index.end() ? nullptr : &found->second->second;
    }
    // The cast lets both forms share one search, which changes nothing.
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const K& key) const { return m_index.contains(key); }

    // Throws KeyNotFound.
    V& Get(const K& key) {
        if (V* value = Find(key)) return *value;
        throw KeyNotFound("The given key was not present in the map.");
    }
    const V& Get(const K& key) const { return const_cast<OrderedMap*>(this)->Get(key); }
    // Returns a copy, never a reference, so the fallback may be a temporary.
    V GetOr(const K& key, V fallback) const {
        const V* value = Find(key);
        return value ? *value : std::move(fallback);
    }

    // Makes a default value where there is none.
    V& operator[](const K& key) {
        if (V* value = Find(key)) return *value;
        return Append(key, V{});
    }
    V& Set(const K& key, V value) {
        // Assigns into the existing node, so references to the value stay valid and now see the
        // new one.
        if (V* old = Find(key)) return *old = std::move(value);
        return Append(key, std::move(value));
    }
    // False, and nothing changes, when the key is there already.
    bool Add(const K& key, V value) {
        if (Contains(key)) return false;
        Append(key, std::move(value));
        return true;
    }
    bool Erase(const K& key) {
        const auto found = m_index.find(key);
        if (found == m_index.end()) return false;
        // Copied out first, because erasing from the index ends `found`.
        const auto entry = found->second;
        m_index.erase(found);
        m_entries.erase(entry);
        return true;
    }
    // The index goes first, as the key is read from the node that is freed next. Returns the
    // following entry, so a loop can erase while it walks; `entry` must not be end().
    iterator Erase(iterator entry) {
        m_index.erase(entry->first);
        return m_entries.erase(entry);
    }
    void Clear() {
        m_entries.clear();
        m_index.clear();
    }

    std::size_t Size() const { return m_entries.size(); }
    bool IsEmpty() const { return m_entries.empty(); }

    iterator begin() { return m_entries.begin(); }
    iterator end() { return m_entries.end(); }
    const_iterator begin() const { return m_entries.begin(); }
    const_iterator end() const { return m_entries.end(); }

    // Order counts: the same pairs that came in another order are not equal.
    bool operator==(const OrderedMap& other) const { return m_entries == other.m_entries; }

private:
    // The key must be absent, which the callers check: a second node for it would be walked but
    // never found.
    V& Append(const K& key, V value) {
        m_entries.emplace_back(key, std::move(value));
        m_index.emplace(key, std::prev(m_entries.end()));
        return m_entries.back().second;
    }
    void Reindex() {
        m_index.clear();
        for (auto entry = m_entries.begin(); entry != m_entries.end(); ++entry)
            m_index.emplace(entry->first, entry);
    }

    Entries m_entries;
    std::unordered_map<K, iterator, HashOf> m_index;
};

// A set that is walked in the order in which its members came.
template <class K, class HashOf = std::hash<K>> class OrderedSet {
    using Members = std::list<K>;

public:
    using value_type = K;
    using const_iterator = typename Members::const_iterator;

    OrderedSet() = default;
    OrderedSet(std::initializer_list<K> members) {
        for (const K& member : members) Add(member);
    }
    // Adding one by one builds an index that points into this set's own list.
    OrderedSet(const OrderedSet& other) {
        for (const K& member : other) Add(member);
    }
    OrderedSet(OrderedSet&& other) noexcept
        : m_members(std::move(other.m_members)), m_index(std::move(other.m_index)) {
        other.Clear();
    }
    OrderedSet& operator=(OrderedSet other) noexcept {
        m_members.swap(other.m_members);
        m_index.swap(other.m_index);
        return *this;
    }

    bool Contains(const K& member) const { return m_index.contains(member); }
    // False when it is there already.
    bool Add(const K& member) {
        if (Contains(member)) return false;
        m_members.push_back(member);
        m_index.emplace(member, std::prev(m_members.end()));
        return true;
    }
    // `member` may be a reference into the list itself, as it is last read before the node is
    // freed.
    bool Erase(const K& member) {
        const auto found = m_index.find(member);
        if (found == m_index.end()) return false;
        const auto place = found->second;
        m_index.erase(found);
        m_members.erase(place);
        return true;
    }
    void Clear() {
        m_members.clear();
        m_index.clear();
    }

    std::size_t Size() const { return m_members.size(); }
    bool IsEmpty() const { return m_members.empty(); }
    const_iterator begin() const { return m_members.begin(); }
    const_iterator end() const { return m_members.end(); }

    bool operator==(const OrderedSet& other) const { return m_members == other.m_members; }

private:
    Members m_members;
    // Holds a second copy of each member. The iterators are const, since a member changed in place
    // would no longer match its key here.
    std::unordered_map<K, const_iterator, HashOf> m_index;
};

} // namespace engine
