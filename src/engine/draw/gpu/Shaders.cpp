#include "engine/draw/gpu/Shaders.h"

#include "engine/base/Errors.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

// Hue, saturation and value are one matrix on the colour, worked out for each vertex. Values above 1 also
// lift the dark parts, so that 10 is white whatever the art.
constexpr const char* k_vertexShader = R"(
precision highp float;
uniform vec4 uAxes;
uniform vec2 uOrigin;
layout(location = 0) in vec2 aPosition;
layout(location = 1) in vec2 aUv;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec4 aTone;
out vec2 vUv;
out vec4 vColor;
#ifdef TONE
flat out vec3 vRed, vGreen, vBlue;
flat out float vLift;
#endif

void main() {
    gl_Position = vec4(uAxes.xy * aPosition.x + uAxes.zw * aPosition.y + uOrigin, 0.0, 1.0);
    vUv = aUv;
    vColor = aColor;
#ifdef TONE
    vec3 tone = aTone.xyz / 2048.0;
    float angle = tone.x * 6.2831853, c = cos(angle), a = (1.0 - c) / 3.0, b = sin(angle) * 0.57735027;
    mat3 hue = mat3(c + a, a + b, a - b, a - b, c + a, a + b, a + b, a - b, c + a);
    vec3 grey = vec3(0.299, 0.587, 0.114);
    mat3 saturation = mat3(tone.y) + (1.0 - tone.y) * mat3(grey.xxx, grey.yyy, grey.zzz);
    mat3 all = transpose(tone.z * (saturation * hue));
    vRed = all[0];
    vGreen = all[1];
    vBlue = all[2];
    vLift = max(tone.z - 1.0, 0.0) / 9.0;
#endif
}
)";

// The shift picks the finer of two smaller copies of a texture: shrunk art stays crisp, and one copy is half
// the work of mixing two.
constexpr const char* k_fragmentShader = R"(
precision mediump float;
uniform sampler2D uTexture;
in vec2 vUv;
in vec4 vColor;
#ifdef TONE
flat in vec3 vRed, vGreen, vBlue;
flat in float vLift;
#endif
out vec4 oColor;

void main() {
    vec4 t = texture(uTexture, vUv, -0.5);
#ifdef MASK
    if (t.a < 0.5) discard;
#endif
#ifdef TONE
    vec3 rgb = vec3(dot(vRed, t.rgb), dot(vGreen, t.rgb), dot(vBlue, t.rgb)) + vLift * t.a;
    t.rgb = clamp(rgb, 0.0, t.a);
#endif
    oColor = t * vColor;
}
)";

unsigned Compile(GLenum kind, const std::string& source) {
    const unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (!fine) {
        char message[1024] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        throw InvalidOperation(std::string("The driver refuses a shader: ") + message);
    }
    return shader;
}

ShaderProgram Build(const std::string& option) {
    const std::string head = "#version 300 es\n" + option;
    const unsigned id = glCreateProgram();
    glAttachShader(id, Compile(GL_VERTEX_SHADER, head + k_vertexShader));
    glAttachShader(id, Compile(GL_FRAGMENT_SHADER, head + k_fragmentShader));
    glLinkProgram(id);
    return {id, glGetUniformLocation(id, "uAxes"), glGetUniformLocation(id, "uOrigin")};
}

} // namespace

const Shaders& Shaders::Instance() {
    static const Shaders shaders{Build(""), Build("#define TONE\n"), Build("#define MASK\n")};
    return shaders;
}

} // namespace engine
