#pragma once

#include "assets/VideoBoothImage.h"

namespace game {

// Shows a board object in the interface: filmed, moving as on the board, or as a still picture.
class VideoBoothObjectView : public engine::Component {
    COMPONENT(VideoBoothObjectView, engine::Component)
public:
    ENUM_IN_CLASS(RenderBehavior, int, Default = 0, ForceVideo, ForceStaticImage)

    engine::Ref<engine::Picture> Icon;
    engine::Ref<game::VideoBoothImage> VideoBoothImage;
    FIELDS(VideoBoothObjectView, Icon, VideoBoothImage)

    virtual void Render(const std::string& prefabName, float scale = 1,
                        RenderBehavior behavior = RenderBehavior::Default, bool killTweens = false);
    virtual void CleanUp();

protected:
    virtual bool MovesByDefault(const std::string& prefabName) const;
};

// Its kind says whether it moves, and which effect plays with it.
class VideoBoothMatchObjectView : public VideoBoothObjectView {
    COMPONENT(VideoBoothMatchObjectView, VideoBoothObjectView)
public:
    engine::Ref<engine::Object> VfxAnchor;
    FIELDS_WITH_BASE(VideoBoothMatchObjectView, VideoBoothObjectView, VfxAnchor)

    void Render(const std::string& prefabName, float scale = 1,
                RenderBehavior behavior = RenderBehavior::Default, bool killTweens = false) override;
    void CleanUp() override;

protected:
    bool MovesByDefault(const std::string& prefabName) const override;

private:
    void ShowEffect(const std::string& prefabName);
    engine::Ref<engine::Object> _vfx;
    std::string _vfxPrefab;
};

} // namespace game
