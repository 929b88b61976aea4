/*
 * Runs a particle system over time and counts its living particles to check bursts, emission rate,
 * stopping and the end of its object. The fixture leaves the object inactive, so each test makes
 * its settings first and then activates it to start the effect.
 */
#include "engine/draw/ParticleSystem.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "tests/GameTest.h"

using namespace engine;

namespace {

class ParticleTest : public GameTest {
protected:
    ParticleTest() {
        object = Object::Create("Effect");
        object->SetActive(false); // until its settings are made
        system = object->Add<ParticleSystem>();
        system->sprites = {Sprite::From(std::make_shared<Texture>(Image(4, 4)))};
    }

    Object* object;
    ParticleSystem* system;
};

} // namespace

TEST_F(ParticleTest, BurstFliesFadesAndEndsItsObject) {
    system->bursts = {{0, 8}, {0.5f, 4}};
    system->lifetime = {0.3f, 0.3f};
    system->endsObject = true;
    object->SetActive(true);
    // The Ref turns false once the object is gone, which a raw pointer couldn't tell.
    const Ref<Object> effect = object;

    Frames(2);
    EXPECT_EQ(system->Count(), 8);
    // The first 8 are past their 0.3 s now, and the next burst is due at 0.5 s. Being empty in
    // between must not end the object.
    Run(0.35f);
    EXPECT_EQ(system->Count(), 0);
    Run(0.2f);
    EXPECT_EQ(system->Count(), 4);
    Run(0.6f);
    EXPECT_FALSE(effect) << "all burnt out";
}

TEST_F(ParticleTest, LoopEmitsAtItsRateUntilStopped) {
    system->looping = true;
    system->rate = 20;
    system->lifetime = {0.5f, 0.5f};
    object->SetActive(true);
    Run(3);
    // At 20 a second, each living 0.5 s, the count levels off at 20 x 0.5 = 10.
    EXPECT_NEAR(system->Count(), 10, 1);

    system->Stop();
    EXPECT_FALSE(system->IsPlaying());
    EXPECT_TRUE(system->IsAlive());
    system->Emit(3);
    // Particles live 0.5 s, so 0.6 s outlasts those emitted after the stop as well.
    Run(0.6f);
    EXPECT_FALSE(system->IsAlive());
}
