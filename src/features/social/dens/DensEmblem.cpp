/*
 * Describes den emblems as indices into the lists of a data asset, and converts them to a short
 * code and to pictures. A code goes through TryConvertStringToConfig and ReadLayer into a
 * DensEmblemConfig, Layers looks up a sprite and a colour for each layer, and DensEmblemContainer
 * puts them on its pictures. The asset is loaded on the first use of Get and shared from then on.
 */
#include "features/social/dens/DensEmblem.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/base/NumberText.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/content/DataAsset.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/UIUtils.h"

#include <fmt/format.h>

namespace game {

using Definition = DensEmblemDefinition;

REGISTER_COMPONENT(DensEmblemContainer)

const Definition& Definition::Get() {
    static const auto definition = engine::LoadDataAsset<Definition>("Dens/DensEmblemDefinition");
    // Without the asset nothing here can work, so this throws and callers get no empty definition.
    if (!definition) throw engine::KeyNotFound("the dens have no emblems");
    return *definition;
}

DensEmblemConfig Definition::Randomize() {
    const auto any = [](const auto& list) { return engine::Random::Shared().Int(0, int(list.size())); };
    const Definition& all = Get();
    // The order must be that of the fields in DensEmblemConfig, since they are filled by position.
    // A colour drawn from the wrong list would still compile.
    return {any(all.BaseColors),  any(all.PatternSprites), any(all.PatternColors), any(all.FrameSprites),
            any(all.FrameColors), any(all.SymbolSprites),  any(all.SymbolColors)};
}

// --- As text ---

std::string Definition::ConvertConfigToString(const DensEmblemConfig& c) {
    // The base has a single shape, so its first number is a fixed 0 and only the colour varies.
    return fmt::format("b0,{};p{},{};f{},{};s{},{}", c.baseColor, c.pattern, c.patternColor, c.frame,
                       c.frameColor, c.symbol, c.symbolColor);
}

static bool ReadLayer(const std::string& layer, DensEmblemConfig& config) {
    // The shortest layer is a letter, a digit, a comma and a digit, like "b0,3".
    if (layer.size() < 4) return false;
    const std::vector<std::string> parts = engine::Split(std::string_view(layer).substr(1), ',');
    if (parts.size() != 2) return false;
    const auto number = [&](int part) {
        // Text that is no number counts as 0 and doesn't make the layer fail: "p1,x" gives pattern
        // 1 with colour 0.
        return engine::ParseNumber<int>(engine::Trim(parts[std::size_t(part)])).value_or(0);
    };
    switch (layer[0]) {
    case 'b':
        config.baseColor = number(1); // there is only one shape
        return true;
    case 'p':
        // A negative shape is kept as it is: "p-1,4" gives pattern -1, which Layers later leaves
        // out.
        config.pattern = number(0), config.patternColor = number(1);
        return true;
    case 'f':
        config.frame = number(0), config.frameColor = number(1);
        return true;
    case 's':
        config.symbol = number(0), config.symbolColor = number(1);
        return true;
    default:
        return false;
    }
}

bool Definition::TryConvertStringToConfig(const std::string& code, DensEmblemConfig& config) {
    const std::vector<std::string> layers = engine::Split(code, ';');
    // The letter decides where the numbers go, so the four layers may come in any order. Reading
    // stops at the first bad one, and the layers before it have already changed config.
    const bool isRead = layers.size() == 4 && std::ranges::all_of(layers, [&](const std::string& layer) {
                            return ReadLayer(layer, config);
                        });
    if (!isRead) engine::Log::Error("[Nakama] [Dens] Failed to convert emblem code=" + code);
    return isRead;
}

// --- As picture ---

// Codes of other players may name what this game doesn't have.
template <class T> static const T& ChoiceOf(const std::vector<T>& list, int index) {
    if (index >= 0 && index < int(list.size())) return list[std::size_t(index)];
    engine::Log::Error("[Dens] An emblem names choice " + std::to_string(index) + ", which there isn't");
    // An index out of range falls back to the first choice, so a foreign emblem still shows
    // something. An empty list throws here.
    return list.at(0);
}

std::array<Definition::Layer, 4> Definition::Layers(const DensEmblemConfig& c) {
    const Definition& all = Get();
    const auto layer = [](int shape, const std::vector<engine::SpritePtr>& shapes, int color,
                          const std::vector<engine::Color>& colors) {
        // Only the shape can leave a layer out. A negative colour beside a valid shape goes to
        // ChoiceOf, which logs it and takes the first colour.
        return shape < 0 ? Layer() : Layer{ChoiceOf(shapes, shape), ChoiceOf(colors, color)};
    };
    static const std::vector<engine::SpritePtr> base{engine::SpriteLibrary::Get("den_emblem_base")};
    // The base has no shape index of its own, so its colour stands in: below 0 the layer is left
    // out, otherwise shape 0 is used.
    return {layer(c.baseColor < 0 ? -1 : 0, base, c.baseColor, all.BaseColors),
            layer(c.pattern, all.PatternSprites, c.patternColor, all.PatternColors),
            layer(c.frame, all.FrameSprites, c.frameColor, all.FrameColors),
            layer(c.symbol, all.SymbolSprites, c.symbolColor, all.SymbolColors)};
}

void DensEmblemContainer::SetEmblem(const DensEmblemConfig& config) {
    m_config = config;
    const auto shown = Definition::Layers(config);
    // Stops at the shorter of the two, so a widget with fewer pictures shows just the back layers.
    for (std::size_t i = 0; i < layers.size() && i < shown.size(); ++i) {
        UIUtils::SafeSetActive(layers[i].Get(), shown[i].sprite != nullptr);
        layers[i]->sprite = shown[i].sprite;
        layers[i]->SetColor(shown[i].color);
    }
}

void DensEmblemContainer::SetSelected(bool on) {
    UIUtils::SafeSetActive(selected, on);
}

void DensEmblemContainer::PlaySheen() {
    // Does nothing when the widget has no sheen, or the sheen has no player.
    if (auto* player = sheen ? sheen->Get<engine::ClipPlayer>() : nullptr) player->Play();
}

} // namespace game
