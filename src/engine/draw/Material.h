#pragma once

#include "engine/base/Math.h"

#include <nlohmann/json_fwd.hpp>

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Material;
using MaterialPtr = std::shared_ptr<Material>;

// How colours are changed while drawing. Renderers share materials; a private copy is for one that flashes.
//
// Shaders, by name:
//   "Sprite"                the renderer's colour tints; no properties
//   "HSV"                   also _Hue (turns), _Saturation and _Value; neutral 0, 1, 1; value 10 is white, -1
//   black "Custom/Color to HSV"   as "HSV", and the renderer's colour counts as (1 - hue, saturation, value,
//   alpha)
class Material {
public:
    enum class Shader { Sprite, Hsv, ColorToHsv };

    explicit Material(Shader shader = Shader::Sprite) : m_shader(shader) {}
    static const MaterialPtr& Named(std::string_view shader); // the shared one; "Sprite" when unknown
    MaterialPtr Copy() const { return std::make_shared<Material>(*this); }

    Shader GetShader() const { return m_shader; }
    void SetShader(std::string_view name);

    bool Has(std::string_view property) const;
    float GetFloat(std::string_view property) const; // 0 when it has none
    void SetFloat(std::string_view property, float value);

    float hue = 0, saturation = 1, value = 1;
    Color baseColor;        // "_BaseColor"
    Vec2 offset;            // "_Offset": moves the texture, in shares of its size
    bool additive = false;  // light: adds to what is behind
    int renderQueue = 3000; // sorts between equal orders, before depth

private:
    float Material::* Property(std::string_view name) const; // null when the shader lacks it

    Shader m_shader;
};

void FromTemplate(const nlohmann::ordered_json& json, MaterialPtr& material); // a shader's name

} // namespace engine
