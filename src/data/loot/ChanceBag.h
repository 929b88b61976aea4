#pragma once

#include "data/Globals.h"

#include <list>
#include <utility>

namespace game {

// Items drawn at random by their weights. A caller that removes what it drew draws without replacement.
template <class T> class ChanceBag {
public:
    struct ChanceBagPair {
        T Item;
        float Weight;
    };

    ChanceBag(std::initializer_list<ChanceBagPair> pairs = {}) {
        for (const ChanceBagPair& pair : pairs) Add(pair.Item, pair.Weight);
    }

    void Add(T item, float weight) { m_items.push_back({std::move(item), weight}); }
    // A pair of this bag, as RandomPair gave it.
    void Remove(const ChanceBagPair* pair) {
        m_items.remove_if([pair](const ChanceBagPair& other) { return &other == pair; });
    }

    // Null when the bag is empty.
    const ChanceBagPair* RandomPair() const {
        const auto chosen =
            Globals::PickWeighted(m_items, [](const ChanceBagPair& pair) { return pair.Weight; });
        return chosen == m_items.end() ? nullptr : &*chosen;
    }
    T Random() const {
        const ChanceBagPair* pair = RandomPair();
        return pair ? pair->Item : T{};
    }

    int Count() const { return int(m_items.size()); }
    bool HasElements() const { return !m_items.empty(); }

private:
    std::list<ChanceBagPair> m_items; // pairs stay where they are while others go
};

} // namespace game
