#pragma once

#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace game {

class DrawnObject;

// Small components that templates carry to vary and dress up board objects.

// Something on a board object that shows and hides by itself, such as a question mark. Its template hangs it
// right below the object's own node.
class Component_ObjectContainer : public engine::Component {
    COMPONENT(Component_ObjectContainer, engine::Component)

public:
    engine::Ref<engine::Object> m_object; // may be missing
    FIELDS(Component_ObjectContainer, m_object)

    DrawnObject* OwningObject() const { return m_owner; }
    void SetActive(bool active);
    void ActivateObject() { SetActive(true); }
    void DeactivateObject() { SetActive(false); }

    void SetUpOnCreate() override;

private:
    engine::Ref<DrawnObject> m_owner;
};

// Is worn in December only. The month is looked up when the object is made.
class ChristmasHat : public engine::Component {
    COMPONENT(ChristmasHat, engine::Component)

public:
    bool IsForOtherMonths = false; // what makes room for it
    FIELDS(ChristmasHat, IsForOtherMonths)

    void SetUpOnCreate() override;
};

// The shadow of a board object: on the ground right below it, however it hops and turns. Icons have none.
class ShadowCompanion : public engine::Component {
    COMPONENT(ShadowCompanion, engine::Component)

public:
    void TurnOffShadow();
    void TurnOnShadow();

    void SetUpOnCreate() override;
    void AfterTick() override;

private:
    engine::Ref<DrawnObject> m_caster;
};

// Draws one of several pictures.
class Component_RandomizedSprite : public engine::Component {
    COMPONENT(Component_RandomizedSprite, engine::Component)

public:
    engine::Ref<engine::SpriteRenderer> spriteRenderer;
    std::vector<engine::SpritePtr> sprites; // none: the picture stays as it is
    FIELDS(Component_RandomizedSprite, spriteRenderer, sprites)

    void SetUpOnCreate() override;
};

// What its maker can take away without knowing more of it.
class IDetachable {
public:
    virtual ~IDetachable() = default;
    virtual void Detach() = 0;
};
class Component_Detachable : public engine::Component, public IDetachable {
    COMPONENT(Component_Detachable, engine::Component)

public:
    void Detach() override;
    METHODS(Component_Detachable, Detach)
};

// On a part of a locked chest: its picture takes the place of the parent's.
class LockedChestTestGraphicSwap : public engine::Component {
    COMPONENT(LockedChestTestGraphicSwap, engine::Component)

public:
    void Init();

    void BeginOnFirstFrame() override { Init(); }
    void Tick() override;

private:
    void SetChestGraphic();

    engine::Ref<engine::SpriteRenderer> originalArt, newArt;
    int m_updatedFrames = 0;
};

// Withdrawn: tells the author of a template that still carries it.
class Component_LifeAppointment : public engine::Component {
    COMPONENT(Component_LifeAppointment, engine::Component)

public:
    void SetUpOnCreate() override;
};

// Marks and references for the authors of templates and scenes, without any behaviour.
class DrawnObjectDebugTool : public engine::Component {
    COMPONENT(DrawnObjectDebugTool, engine::Component)
};
class InnerSprite : public engine::Component {
    COMPONENT(InnerSprite, engine::Component)
};
class SceneObjectContainer : public engine::Component {
    COMPONENT(SceneObjectContainer, engine::Component)

public:
    engine::Ref<engine::Object> SceneObject1, SceneObject2, SceneObject3;
    FIELDS(SceneObjectContainer, SceneObject1, SceneObject2, SceneObject3)
};

} // namespace game
