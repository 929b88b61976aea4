#pragma once

// The driver's programs for the painter's vertices.
namespace engine {

struct ShaderProgram {
    unsigned id;
    int axes, origin; // uniforms: where the view's x and y axes and its origin land
};

struct Shaders {
    ShaderProgram plain; // the texture times the vertex colour
    ShaderProgram tone;  // also with hue, saturation and value; twice the work for each pixel
    ShaderProgram mask;  // leaves out what is less than half opaque

    static const Shaders& Instance();
};

} // namespace engine
