#pragma once

#include "engine/draw/Camera.h"

namespace game {

// Photographs objects. The picture is there in the next frame that is drawn, and the photographer goes after
// it.
class RenderSnapshot : public engine::Component {
    COMPONENT(RenderSnapshot, engine::Component)
public:
    engine::Ref<engine::Camera> SnapshotCamera;
    int SnapshotTextureWidth = 512, SnapshotTextureHeight = 512;
    FIELDS(RenderSnapshot, SnapshotCamera, SnapshotTextureWidth, SnapshotTextureHeight)

    // Takes the object, which was made for it, out of sight of all other cameras, and ends it afterwards. The
    // size -1 is the component's own. With bestFit the picture holds just the whole object, else the object's
    // longest side is as high as the picture.
    engine::RenderTargetPtr TakeObjectSnapshot(engine::Object& object, int overrideRenderWidth = -1,
                                               int overrideRenderHeight = -1, bool bestFit = false);

    void SetUpOnCreate() override;
    void Tick() override;
    void OnDestroyed() override;

private:
    void Photographed() { m_isDone = true; }
    engine::Ref<engine::Object> m_object;
    bool m_isDone = false;
};

} // namespace game
