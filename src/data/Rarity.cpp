/*
 * Keeps the fixed table of rarities and gives out their translated names and colours. Find returns
 * pointers into that static table, so they stay valid and nobody has to free them.
 */
#include "data/Rarity.h"

#include "engine/ui/widgets/Label.h"
#include "texts/Localization.h"

namespace game {

std::string Rarity::Name() const {
    return Localization::Translate(m_locKey_Name);
}

void Rarity::FormatRarityLabel(engine::Label& label) const {
    label.SetColor(TextColor);
    label.outline = TextShadowColor;
}

engine::Color Rarity::InkColor() const {
    constexpr engine::Color ink{0.353f, 0.204f, 0.094f};
    // Goes 40 percent of the way from the paper colour to brown: Legendary's red of 0.851 becomes
    // about 0.652.
    return Lerp(PaperColor, ink, 0.4f);
}

const Rarity* Rarity::Find(RarityID id) {
    static constexpr engine::Color blackBack{0, 0, 0, 0.554f}, whiteBack{0.863f, 0.863f, 0.863f, 0.557f};
    // The values follow the order of the fields: id, text key, text colour, its shadow, paper
    // colour. Only Rare, with its dark blue text, has the light shadow.
    static constexpr Rarity rarities[] = {
        {RarityID::Common,
         "Script/Rarity_Common",
         {0.867f, 0.867f, 0.867f},
         blackBack,
         {0.382f, 0.285f, 0.242f}},
        {RarityID::Uncommon,
         "Script/Rarity_Uncommon",
         {0.486f, 1, 0.745f},
         blackBack,
         {0.195f, 0.699f, 0.324f}},
        {RarityID::Rare, "Script/Rarity_Rare", {0.09f, 0, 1}, whiteBack, {0.165f, 0.376f, 0.761f}},
        {RarityID::Epic, "Script/Rarity_Epic", {1, 0.473f, 0}, blackBack, {0.925f, 0.488f, 0.078f}},
        {RarityID::Legendary, "Script/Rarity_Legendary", {1, 0.89f, 0}, blackBack, {0.851f, 0.691f, 0.003f}},
        {RarityID::Mythical,
         "Script/Rarity_Mythical",
         {1, 0.375f, 0.79f},
         blackBack,
         {0.867f, 0.421f, 0.64f}},
    };
    for (const Rarity& rarity : rarities)
        if (rarity.Rareness == id) return &rarity;
    return nullptr;
}

} // namespace game
