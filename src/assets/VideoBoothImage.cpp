/*
 * Has a board object filmed into the picture on the same owner. Play makes the object from its
 * template's name, and Film asks the booth for a video of it. Turning this off only stops the
 * request, which OnEnabled plays again; CleanUp gives up both request and object.
 */
#include "assets/VideoBoothImage.h"

#include "board/objects/DrawnObject.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(VideoBoothImage)

void VideoBoothImage::Play(const std::string& prefabName, float scale, bool killTweens) {
    if (prefabName == _prefabName) return;
    CleanUp();
    // The swap of a placeholder may call this after the component is gone, so it holds a Ref and
    // tests it first.
    const auto film = [self = engine::Ref<VideoBoothImage>(this), scale, killTweens](DrawnObject* object) {
        if (self) self->Film(object, scale, killTweens);
    };
    DrawnObject* object = DrawnObject::CreateIcon_ForInWorld(prefabName, {.onPlaceholderSwapped = film});
    if (!object) return;
    // Kept only once the object exists: after a failure the name stays empty, and the same name
    // can be tried again.
    _prefabName = prefabName;
    Owner()->SetActive(true);
    film(object);
}

void VideoBoothImage::Film(DrawnObject* object, float scale, bool killTweens) {
    VideoBooth* booth = VideoBooth::Open();
    if (!booth) return;
    booth->StopVideo(_request);
    _drawnObject = object;
    _request = booth->CreateVideo(
        object->Root(), Get<engine::Picture>(), VideoBooth::SettingsType::UGUI_BestFit,
        {.Width = RenderWidth, .Height = RenderHeight, .Scale = scale, .KillTweens = killTweens});
    // CreateVideo plays at once, so an inactive component has to stop it here; the request waits
    // for OnEnabled.
    if (!IsActiveAndEnabled()) booth->StopVideo(_request);
}

void VideoBoothImage::OnEnabled() {
    if (_request && VideoBooth::Exists()) VideoBooth::Instance()->PlayVideo(_request);
}
void VideoBoothImage::OnDisabled() {
    if (_request && VideoBooth::Exists()) VideoBooth::Instance()->StopVideo(_request);
}
void VideoBoothImage::CleanUp() {
    OnDisabled();
    _request = nullptr;
    _prefabName.clear();
    if (_drawnObject) _drawnObject->DestroyDrawnObject_UI_Icon();
    _drawnObject = nullptr;
}

} // namespace game
