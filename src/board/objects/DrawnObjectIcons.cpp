// Board objects as icons in the interface, and those that stand in for others whose art isn't there yet.

#include "assets/IAssetBundleService.h"
#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/DrawnObjectPlaceholderManager.h"
#include "board/objects/Lifetime.h"
#include "board/objects/Looks.h"
#include "board/objects/anim/Component_LocalPositionFixer.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "save/records/board/SaveData_DrawnObject.h"

namespace game {

// --- Icons ---

static DrawnObject* CreateIcon(const std::string& prefabName,
                               const DrawnObject::IconOptionsDescription& options) {
    // Without a definition nothing is created under this name, and the missing result leads on to
    // the placeholder below.
    DrawnObject* icon = MatchObjectDefinition::Find(prefabName)
                            ? DrawnObject::Create(prefabName, ItemSource::Untracked)
                            : nullptr;
    // No definition is passed on here, so GetPlaceholderObjectDef goes by size alone and an icon
    // of a dragon also gets Temporary_Object_1x1.
    if (!icon)
        icon = DrawnObjectPlaceholderManager::Instance().CreatePlaceholderObject(prefabName, 1, 1, nullptr);
    if (!icon) return nullptr;
    // TrySwapWithOriginal looks at IsIcon to choose SwapIcon, and SwapIcon rebuilds the icon from
    // IconOptions. Both are set here for placeholders too, whose download has already been asked
    // for by now.
    icon->IsIcon = true;
    icon->IconOptions = options;
    icon->SetMatchState(MatchStateID::Icon);
    icon->MainInitialization();
    if (options.removeParticleSystems) Globals::RemoveAllParticleSystemsFrom(*icon->Root());
    return icon;
}

DrawnObject* DrawnObjectCreation::CreateIcon_ForInWorld(const std::string& prefabName,
                                                        const IconOptionsDescription& options) {
    return CreateIcon(prefabName, options);
}

DrawnObject* DrawnObjectCreation::CreateIcon_ForNGUI(const std::string& prefabName,
                                                     const IconOptionsDescription& options) {
    // The options must name a container, as it is used without a null check. SwapIcon comes this
    // way just when there is one.
    Component_NGUI_DrawnObjectIcon& container = *options.container;
    // The icon already shown is handed back as it is, and the new options are not applied to it.
    if (container.PrefabNameOfDrawnObject() == prefabName) return container.DrawnObj();
    // The old icon goes before the new one is made, so a failure below leaves the container empty.
    container.ClearDrawnObject();
    DrawnObject* icon = CreateIcon(prefabName, options);
    if (!icon) return nullptr;
    container.AttachDrawnObject(*icon, options.anchorToBottomOfBounds);
    icon->Owner()->Add<Component_LocalPositionFixer>();
    return icon;
}

void DrawnObject::DestroyDrawnObject_UI_Icon() {
    DestroyDrawnObject_Immediate(DeathReasonID::None);
}

// --- Standing in for others ---

bool DrawnObjectCreation::CanCreateObjectPrefab(const std::string& prefabName) {
    // False comes out in one case: the asset belongs to a known bundle that isn't loaded yet.
    // Without the service, or for an asset in no bundle, the answer is true. A bundle can be found
    // only through the service, so bundles isn't null where it is used last.
    const IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    const auto bundle = bundles ? bundles->GetBundleForAsset(prefabName) : std::nullopt;
    return !bundle || bundles->IsAssetBundleLoaded(*bundle);
}

// Art that comes at once never shows the other.
static engine::Routine ShowSoon(engine::Ref<engine::SpriteRenderer> picture) {
    constexpr float k_hidePlaceholderSprite = 0.5f;
    picture->SetEnabled(false);
    co_await engine::Seconds{k_hidePlaceholderSprite};
    // The placeholder may have been swapped or destroyed during the half second, and then the
    // reference is empty.
    if (picture) picture->SetEnabled(true);
}

void DrawnObject::SetAsPlaceholder(const std::string& prefabName, MatchObjectDefinition& placeholder,
                                   MatchObjectDefinition* original) {
    Definition = &placeholder;
    OriginalDefinition = original;
    IsPlaceholder = true;
    Owner()->SetName(prefabName);
    if (m_looks->picture) StartRoutine(ShowSoon(m_looks->picture));
}

static DrawnObject* SwapIcon(DrawnObject& icon, const MatchObjectDefinition& original) {
    // A copy, because the options live in the icon that the next line destroys.
    const DrawnObject::IconOptionsDescription options = icon.IconOptions;
    icon.DestroyDrawnObject_UI_Icon();
    DrawnObject* real = options.container ? DrawnObject::CreateIcon_ForNGUI(original.PrefabName, options)
                                          : DrawnObject::CreateIcon_ForInWorld(original.PrefabName, options);
    // Whoever kept a pointer to the old icon learns of the new one here. Nothing is called when
    // the new one couldn't be made.
    if (real && options.onPlaceholderSwapped) options.onPlaceholderSwapped(real);
    return real;
}

DrawnObject* DrawnObject::TrySwapWithOriginal() {
    const auto refuse = [&](const char* name, const char* message) {
        ErrorReporting::RecordException(name, message, {{"prefab_name", GetOriginalPrefabName()}});
        return nullptr;
    };
    // What isn't a placeholder, or is already dying, gets a quiet null. The refusals further down
    // are reported as well.
    if (!IsPlaceholder || IsDying()) return nullptr;
    if (!m_initialized) return refuse("InvalidSwap", "Trying to swap an uninitialised placeholder object");
    if (Dead()) return refuse("InvalidSwap", "We are trying to swap a dead object");
    // Looked up by name again, since OriginalDefinition may be null when the placeholder was made
    // without one.
    MatchObjectDefinition* original = MatchObjectDefinition::Find(GetOriginalPrefabName());
    if (!original)
        return refuse("ObjectDefinitionMissing",
                      "We are trying to swap temp without having the original definition");
    if (IsIcon) return SwapIcon(*this, *original);
    const bool hasRoom = m_metaCell || !Board::Instance()->BoardTooFullFor(*original); // else it is carried
    if (!hasRoom || !Definition->IsSameSize(*original)) {
        DrawnObject* orb = LootOrb::CreateFromInstance(*this, false);
        if (orb) DestroyDrawnObject(DeathReasonID::Replaced);
        return orb;
    }
    // Taken while the placeholder still stands, since the replacement below ends it. Either this
    // whole state goes over to the real object or just the custom loot bundle, not both.
    SaveData_DrawnObject saved = GetSaveDataObject();
    saved.m_isBeingCarried = false; // nobody carries the real one
    DrawnObject* real = DestroyAndReplaceWith(*original, false, m_source, false);
    if (real && LoadedFromSave && m_life->hasOwnCounters)
        real->InitFromSaveData(saved);
    else if (real && m_customLootBundle)
        real->m_customLootBundle = std::move(m_customLootBundle);
    return real;
}

} // namespace game
