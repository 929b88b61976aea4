#include "ui/tooltips/TooltipManager.h"

#include "engine/object/Template.h"
#include "features/beacons/Component_UGUI_BoostInfoTooltip.h"
#include "presentation/AudioManager.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"

#include <unordered_map>

namespace game {

void TooltipManager::ShowSeasonBoostInfoTooltip(SeasonQuestRewardType boost, float x, float y,
                                                RectTransformPresets alignment) {
    ShowView<Component_UGUI_BoostInfoTooltip>("TooltipBoostInfo", boost, x, y, alignment);
}

engine::Object* TooltipManager::Find(const std::string& prefabName) {
    static std::unordered_map<std::string, engine::Ref<engine::Object>> views;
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
