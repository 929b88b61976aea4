/*
 * Films live objects into textures that pictures of the interface show, with one camera for all
 * requests in turn. CreateVideo joins the settings, takes a pooled texture through PlayVideo and
 * hangs the object in place through ChangeRenderObject. Tick then renders the requests again at
 * the target rate. StopVideo gives the texture back, and some time after the last request the
 * pools are emptied and the component switches itself off.
 */
#include "assets/VideoBooth.h"

#include "board/objects/anim/IdleAnim.h"
#include "engine/base/Time.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Layers.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"

#include <limits>

namespace game {

using namespace engine;

REGISTER_COMPONENT(VideoBooth)

VideoBooth* VideoBooth::Open() {
    if (!Exists())
        if (Object* booth = Template::Create("VideoBooth")) Scene::KeepAcrossLoads(booth);
    return Instance();
}

const VideoBooth::Settings* VideoBooth::GetSettingsForType(SettingsType type) const {
    const auto found = std::ranges::find(AllSettings, type, &Settings::Type);
    return found == AllSettings.end() ? nullptr : &*found;
}

static VideoBooth::Settings Join(VideoBooth::Settings own, const VideoBooth::Settings& base) {
    const auto fill = [](auto& field, const auto& other) {
        // A field that equals its type's empty value counts as not set: a scale of 0 takes the
        // base's 2, while 1.5 stays. So a request can't ask for zero against its base.
        if (field == std::remove_cvref_t<decltype(field)>()) field = other;
    };
    if (!own.Anchor) own.Anchor = base.Anchor;
    if (!own.BackgroundContainer) own.BackgroundContainer = base.BackgroundContainer;
    fill(own.Fit, base.Fit);
    fill(own.LocalPosition, base.LocalPosition);
    fill(own.LocalEuler, base.LocalEuler);
    fill(own.LocalScale, base.LocalScale);
    return own;
}

VideoBooth::Request VideoBooth::CreateVideo(Object* object, Picture* image, SettingsType type, Film film,
                                            const Settings* own) {
    if (!object || !image) return nullptr;
    const Settings* base = GetSettingsForType(type);
    if (!base) {
        Log::Error("Unable to CreateVideo -- unsupported type " + EnumName(type));
        return nullptr;
    }
    film.Set = own ? Join(*own, *base) : *base;
    film.ImageToRenderTo = image;
    // After the largest int the numbers start again at 1, as one more would overflow.
    film.Id = nextRequestId = nextRequestId == std::numeric_limits<int>::max() ? 1 : nextRequestId + 1;
    const auto request = std::make_shared<Film>(std::move(film));
    // Comes first because ChangeRenderObject renders at once and needs the texture.
    PlayVideo(request);
    ChangeRenderObject(request, object);
    return request;
}

GenericObjectPool<RenderTargetPtr>& VideoBooth::PoolOf(int width, int height) {
    constexpr int k_mostKept = 32;
    const auto make = [=] { return std::make_shared<RenderTarget>(width, height); };
    // Makes a pool only for a size that has none yet; an existing one keeps its textures.
    return _renderTexturePools.try_emplace({width, height}, make, nullptr, k_mostKept).first->second;
}

void VideoBooth::PlayVideo(const Request& request) {
    // A request that is already playing is left alone, so it can't take a second texture.
    if (!request || std::ranges::find(_requests, request) != _requests.end()) return;
    request->RenderTexture = PoolOf(request->Width, request->Height).Acquire();
    if (request->ImageToRenderTo) request->ImageToRenderTo->texture = request->RenderTexture;
    request->LastRenderedFrame = -1;
    _requests.push_back(request);
    SetEnabled(true);
    Render(*request); // whoever had the texture before isn't seen
}

void VideoBooth::StopVideo(const Request& request) {
    constexpr float k_secondsKept = 3;
    // Stopping twice does nothing: the texture goes back once, and the countdown isn't restarted.
    if (!request || std::erase(_requests, request) == 0) return;
    if (request->ImageToRenderTo) request->ImageToRenderTo->texture = nullptr;
    PoolOf(request->Width, request->Height).Release(std::exchange(request->RenderTexture, nullptr));
    if (_requests.empty()) _disableTime = k_secondsKept;
}

// Each request is copied before it is stopped, because StopVideo erases it from the list and goes
// on using its reference.
void VideoBooth::Cleanup() {
    while (!_requests.empty()) StopVideo(Request(_requests.back()));
}

void VideoBooth::ChangeRenderObject(const Request& request, Object* object) {
    if (!request) return;
    Film& film = *request;
    film.GameObjectToRender = object;
    if (!object) return;
    // With a film scale of 2 and a set scale of 1.5 the object becomes 3 times its size; a set
    // scale of 0 counts as 1.
    const float scale = film.Scale * (film.Set.LocalScale > 0 ? film.Set.LocalScale : 1);
    object->SetActive(true);
    object->SetParent(film.Set.Anchor ? film.Set.Anchor.Get() : Owner(), false);
    object->SetLocalPosition(film.Set.LocalPosition + film.Offset);
    object->SetLocalRotation(film.Set.LocalEuler);
    object->SetLocalScale(object->LocalScale() * scale);
    object->SetLayer(LayerNumber("VideoBooth_Hidden"), true);
    if (film.KillTweens)
        for (IdleAnim* anim : object->GetAllInChildren<IdleAnim>()) anim->DisableAnim();
    // Zero means not measured yet, so the new object is fitted afresh; -1 lets it render even if
    // the film was already drawn in this frame.
    film.OrthographicSize = 0;
    film.LastRenderedFrame = -1;
    Render(film);
}

// Its pictures may still be loading.
void VideoBooth::FitIfNeeded(Film& film) const {
    if (film.OrthographicSize > 0) return;
    Object& object = *film.GameObjectToRender;
    if (film.Set.Fit == AutoScalingBehavior::None) {
        film.OrthographicSize = FallbackCamera->orthographicSize;
        return;
    }
    const Bounds bounds = BoundsOf(object);
    const Vec2 half = bounds.Extents().XY();
    // With nothing to measure the size stays 0, Render gives up, and the next turn tries again.
    if (!(half.x > 0 && half.y > 0)) return;
    // Brings the middle to where the object's position was: at x = 5 with its middle at 7, it
    // moves to 3.
    object.SetPosition(object.Position() - Vec3(bounds.Center().XY() - object.Position().XY()));
    const float whole = std::max(half.y, half.x * float(film.Height) / float(film.Width));
    film.OrthographicSize = whole / film.Scale; // else a larger one would be filmed from farther away
}

void VideoBooth::Render(Film& film) {
    constexpr float k_animatedObjectPadding = 1.3f; // it moves
    if (!FallbackCamera || !film.GameObjectToRender || !film.RenderTexture) return;
    // Several callers may ask in one frame; one drawing is enough.
    if (film.LastRenderedFrame == Time::Frame()) return;
    FitIfNeeded(film);
    if (film.OrthographicSize <= 0) return;
    film.LastRenderedFrame = Time::Frame();

    Object* background = film.Set.BackgroundContainer;
    if (background) background->SetActive(true);
    // Only the object being filmed is on this layer, and only during its turn, which keeps the
    // others out of its picture.
    film.GameObjectToRender->SetLayer(LayerNumber("VideoBooth"), true);
    const float size =
        std::exchange(FallbackCamera->orthographicSize, film.OrthographicSize * k_animatedObjectPadding);
    FallbackCamera->SetAspect(float(film.Width) / float(film.Height));
    FallbackCamera->target = film.RenderTexture;
    FallbackCamera->Render();
    FallbackCamera->target = nullptr;
    // The camera is shared, and films without fitting take their size from it. Left as it was, the
    // padding would add up: 5, 6.5, 8.45.
    FallbackCamera->orthographicSize = size;
    film.GameObjectToRender->SetLayer(LayerNumber("VideoBooth_Hidden"), true);
    if (background) background->SetActive(false);
}

void VideoBooth::Tick() {
    if (_requests.empty()) {
        _disableTime -= Time::UnscaledDelta();
        // Until the time is up the textures stay, so a video opened soon after can reuse them.
        if (_disableTime > 0) return;
        _renderTexturePools.clear();
        return SetEnabled(false);
    }
    _fpsAccum += Time::UnscaledDelta();
    // At a target of 10, films are drawn once 0.1 seconds have gathered. The rest is dropped, so
    // the rate never exceeds the target.
    if (_fpsAccum < 1 / float(TargetFrameRate)) return;
    _fpsAccum = 0;
    for (const Request& request : _requests) Render(*request);
}

} // namespace game
