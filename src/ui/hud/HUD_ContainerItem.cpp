#include "ui/hud/HUD_ContainerItem.h"

#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(HUD_ContainerItem)
REGISTER_COMPONENT(HUD_ButtonBase)

void HUD_ContainerItem::Subscribe() {
    Unsubscribe();
    auto& events = SystemEventManager::Instance();
    events.Subscribe(SystemEventType::LevelLoaded, {this, &HUD_ContainerItem::HearLevelLoaded});
    events.Subscribe(SystemEventType::LevelWin, {this, &HUD_ContainerItem::HearLevelWin});
}

void HUD_ContainerItem::Unsubscribe() {
    auto& events = SystemEventManager::Instance();
    events.Unsubscribe(SystemEventType::LevelLoaded, {this, &HUD_ContainerItem::HearLevelLoaded});
    events.Unsubscribe(SystemEventType::LevelWin, {this, &HUD_ContainerItem::HearLevelWin});
}

// News comes frames later, and none while the place changes: it may be of the one before.
void HUD_ContainerItem::HearLevelWin(const SystemEvent&) {
    const Level* level = Game::CurrentLevel();
    if (level && level->State() == LevelStateID::Complete) OnLevelWin();
}
void HUD_ContainerItem::OnLevelWin() {
    Owner()->SetActive(false);
}

void HUD_ButtonBase::SetUpOnCreate() {
    UIUtils::SafeSetActive(Button, false);
}

void HUD_ButtonBase::Tick() {
    if (Time::Now() < _updateTime) return;
    _updateTime = Time::Now() + 1;
    UpdateState();
    if (Button) Owner()->GetOrAdd<LayoutElement>()->ignored = !Button->IsActive(); // leaves no gap
}

void HUD_ButtonBase::SetEventActiveEffect(bool active) {
    UIUtils::SafeSetActive(Rays, active);
    UIUtils::SafeSetSprite(TimerBackground, HudCaption::Plate(active));
}

} // namespace game
