#include "board/objects/DrawnObjectPlaceholderManager.h"

#include "assets/IAssetBundleService.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "framework/services/VGServices.h"
#include "platform/device/Network.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>

namespace game {

DrawnObjectPlaceholderManager& DrawnObjectPlaceholderManager::Instance() {
    // Made at first use and kept until the program ends, so a load that finishes late can still
    // use the captured this.
    static DrawnObjectPlaceholderManager manager;
    return manager;
}

MatchObjectDefinition*
DrawnObjectPlaceholderManager::GetPlaceholderObjectDef(int width, int height,
                                                       const MatchObjectDefinition* represented) {
    return MatchObjectDefinition::Find(
        represented && represented->Type == MatchObjectDefinitionTypeID::Monster ? "Dragon_Temporary_Root"
        : represented && !represented->RequiresCellPlacement
            ? "Temporary_OffGrid_Root"
            : fmt::format("Temporary_Object_{}x{}", width, height));
}

DrawnObject* DrawnObjectPlaceholderManager::CreatePlaceholderObject(const std::string& prefabName, int width,
                                                                    int height,
                                                                    MatchObjectDefinition* represented) {
    MatchObjectDefinition* kind = GetPlaceholderObjectDef(width, height, represented);
    engine::Object* made = kind ? engine::Template::Create(kind->PrefabName) : nullptr;
    DrawnObject* placeholder = made ? made->GetInChildren<DrawnObject>() : nullptr;
    if (!placeholder) return nullptr;
    // This has to come before the download, which asks the placeholder for its original prefab
    // name to find the bundle.
    placeholder->SetAsPlaceholder(prefabName, *kind, represented);
    DownloadAssetBundleForPlaceholderObject(*placeholder);
    return placeholder;
}

// --- Waiting for the art ---

void DrawnObjectPlaceholderManager::DownloadAssetBundleForPlaceholderObject(DrawnObject& placeholder) {
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    const auto bundle =
        bundles ? bundles->GetBundleForAsset(placeholder.GetOriginalPrefabName()) : std::nullopt;
    if (!bundle) return;
    // The load may outlast the object, so the callback holds a reference that can turn empty, not
    // a plain pointer.
    const engine::Ref<DrawnObject> ref(&placeholder);
    bundles->LoadAssetBundleAsync(*bundle, [this, ref](const std::optional<std::string>& error) {
        if (!ref) return;         // sold, merged or left behind meanwhile
        // TrySwapWithOriginal would refuse a dead object and report it, so a dead one waits for
        // the next round even though its art has arrived.
        if (error || ref->Dead()) // the land may have healed by then
            RetryAssetBundleDownload(*ref);
        else
            ref->TrySwapWithOriginal();
    });
}

void DrawnObjectPlaceholderManager::RetryAssetBundleDownload(DrawnObject& placeholder) {
    m_pendingRetryObjects.emplace_back(&placeholder);
    // Only the first entry of a round sets the time, so later failures can't push it back. With a
    // cooldown of 30 seconds, failures at 100 and 110 are both retried after 130.
    if (!m_nextRetryTime)
        m_nextRetryTime = engine::Time::RealNow() +
                          HalcyraAppConfig::Settings.AssetBundlesConfig.DrawnObjectBundleRetryCooldownInS;
}

void DrawnObjectPlaceholderManager::Tick() {
    if (!m_nextRetryTime || engine::Time::RealNow() <= *m_nextRetryTime) return;
    // Cleared before the loop, because a download that fails at once sets a new time, which a
    // later reset would wipe out.
    m_nextRetryTime.reset(); // what fails again now waits for the next time
    // The list is emptied before the loop for the same reason: a retry added meanwhile goes into
    // the new list and doesn't disturb the one being walked. Objects gone since then are skipped.
    for (const auto& placeholder : std::exchange(m_pendingRetryObjects, {}))
        if (placeholder) DownloadAssetBundleForPlaceholderObject(*placeholder);
}

// --- For the player ---

void DrawnObjectPlaceholderManager::ShowTemporaryObjectPopupFor(const DrawnObject& object) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Dialogs/Missing_Art_Title",
                           platform::Network::IsReachable() ? "Dialogs/Missing_Art_Title_Desc"
                                                            : "Dialogs/Missing_Art_Offline_Desc",
                           "Script/Button_Okay", true, object.Definition, false),
                       PopupAdditionMode::STACK);
}

// The constant exists for its initialiser, which registers the call under this name while the
// program's statics are set up. The handler expects an object that isn't null.
static const bool s_temporaryTap =
    CustomCalls::OnObject("CustomCall_TapTemporaryObject", [](DrawnObject* object) {
        DrawnObjectPlaceholderManager::ShowTemporaryObjectPopupFor(*object);
    });

} // namespace game
