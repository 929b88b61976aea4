#pragma once

#include "data/Rarity.h"
#include "engine/ui/widgets/Label.h"

#include <string>

namespace game {

// What the tab and the strip of a breed are made of, and how one writes on it.
struct DragonBookMetal {
    const char* name;
    engine::Color text, outline;

    static const DragonBookMetal& Of(RarityID rarity) {
        static const DragonBookMetal s_bronze{"Bronze", {1, 1, 1}, {0.36f, 0.19f, 0.09f}};
        static const DragonBookMetal s_silver{"Silver", {0.2f, 0.2f, 0.2f}, {0, 0, 0, 0}};
        static const DragonBookMetal s_gold{"Gold", {0.2f, 0.2f, 0.2f}, {0, 0, 0, 0}};
        if (rarity == RarityID::Premium || rarity == RarityID::Event) return s_gold;
        return rarity == RarityID::Rare ? s_silver : s_bronze;
    }
    std::string Sprite() const { return std::string("DragonBookTab") + name; }
    void Write(engine::Label* label) const {
        if (!label) return;
        label->SetColor(text);
        label->outline = outline;
    }
};

} // namespace game
