/*
 * Turns the gyroscope's rotation rate into a movement on each tick and hands it to the effect's
 * Move, which shifts texture offsets or the object itself. Movements add up from tick to tick,
 * since only the rate is read and not the attitude.
 */
#include "board/view/GyroscopeEffects.h"

#include "engine/base/Time.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"

namespace game {

REGISTER_COMPONENT(GyroscopeEffect)
REGISTER_COMPONENT(GyroReflectionOffsetController)
REGISTER_COMPONENT(GyroReflectionOffsetController_UGUI)
REGISTER_COMPONENT(GyroscopeEffect_TransformMovement)

static constexpr float k_textureMovement = 0.02f; // of a texture's size

void GyroscopeEffect::BeginOnFirstFrame() {
    if (!engine::Input::GetGyroscope()) SetEnabled(false);
}

void GyroscopeEffect::Tick() {
    const auto& gyroscope = engine::Input::GetGyroscope();
    // EnableGyroscope can switch the effect on again where there is no gyroscope.
    if (!gyroscope) return;
    // Rate times seconds gives radians: 0.5 over 0.02 seconds is 0.01, or about 0.57 degrees.
    const engine::Vec3 degrees = gyroscope->rotationRate * (engine::Time::Delta() * 180 / engine::k_pi);
    Move({-degrees.y * m_xMovementPerDegreeRotation, degrees.x * m_yMovementPerDegreeRotation}, -degrees.z);
}

void GyroReflectionOffsetController::InitTextures(const std::vector<engine::Object*>& frames) {
    gyroTextures.clear();
    for (const engine::Object* frame : frames) gyroTextures.push_back(frame->Get<engine::Picture>());
}
void GyroReflectionOffsetController::Move(engine::Vec2 movement, float) {
    for (const auto& picture : gyroTextures)
        if (picture && picture->material) picture->material->offset -= movement * k_textureMovement;
}

void GyroReflectionOffsetController_UGUI::Move(engine::Vec2 movement, float) {
    // One sum is written to all the materials, so they stay in step whatever offsets they had
    // before.
    m_offset += movement * k_textureMovement;
    for (const engine::MaterialPtr& material : gyroTexturesMaterials) material->offset = m_offset;
}

void GyroscopeEffect_TransformMovement::OnEnabled() {
    Owner()->SetLocalPosition({});
}
void GyroscopeEffect_TransformMovement::Move(engine::Vec2 movement, float yawDegrees) {
    Owner()->SetLocalPosition(Owner()->LocalPosition() + engine::Vec3(movement));
    if (m_rotateAroundZWithYaw)
        Owner()->SetLocalRotation(Owner()->LocalRotation() + engine::Vec3(0, 0, yawDegrees));
}

} // namespace game
