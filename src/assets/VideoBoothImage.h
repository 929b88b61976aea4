#pragma once

#include "assets/VideoBooth.h"

namespace game {

class DrawnObject;

// Shows a board object alive in the picture on its object, for as long as this is active.
class VideoBoothImage : public engine::Component {
    COMPONENT(VideoBoothImage, engine::Component)
public:
    int RenderWidth = 512, RenderHeight = 512;
    FIELDS(VideoBoothImage, RenderWidth, RenderHeight)

    // By the name of its template; the same name again changes nothing.
    void Play(const std::string& prefabName, float scale = 1, bool killTweens = false);
    void CleanUp();

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { CleanUp(); }

private:
    void Film(DrawnObject* object, float scale, bool killTweens);

    VideoBooth::Request _request;
    std::string _prefabName;
    engine::Ref<DrawnObject> _drawnObject;
};

} // namespace game
