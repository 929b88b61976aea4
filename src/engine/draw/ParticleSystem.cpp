/*
 * Simulates and draws streams and bursts of sprites. Each Tick moves the particles that are out,
 * then advances the clock and turns the stretch of time just passed into a count for Emit, which
 * appends to m_particles. WorldBounds and Draw read that list without changing it. Positions in it
 * count from Origin, so whatever stores or reads them has to go through that method.
 */
#include "engine/draw/ParticleSystem.h"

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/draw/Painter.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(ParticleSystem)

namespace {

// Effects must not disturb the numbers that the game's rules draw.
Random s_random(1);

float Pick(const Spread& spread) {
    return s_random.Float(spread.low, spread.high);
}

Vec2 Direction(float degrees) {
    return {std::cos(degrees * k_pi / 180), std::sin(degrees * k_pi / 180)};
}

} // namespace

// One number sets both ends, so Pick has a single value to give. A list shorter than two throws.
void FromTemplate(const nlohmann::ordered_json& json, Spread& spread) {
    if (json.is_number())
        spread.low = spread.high = json.get<float>();
    else
        spread = {json.at(0).get<float>(), json.at(1).get<float>()};
}

void ParticleSystem::SetUpOnCreate() {
    if (playOnStart) Play();
}

void ParticleSystem::Play() {
    // A call while playing changes nothing. After Stop the clock starts anew, and particles still
    // out stay.
    if (m_playing) return;
    m_playing = true;
    m_time = -delay;
    m_fraction = 0;
}
void ParticleSystem::Stop() {
    m_playing = false;
}
void ParticleSystem::Clear() {
    m_particles.clear();
}

// Changes the settings only. Particles already out keep their size and speed, but gravity and
// drift are read in every Move and so change for them at once.
void ParticleSystem::ScaleBy(float factor) {
    size *= factor;
    speed *= factor;
    radius *= factor;
    gravity *= factor;
    drift = drift * factor;
}

// Only x counts, and without its sign, so that a mirrored object doesn't get negative sizes.
float ParticleSystem::ScaleNow() const {
    switch (scaling) {
    case ParticleScaling::Hierarchy:
        return std::fabs(Owner()->Scale().x);
    case ParticleScaling::Local:
        return std::fabs(Owner()->LocalScale().x);
    case ParticleScaling::Shape:
        break;
    }
    return 1;
}

// For a system that follows, positions are offsets from the object; else they are world positions.
// It is asked anew each time, so switching followsObject shifts the particles that are out.
Vec2 ParticleSystem::Origin() const {
    return followsObject ? Owner()->Position().XY() : Vec2{};
}

void ParticleSystem::Emit(int count) {
    if (count > 1) count = std::max(1, int(std::lround(Share * float(count))));
    // Removes them from the setting for good; Draw relies on each particle having a sprite.
    std::erase(sprites, nullptr);
    if (sprites.empty() || colors.empty()) return;
    const float scale = ScaleNow();
    // With Shape, ScaleNow is 1: sizes and speeds stay, and the circle alone takes the object's
    // scale.
    const float area = radius * (scaling == ParticleScaling::Shape ? std::fabs(Owner()->Scale().x) : scale);
    const Vec2 center = Owner()->Position().XY() - Origin();
    const float turn = Owner()->Rotation().z;
    const int firstColor = s_random.Int(0, int(colors.size())),
              firstSprite = s_random.Int(0, int(sprites.size()));
    for (int i = 0; i < count; ++i) {
        // Those that start together share out directions, colours and sprites, so that a burst looks full.
        const float share = (float(i) + s_random.Float(0, 1)) / float(count);
        // In a burst of four over 0 to 360 degrees, each gets its own quarter: the second flies
        // somewhere between 90 and 180. Flatness comes after the turn, so the squashed circle
        // stays level however the object is turned.
        const Vec2 way = Direction(Lerp(direction.low, direction.high, share) + turn) * Vec2{1, flatness};
        // The root spreads them evenly over the circle.
        const Vec2 place = Direction(s_random.Float(0, 360)) * (area * std::sqrt(s_random.Float(0, 1)));
        // The least lifetime keeps age / life from dividing by zero. Size and speed take the scale
        // of this moment; later changes of scale don't reach them.
        m_particles.push_back({center + place * Vec2{1, flatness}, way * (Pick(speed) * scale), 0,
                               std::max(Pick(lifetime), 0.01f), Pick(size) * scale, Pick(rotation),
                               Pick(spin), colors[std::size_t(firstColor + i) % colors.size()],
                               sprites[std::size_t(firstSprite + i) % sprites.size()]});
    }
}

