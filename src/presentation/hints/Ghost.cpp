#include "presentation/hints/Ghost.h"

#include "board/objects/DrawnObject.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

using engine::Object;
using engine::SpriteRenderer;

REGISTER_COMPONENT(Ghost)

static constexpr float k_strength = 0.5f; // of its colours beside those of the object
static constexpr int k_aboveObjects = 10;

static void CopyPicture(const SpriteRenderer& original, Object* ghost) {
    Object* copy = Object::Create("Picture", ghost);
    copy->SetPosition(original.Owner()->Position());
    copy->SetRotation(original.Owner()->Rotation());
    copy->SetLocalScale(original.Owner()->Scale());
    auto* picture = copy->Add<SpriteRenderer>();
    picture->sprite = original.sprite;
    picture->color = original.color;
    picture->material = original.material; // it may read the colour as hue, saturation and value
    picture->flipX = original.flipX;
    picture->flipY = original.flipY;
    picture->size = original.size;
    picture->sortingLayer = original.sortingLayer;
    picture->sortingOrder = original.sortingOrder + k_aboveObjects;
}

Ghost* Ghost::Of(const DrawnObject& object, Object* parent) {
    Object* owner = Object::Create("Ghost", parent);
    owner->SetPosition(object.DrawnObjectPosition());
    for (const SpriteRenderer* picture : object.Root()->GetAllInChildren<SpriteRenderer>())
        if (picture->IsEnabled()) CopyPicture(*picture, owner);
    auto* ghost = owner->Add<Ghost>();
    ghost->SetAlpha(1);
    return ghost;
}

void Ghost::SetAlpha(float alpha) {
    m_alpha = alpha;
    for (SpriteRenderer* picture : Owner()->GetAllInChildren<SpriteRenderer>(true))
        picture->SetAlpha(alpha * k_strength);
}

} // namespace game
