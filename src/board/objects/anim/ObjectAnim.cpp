#include "board/objects/anim/ObjectAnim.h"

#include "board/grid/CameraManager.h"
#include "board/objects/DrawnObject.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"

namespace game {

using engine::Tween;
using engine::Vec2;

void ObjectAnim::PlayNewObjectAppear(DrawnObject& object) {
    if (Tween::CountKind(object.Owner(), "Scale") > 0) return;
    const Vec2 resting = object.RestingScale().XY();
    object.Owner()->SetLocalScale({resting.x * 0.3f, resting.y * 0.3f, object.RestingScale().z});
    Tween::ScaleTo(object.Owner(), resting, 0.35f).Named("ScaleAppear").With(engine::Ease::OutBack);
}
void ObjectAnim::PlayDieFromTimeout(DrawnObject& object, float seconds) {
    Tween::ScaleTo(object.Owner(), Vec2{}, seconds).Named("ScaleDie").With(engine::Ease::InQuad);
}
void ObjectAnim::PlayHitBoundary(DrawnObject& object) {
    Tween::PunchPosition(object.LocalPositionAnimTarget(), {0.1f, 0}, 0.4f).Named("HitBoundary");
}
void ObjectAnim::ShakeCamera_VerticalImpact() {
    if (CameraManager* camera = CameraManager::Instance()) camera->Shake({0, 0.075f}, 0.5f);
}

} // namespace game
