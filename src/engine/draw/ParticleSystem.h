#pragma once

#include "engine/anim/Curve.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

#include <vector>

namespace engine {

// A number that each particle picks anew. In templates one number, or [low, high].
struct Spread {
    float low = 0, high = 0;
    Spread& operator*=(float factor) {
        low *= factor;
        high *= factor;
        return *this;
    }
};
void FromTemplate(const nlohmann::ordered_json& json, Spread& spread);

// What the object's scale changes: everything, with all parents' scales or only its own, or just the area in
// which particles begin.
ENUM(ParticleScaling, int, Hierarchy = 0, Local, Shape)

// Many small sprites that fly, turn and fade. Lengths are in units, times in seconds, angles in degrees.
class ParticleSystem final : public Renderer {
    COMPONENT(ParticleSystem, Renderer)
public:
    struct Burst {
        float time = 0;
        int count = 8;
        FIELDS(Burst, time, count)
    };

    // Of all bits, for slower devices. Single ones always stay, so that nothing happens unseen.
    static inline float Share = 1;

    // When they come.
    bool playOnStart = true, looping = false;
    float delay = 0;
    float duration = 1; // of one round; bursts come again in each when looping
    float rate = 0;     // each second
    std::vector<Burst> bursts;
    bool endsObject = false; // destroys its object once nothing on it and below it is alive

    // How they begin. They take turns with the sprites and colours; Sprite::colors gives bits the look of an
    // object.
    std::vector<SpritePtr> sprites;
    std::vector<Color> colors{Color{}};
    Spread lifetime{1, 1}, size{0.2f, 0.2f}, speed{1, 1}, rotation, spin;
    Spread direction{0, 360}; // 0 is to the right, 90 up
    float radius = 0;         // they begin within this circle
    float flatness = 1;       // less: circle and directions lie flat on the ground
    ParticleScaling scaling = ParticleScaling::Hierarchy;

    // How they go on. Curves run from 0 to 1 over a particle's life and multiply; empty ones are 1.
    float gravity = 0; // downwards
    float drag = 0;    // share of the speed that is lost in a second, about
    Vec2 drift;        // added to the speed, without drag
    Curve sizeOverLife, alphaOverLife;
    bool followsObject = false;  // else they stay where they are when it moves
    bool facesDirection = false; // the sprite's right side goes ahead

    FIELDS_WITH_BASE(ParticleSystem, Renderer, playOnStart, looping, delay, duration, rate, bursts,
                     endsObject, sprites, colors, lifetime, size, speed, rotation, spin, direction, radius,
                     flatness, scaling, gravity, drag, drift, sizeOverLife, alphaOverLife, followsObject,
                     facesDirection)

    void Play();  // from the start; one that plays goes on
    void Stop();  // no new ones; those out fly on
    void Clear(); // removes those out
    void Emit(int count);
    METHODS(ParticleSystem, Play, Stop, Clear, Emit)

    bool IsPlaying() const { return m_playing; }
    bool IsAlive() const { return m_playing || !m_particles.empty(); }
    int Count() const { return int(m_particles.size()); }

    // Makes a system that doesn't follow its parents' scale fit a scaled copy.
    void ScaleBy(float factor);

    void SetUpOnCreate() override;
    void Tick() override;
    Bounds WorldBounds() const override;
    void Draw(Painter& painter) override;

private:
    struct Particle {
        Vec2 position, velocity; // in the world, or from the object
        float age, life, size, angle, spin;
        Color color;
        SpritePtr sprite;
    };
    float ScaleNow() const;
    Vec2 Origin() const; // what the positions count from
    void EmitDue(float from, float to);
    void EndObject();
    void Move(float seconds);
    float SizeOf(const Particle& particle) const;

    std::vector<Particle> m_particles;
    bool m_playing = false;
    float m_time = 0;     // since Play
    float m_fraction = 0; // of the next particle
};

} // namespace engine
