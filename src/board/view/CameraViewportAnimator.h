#pragma once

#include "engine/base/Event.h"
#include "engine/object/Component.h"

namespace engine {
class Camera;
class RectTransform;
} // namespace engine

namespace game {

// Sits on a panel that slides over a side of the screen and tells cameras how much of its width is covered.
class CameraViewportAnimator : public engine::Component {
    COMPONENT(CameraViewportAnimator, engine::Component)

public:
    float _lerp = 0; // how far the panel has come in; its animation sets it
    float _uiWidth = 0;
    engine::Ref<engine::RectTransform> _referenceTransform; // as wide as the whole screen
    FIELDS(CameraViewportAnimator, _lerp, _uiWidth, _referenceTransform)

    using Listener = engine::Delegate<void(float)>;         // the covered share
    static void ListenForUpdates(const Listener& listener); // hears the present value at once
    static void StopListeningForUpdates(const Listener& listener);

    void SetUpOnCreate() override;
    void AfterTick() override;

private:
    float CoveredShare() const;

    float m_lastLerp = 0;
};

// Narrows the camera beside it to what a sliding panel leaves free.
class CameraViewportListener : public engine::Component {
    COMPONENT(CameraViewportListener, engine::Component)

public:
    engine::Ref<engine::Camera> _camera;
    bool _invertLerp = true; // else it keeps the covered part
    FIELDS(CameraViewportListener, _camera, _invertLerp)

    void OnUpdateViewport(float coveredShare);

    void SetUpOnCreate() override;
    void OnDestroyed() override;
};

} // namespace game
