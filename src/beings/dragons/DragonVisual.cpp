/*
 * Hangs a dragon's art below it, at once or when its bundle has come. Load asks for the bundle, a
 * routine brings out the silhouette if that takes long, Show puts the art in its place and Unload
 * takes it away. Two fields carry the state: with both empty nothing is loaded, and a bundle
 * without a visual means that the art is awaited or couldn't be made.
 */
#include "beings/dragons/DragonVisual.h"

#include "assets/IAssetBundleService.h"
#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"

namespace game {

REGISTER_COMPONENT(DragonVisual)

void DragonVisual::Load() {
    if (m_visual || !m_bundle.empty()) return;
    const std::string asset = Get<DrawnObject>()->GetOriginalPrefabName();
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    const auto bundle = bundles ? bundles->GetBundleForAsset(asset) : std::nullopt;
    if (!bundle) return Show();
    // Has to be set before the request: an answer counts only while its bundle is still this one.
    m_bundle = *bundle;
    if (Silhouette) Silhouette->SetActive(false);
    StartRoutine(ShowSilhouetteSoon());
    bundles->LoadAssetBundleAsync(*bundle, [self = engine::Ref<DragonVisual>(this),
                                            asked = *bundle](const std::optional<std::string>& error) {
        // It is gone, nobody sees it any more, or it came out again and an earlier answer dressed it.
        if (!self || self->m_bundle != asked || self->m_visual) return;
        // This empties the bundle's name too, so a later Load may ask again.
        if (error)
            self->ReleaseBundle(); // it stays a silhouette
        else
            self->Show();
    });
}

engine::Routine DragonVisual::ShowSilhouetteSoon() {
    co_await engine::Seconds{0.5f};
    // Art that came after 0.3 seconds is there by now, and the silhouette stays hidden.
    if (m_visual || !Silhouette) co_return;
    Silhouette->SetActive(true);
    auto* dragon = Get<DrawnObject>();
    if (dragon->IsIcon && dragon->IconOptions.onPlaceholderSwapped)
        dragon->IconOptions.onPlaceholderSwapped(dragon);
}

void DragonVisual::Show() {
    auto* dragon = Get<DrawnObject>();
    m_visual = engine::Template::Create(dragon->GetOriginalPrefabName(), Owner());
    if (!m_visual) {
        ErrorReporting::RecordLog("Invalid monster visual asset=" + dragon->GetOriginalPrefabName());
        return ErrorReporting::RecordException("InvalidAssetState",
                                               "Monster visual asset is in invalid state");
    }
    m_visual->SetLocalPosition({});
    if (Silhouette) Silhouette->SetActive(false);
    if (!dragon->IsIcon) return;
    // Its container placed the silhouette.
    if (dragon->IconOptions.onPlaceholderSwapped)
        dragon->IconOptions.onPlaceholderSwapped(dragon);
    else if (dragon->IconOptions.container)
        dragon->IconOptions.container->AttachDrawnObject(*dragon, dragon->IconOptions.anchorToBottomOfBounds);
}

void DragonVisual::Unload() {
    Destroy(m_visual.Get());
    m_visual = nullptr;
    // The visual goes first, then the bundle that holds its art.
    ReleaseBundle();
}

void DragonVisual::ReleaseBundle() {
    if (m_bundle.empty()) return;
    // The exchange leaves the name empty, so OnDestroyed doesn't release again what Unload has
    // released.
    VGServices::GetAssetBundleService()->ReleaseAssetBundle(std::exchange(m_bundle, {}));
}

void DragonVisual::OnDestroyed() {
    ReleaseBundle();
}

} // namespace game
