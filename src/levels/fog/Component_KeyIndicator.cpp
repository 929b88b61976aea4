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
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudFrame.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_KeyIndicator)

static const bool s_keyholeCall =
    CustomCalls::OnObject("CustomCall_KeyTapped_CloudDungeon", [](DrawnObject* object) {
        if (const auto* indicator = object->Get<Component_KeyIndicator>()) indicator->ShowInfoPopup();
        object->Deselect(); // or the next tap would only do that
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

// Its tip is at the left. In the right half of the screen it lies on the other side of the sign.
static void KeepReadable(engine::Object& bubble) {
    const engine::Camera* camera = CameraManager::Camera();
    if (!camera) return;
    auto& text = *bubble.GetInChildren<engine::Label>();
    if (camera->WorldToScreen(bubble.Position()).x > float(engine::Screen::Width()) / 2) {
        const engine::Vec3 mirrored{-1, 1, 1};
        bubble.SetLocalScale(bubble.LocalScale() * mirrored);
        text.Owner()->SetLocalScale(mirrored);
    }
    engine::Layout::Update(bubble); // it grows with the text
    HudFrame::BringIntoView(engine::RectTransform::Of(text.Owner()->Parent())->WorldArea());
}

static void ShowBubble(const char* bubble, engine::Vec3 place, const std::string& firstLine = "") {
    constexpr float k_leastScale = Component_ProgressMeter::k_NGUItoWorldProgressMeterScale;
    constexpr float k_leastOnScreen = 0.3f; // of the interface, however far away the land is
    constexpr engine::Vec3 k_overSign{0, 0.25f, 0};
    engine::Object* popup = engine::Template::CreateAt(bubble, place + k_overSign, Board::InWorldUIRoot());
    if (!popup) return;
    const float pixels = GuiManager::GuiPixelsToScreenPixels(k_leastOnScreen);
    const float scale = std::max(k_leastScale, CameraManager::Instance()->ScreenLengthToWorldLength(pixels));
    popup->SetLocalScale({scale, scale, 1});
    auto* text = popup->GetInChildren<engine::Label>();
    if (!firstLine.empty()) text->SetText(firstLine + "\n" + text->Text());
    KeepReadable(*popup);
    constexpr float k_untilRead = 6;
    engine::Tween::Delay(popup, k_untilRead, [popup] { popup->Get<Component_Detachable>()->Detach(); });
}
void Component_KeyIndicator::ShowInfoPopup() const {
    const bool isKnown = silhouette && silhouette->Definition;
    ShowBubble("NGUI_InWorld_KeyObject_Popup", Owner()->Position(),
               isKnown ? silhouette->Definition->Name() : "");
}
void Component_KeyIndicator::ShowDeadInfoPopup() const {
    ShowBubble("NGUI_InWorld_KeyObject_DeadInfo_Popup", Owner()->Position());
}

} // namespace game