// All that begin from one moment of the system's time up to another.
void ParticleSystem::EmitDue(float from, float to) {
    // The remainder waits for the next tick: at 10 a second and ticks of 0.016 s, each adds 0.16,
    // the seventh reaches 1.12, one comes out and 0.12 stays. Time before zero is the delay and
    // adds nothing.
    m_fraction += Share * rate * (to - std::max(from, 0.f));
    int count = int(m_fraction);
    m_fraction -= float(count);
    // Start of the round that `from` lies in: with a duration of 2 and `from` at 5, it is 4. A
    // burst at 0.5 is then tried at 4.5, 6.5 and so on.
    const float round = std::floor(std::max(from, 0.f) / duration) * duration;
    for (const Burst& burst : bursts)
        for (float time = round + burst.time; time < to; time += duration) {
            // `from` is included and `to` is not, so a burst on the border of two ticks comes just
            // once.
            if (time >= from) count += burst.count;
            if (!looping) break;
        }
    Emit(count);
}

void ParticleSystem::Tick() {
    // A system that has never played isn't alive either, so endsObject applies to it too.
    if (!IsAlive()) {
        if (endsObject) EndObject();
        return;
    }
    const float seconds = Time::Delta();
    // Before emitting, so that new particles start at age 0 where they were placed.
    Move(seconds);
    if (!m_playing) return;
    const float before = m_time;
    m_time += seconds;
    if (m_time <= 0) return;
    // Without looping, the stretch is cut at the end of the round, so a long frame emits no more
    // than a short one.
    EmitDue(before, looping ? m_time : std::min(m_time, duration));
    if (!looping && m_time >= duration) m_playing = false;
}

void ParticleSystem::EndObject() {
    // Systems without endsObject count as well; the object waits for their particles too.
    for (const ParticleSystem* system : Owner()->GetAllInChildren<ParticleSystem>())
        if (system->IsAlive()) return;
    Destroy(Owner());
}

void ParticleSystem::Move(float seconds) {
    // The exponential makes drag independent of the frame rate: with a drag of 1, two steps of 0.5
    // s keep 0.61 * 0.61 = 0.37 of the speed, as one step of 1 s does.
    const float keep = std::exp(-drag * seconds), fall = gravity * ScaleNow() * seconds;
    for (Particle& particle : m_particles) {
        particle.age += seconds;
        particle.velocity = particle.velocity * keep - Vec2{0, fall};
        particle.position += (particle.velocity + drift) * seconds;
        particle.angle += particle.spin * seconds;
    }
    // Done after ageing, so age / life stays below 1 where the curves are read.
    std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

float ParticleSystem::SizeOf(const Particle& particle) const {
    return particle.size * (sizeOverLife.IsEmpty() ? 1 : sizeOverLife.At(particle.age / particle.life));
}

Bounds ParticleSystem::WorldBounds() const {
    const Vec3 place = Owner()->Position();
    // Begins as a point at the object, which is also the whole box when no particles are out.
    Bounds bounds{place, place};
    const Vec2 origin = Origin();
    for (const Particle& particle : m_particles) {
        const Vec2 at = origin + particle.position;
        const float reach = particle.size; // more than half a turned square's diagonal
        bounds.Encapsulate({{at.x - reach, at.y - reach, place.z}, {at.x + reach, at.y + reach, place.z}});
    }
    return bounds;
}

void ParticleSystem::Draw(Painter& painter) {
    const Vec2 origin = Origin();
    for (const Particle& particle : m_particles) {
        const Vec2 way = particle.velocity + drift;
        const float angle = particle.angle + (facesDirection ? std::atan2(way.y, way.x) * 180 / k_pi : 0);
        const Vec2 art = particle.sprite->Size();
        // The sprite's longer side becomes the size: art of 2 by 1 units at size 0.5 is scaled by
        // 0.25 and covers 0.5 by 0.25.
        const float scale = SizeOf(particle) / std::max(art.x, art.y);
        const float alpha = alphaOverLife.IsEmpty() ? 1 : alphaOverLife.At(particle.age / particle.life);
        painter.Draw(*particle.sprite,
                     Affine::From(Vec3(origin + particle.position), {0, 0, angle}, {scale, scale, 1}),
                     particle.color.WithAlpha(particle.color.a * alpha));
    }
}

} // namespace engine
