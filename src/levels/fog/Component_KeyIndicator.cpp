#include "levels/fog/Component_KeyIndicator.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/CustomCalls.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/Decorations.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Label.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_KeyIndicator)

static const bool s_keyholeCall =
    CustomCalls::OnObject("CustomCall_KeyTapped_CloudDungeon", [](DrawnObject* object) {
        if (const auto* indicator = object->Get<Component_KeyIndicator>()) indicator->ShowInfoPopup();
    });

void Component_KeyIndicator::SetAlive(bool alive) {
    if (auto* picture = Get<engine::SpriteRenderer>()) picture->color = alive ? aliveColor : deadColor;
    UIUtils::SafeSetActive(idleParticles, alive);
}

void Component_KeyIndicator::ValidUnlockPending() {
    UIUtils::SafeSetActive(pendingUnlockParticles, true);
}
void Component_KeyIndicator::ValidUnlockPending_Ended() {
    UIUtils::SafeSetActive(pendingUnlockParticles, false);
}

// Its tip is at the left. Near the right edge of the screen it lies on the other side of the sign.
static void KeepOnScreen(engine::Object& bubble) {
    constexpr float k_room = 0.7f; // of the width
    const engine::Camera* camera = CameraManager::Camera();
    if (!camera || camera->WorldToScreen(bubble.Position()).x < k_room * float(engine::Screen::Width()))
        return;
    const engine::Vec3 mirrored{-1, 1, 1};
    bubble.SetLocalScale(bubble.LocalScale() * mirrored);
    bubble.GetInChildren<engine::Label>()->Owner()->SetLocalScale(mirrored);
}

static engine::Object* ShowBubble(const char* bubble, engine::Vec3 place) {
    constexpr float k_scale = Component_ProgressMeter::k_NGUItoWorldProgressMeterScale;
    constexpr engine::Vec3 k_overSign{0, 0.25f, 0};
    engine::Object* popup = engine::Template::CreateAt(bubble, place + k_overSign, Board::InWorldUIRoot());
    if (!popup) return nullptr;
    popup->SetLocalScale({k_scale, k_scale, 1});
    KeepOnScreen(*popup);
    constexpr float k_untilRead = 6;
    engine::Tween::Delay(popup, k_untilRead, [popup] { popup->Get<Component_Detachable>()->Detach(); });
    return popup;
}
void Component_KeyIndicator::ShowInfoPopup() const {
    const engine::Object* bubble = ShowBubble("NGUI_InWorld_KeyObject_Popup", Owner()->Position());
    if (!bubble || !silhouette || !silhouette->Definition) return;
    auto* text = bubble->GetInChildren<engine::Label>();
    text->SetText(silhouette->Definition->Name() + "\n" + text->Text());
}
void Component_KeyIndicator::ShowDeadInfoPopup() const {
    ShowBubble("NGUI_InWorld_KeyObject_DeadInfo_Popup", Owner()->Position());
}

} // namespace game
