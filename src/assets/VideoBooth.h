#pragma once

#include "assets/GenericObjectPool.h"
#include "engine/draw/Camera.h"
#include "engine/ui/widgets/Picture.h"
#include "framework/infra/Singleton.h"

#include <map>
#include <memory>

namespace game {

// Films objects for the interface: a picture shows one of them alive, and in one piece, however many parts it
// has. They stand far from every board, each on its own layer while it is filmed.
class VideoBooth : public Singleton<VideoBooth> {
    COMPONENT(VideoBooth, engine::Component)
public:
    ENUM_IN_CLASS(SettingsType, int, UGUI_BestFit = 0)
    ENUM_IN_CLASS(AutoScalingBehavior, int, None = 0, ScaleToFitPreserveAspect)

    // How things stand before the camera. In a caller's own, what is zero is as in the booth's.
    struct Settings {
        std::string Name;
        SettingsType Type = SettingsType::UGUI_BestFit;
        engine::Ref<engine::Object> Anchor, BackgroundContainer; // what shows behind it, if anything
        AutoScalingBehavior Fit = AutoScalingBehavior::None;
        engine::Vec3 LocalPosition, LocalEuler;
        float LocalScale = 0;
        FIELDS(Settings, Name, Type, Anchor, BackgroundContainer, Fit, LocalPosition, LocalEuler, LocalScale)
    };

    struct Film {
        int Id = 0; // from 1
        engine::Ref<engine::Object> GameObjectToRender;
        engine::Ref<engine::Picture> ImageToRenderTo;
        int Width = 512, Height = 512;
        float Scale = 1;
        engine::Vec3 Offset;
        bool KillTweens = false; // it keeps still
        Settings Set;
        engine::RenderTargetPtr RenderTexture; // while it plays
        float OrthographicSize = 0;            // 0: it has no picture yet that could be fitted
        int LastRenderedFrame = -1;
    };
    using Request = std::shared_ptr<Film>;

    std::vector<Settings> AllSettings;
    engine::Ref<engine::Camera> FallbackCamera;
    int TargetFrameRate = 60;
    FIELDS(VideoBooth, AllSettings, FallbackCamera, TargetFrameRate)

    static VideoBooth* Open(); // the one of the game, which comes when it is needed first

    // Plays at once, until StopVideo. Takes the object's place and layer, and leaves its end to the caller.
    // Null when there is nothing to film, or no settings for the type.
    Request CreateVideo(engine::Object* object, engine::Picture* image, SettingsType type, Film film,
                        const Settings* own = nullptr);
    void PlayVideo(const Request& request);
    void StopVideo(const Request& request); // may play again
    void ChangeRenderObject(const Request& request, engine::Object* object);
    void Cleanup(); // stops all
    const Settings* GetSettingsForType(SettingsType type) const;

    void Tick() override;

private:
    void FitIfNeeded(Film& film) const;
    void Render(Film& film);
    GenericObjectPool<engine::RenderTargetPtr>& PoolOf(int width, int height);

    std::map<std::pair<int, int>, GenericObjectPool<engine::RenderTargetPtr>> _renderTexturePools; // by size
    std::vector<Request> _requests;
    float _fpsAccum = 0, _disableTime = 0;
    int nextRequestId = 0;
};

} // namespace game
