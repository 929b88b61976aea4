/*
 * Looks up shaders and their properties by name. Property turns a name into a pointer to a member,
 * or null when the current shader lacks it, and Has, GetFloat and SetFloat all rest on that: a
 * missing property reads as 0 and ignores writes.
 */
#include "engine/draw/Material.h"

#include "engine/base/Log.h"

#include <array>

namespace engine {
namespace {

constexpr std::array<std::string_view, 3> k_shaders{"Sprite", "HSV", "Custom/Color to HSV"}; // as Shader

Material::Shader ShaderNamed(std::string_view name) {
    const auto found = std::find(k_shaders.begin(), k_shaders.end(), name);
    // The place in the list becomes the enum's value, so both must keep the same order.
    if (found != k_shaders.end()) return Material::Shader(found - k_shaders.begin());
    Log::Warning("There is no shader \"" + std::string(name) + "\"");
    return Material::Shader::Sprite;
}

} // namespace

const MaterialPtr& Material::Named(std::string_view shader) {
    // Made at the first call, in the enum's order again. Changing one of these changes it for all
    // who share it.
    static const std::array<MaterialPtr, 3> shared{std::make_shared<Material>(Shader::Sprite),
                                                   std::make_shared<Material>(Shader::Hsv),
                                                   std::make_shared<Material>(Shader::ColorToHsv)};
    return shared[std::size_t(ShaderNamed(shader))];
}

void Material::SetShader(std::string_view name) {
    // Hue, saturation and value stay as they are, so they count again once a shader that has them
    // returns.
    m_shader = ShaderNamed(name);
}

float Material::* Material::Property(std::string_view name) const {
    if (m_shader == Shader::Sprite) return nullptr;
    if (name == "_Hue") return &Material::hue;
    if (name == "_Saturation") return &Material::saturation;
    if (name == "_Value") return &Material::value;
    return nullptr;
}

bool Material::Has(std::string_view property) const {
    return Property(property) != nullptr;
}

float Material::GetFloat(std::string_view property) const {
    const auto member = Property(property);
    return member ? this->*member : 0;
}
void Material::SetFloat(std::string_view property, float newValue) {
    if (const auto member = Property(property)) this->*member = newValue;
}

void FromTemplate(const nlohmann::ordered_json& json, MaterialPtr& material) {
    material = Material::Named(json.get<std::string>());
}

} // namespace engine
