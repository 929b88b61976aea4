/*
 * Creates a tooltip view when its name is first asked for and keeps it for later calls, and
 * supplies the sound and the error report that ShowView uses.
 */
#include "ui/tooltips/TooltipManager.h"

#include "engine/object/Template.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"

#include <unordered_map>

namespace game {

engine::Object* TooltipManager::Find(const std::string& prefabName) {
    static std::unordered_map<std::string, engine::Ref<engine::Object>> views;
    // A reference into the map, so the assignment below is what stores the view. An entry that is
    // still null is tried again at the next call.
    engine::Ref<engine::Object>& view = views[prefabName];
    if (!view)
        view =
            engine::Template::Create(prefabName, UIPanelManager::GetRootTransform(UIPanelType::UGUI_Tooltip));
    return view;
}

void TooltipManager::ReportMissing(const std::string& prefabName) {
    GuiManager::ErrorMessage("Failed to show tooltip: " + prefabName);
}

void TooltipManager::PlaySound() {
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
}

} // namespace game
