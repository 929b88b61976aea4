/*
 * Shows a board object either as a film or as a still icon, and turns the other one off. Render
 * decides by the wanted behaviour and, for the default, by MovesByDefault, which the view for
 * match objects answers from the object's kind. That view also keeps one effect under its anchor,
 * in step with the name last rendered.
 */
#include "assets/VideoBoothObjectView.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(VideoBoothObjectView)
REGISTER_COMPONENT(VideoBoothMatchObjectView)

void VideoBoothObjectView::Render(const std::string& prefabName, float scale, RenderBehavior behavior,
                                  bool killTweens) {
    // ForceStaticImage meets neither condition, so it ends up with the icon.
    const bool isWanted = behavior == RenderBehavior::ForceVideo ||
                          (behavior == RenderBehavior::Default && MovesByDefault(prefabName));
    // Without a film component even ForceVideo falls back to the icon.
    const bool moves = isWanted && VideoBoothImage;
    UIUtils::SafeSetActive(VideoBoothImage, moves);
    UIUtils::SafeSetActive(Icon, !moves);
    if (moves)
        VideoBoothImage->Play(prefabName, scale, killTweens);
    else
        UIUtils::SafeSetSprite(Icon.Get(), prefabName);
}

void VideoBoothObjectView::CleanUp() {
    if (VideoBoothImage) VideoBoothImage->CleanUp();
}
bool VideoBoothObjectView::MovesByDefault(const std::string& /*prefabName*/) const {
    return engine::ParticleSystem::Share >= 1; // else the player wants it simple
}

// --- By its kind ---

bool VideoBoothMatchObjectView::MovesByDefault(const std::string& prefabName) const {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(prefabName);
    // A name without a kind doesn't move by default.
    return kind && kind->VideoBoothEnabled;
}

void VideoBoothMatchObjectView::Render(const std::string& prefabName, float scale, RenderBehavior behavior,
                                       bool killTweens) {
    VideoBoothObjectView::Render(prefabName, scale, behavior, killTweens);
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(prefabName);
    // The effect depends on the kind alone, so it shows beside a still icon too. A name without a
    // kind ends the former effect.
    if (VfxAnchor) ShowEffect(kind ? kind->VideoBoothUguiVfxPrefabName : "");
}

void VideoBoothMatchObjectView::ShowEffect(const std::string& prefabName) {
    // Rendering the same name again lets the running effect go on instead of starting it anew.
    if (prefabName == _vfxPrefab) return;
    if (_vfx) Destroy(_vfx.Get());
    _vfxPrefab = prefabName;
    _vfx = prefabName.empty() ? nullptr : engine::Template::Create(prefabName, VfxAnchor.Get());
}

void VideoBoothMatchObjectView::CleanUp() {
    VideoBoothObjectView::CleanUp();
    ShowEffect("");
}

} // namespace game
