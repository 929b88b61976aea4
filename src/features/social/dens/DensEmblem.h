#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

#include <array>
#include <string>
#include <vector>

namespace engine {
class Picture;
}

namespace game {

// A den's emblem: what each of its layers shows. One below 0 leaves its layer out; colours have no such.
struct DensEmblemConfig {
    int baseColor = 0, pattern = 0, patternColor = 0, frame = 0, frameColor = 0, symbol = 0, symbolColor = 0;
    bool operator==(const DensEmblemConfig&) const = default;
};

// What there is to choose from.
struct DensEmblemDefinition {
    std::vector<engine::Color> BaseColors, PatternColors, FrameColors, SymbolColors;
    std::vector<engine::SpritePtr> PatternSprites, FrameSprites, SymbolSprites;
    FIELDS(DensEmblemDefinition, BaseColors, PatternColors, FrameColors, SymbolColors, PatternSprites,
           FrameSprites, SymbolSprites)

    static const DensEmblemDefinition& Get();

    // From back to front; a sprite of none is a layer left out.
    struct Layer {
        engine::SpritePtr sprite;
        engine::Color color;
    };
    static std::array<Layer, 4> Layers(const DensEmblemConfig& config);

    static DensEmblemConfig Randomize();                                      // with all its layers
    static std::string ConvertConfigToString(const DensEmblemConfig& config); // "b0,3;p1,4;f0,2;s5,6"
    // False, and logged, for what is no such code; what was read until then is kept.
    static bool TryConvertStringToConfig(const std::string& code, DensEmblemConfig& config);
    static DensEmblemConfig Read(const std::string& code) {
        DensEmblemConfig config;
        TryConvertStringToConfig(code, config);
        return config;
    }
};

// Draws an emblem as large as its widget, "widgets/Emblem". In lists it can be chosen.
class DensEmblemContainer : public engine::Component {
    COMPONENT(DensEmblemContainer, engine::Component)
public:
    std::vector<engine::Ref<engine::Picture>> layers;
    engine::Ref<engine::Object> selected; // around the chosen one
    engine::Ref<engine::Object> sheen;
    FIELDS(DensEmblemContainer, layers, selected, sheen)

    void SetEmblem(const DensEmblemConfig& config);
    void SetEmblem(const std::string& code) { SetEmblem(DensEmblemDefinition::Read(code)); }
    const DensEmblemConfig& EmblemConfig() const { return m_config; }

    void SetSelected(bool on);
    void PlaySheen();

private:
    DensEmblemConfig m_config;
};

} // namespace game
