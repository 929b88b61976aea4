#include "features/social/dens/DensUI.h"

#include "engine/base/Pending.h"
#include "features/social/dens/DensHUDButton.h"
#include "game/UILoadingScreen.h"
#include "presentation/HintManager.h"
#include "ui/UIPanelManager.h"
#include "ui/settings/Setting.h"

namespace game {

static const Setting s_denHintSetting({.name = "DenHints",
                                       .text = "Settings/DenHints",
                                       .icon = "icon_den",
                                       .page = SettingsPage::General,
                                       .order = 80,
                                       .event = "OpenHints",
                                       .isShown = DensUI::Exists,
                                       .isOn = HintManager::GetDenHintsActive,
                                       .set = [](bool) { HintManager::ToggleDenHints(); }});

static void RefreshDensButton() {
    if (DensUI::Exists()) DensHUDButton::Refresh(DensUI::IsPanelOpen());
}
static const bool s_densListen = [] {
    UILoadingScreen::Gone() += RefreshDensButton;
    UIPanelManager::HudShown() += DensUI::CreateInstanceIfNotExists;
    UIPanelManager::DensTipRoot() = DensUI::tometipContainerRootTransform;
    return true;
}();

bool DensUI::Exists() {
    return false;
}
bool DensUI::IsPanelOpen() {
    return false;
}
void DensUI::CreateInstanceIfNotExists() {
    PENDING("the dens");
}
engine::Object* DensUI::tometipContainerRootTransform() {
    return nullptr;
}

} // namespace game
