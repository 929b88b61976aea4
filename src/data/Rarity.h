#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <string>

namespace engine {
class Label;
}

namespace game {

ENUM(RarityID, int, NONE = 0, Common, Uncommon, Rare, Epic, Legendary, Mythical, Premium, Event)

// How a rarity is named and coloured.
struct Rarity {
    RarityID Rareness;
    const char* m_locKey_Name;
    engine::Color TextColor, TextShadowColor;
    engine::Color PaperColor; // of texts on light cards

    engine::Color InkColor() const; // beside brown words, where the bare colour is glaring
    std::string Name() const;       // in the player's language
    void FormatRarityLabel(engine::Label& label) const;

    // Null for NONE, Premium and Event, which aren't shown.
    static const Rarity* Find(RarityID id);
};

} // namespace game
