#include "ui/tooltips/UGUITooltip.h"

#include "engine/base/Time.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/WidgetTouches.h"
#include "engine/ui/widgets/InputField.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using namespace engine;

REGISTER_COMPONENT(UGUITooltip)

// So that one press of the back key closes the tooltip, and not the popup behind it too.
void UGUITooltip::SetUpOnCreate() {
    Owner()->GetOrAdd<CloseWithBackButton>()->HideCallback = {this, &UGUITooltip::Hide};
}

void UGUITooltip::Show(float x, float y, float offsetX, float offsetY, RectTransformPresets) {
    Owner()->SetActive(true);
    Owner()->SetPosition({x, y, Owner()->Position().z});
    if (RectTransform* rect = RectTransform::Of(Owner()))
        rect->SetAnchoredPosition(rect->AnchoredPosition() + Vec2{offsetX, offsetY});
    KeepOnScreen();
    m_shownInFrame = Time::Frame();
    m_popup = PopupManager::CurrentDefinition();
}

void UGUITooltip::Hide() {
    Owner()->SetActive(false);
    m_popup = nullptr; // some tell by its end that a popup is closed
    if (InputField* focused = InputField::Focused()) focused->Unfocus();
    Run(OnHide);
}

void UGUITooltip::KeepOnScreen() {
    constexpr float k_margin = 12;
    RectTransform* card = RectTransform::Of(Owner());
    if (!card || !card->Above()) return;
    const Rect screen = card->Above()->Area(), area = card->Area();
    const Vec2 low = Owner()->LocalPosition().XY() + Vec2{area.x, area.y}, high = low + area.Size();
    const auto inwards = [](float low, float high, float from, float to) {
        return std::max(from + k_margin - low, 0.f) + std::min(to - k_margin - high, 0.f);
    };
    card->SetAnchoredPosition(card->AnchoredPosition() +
                              Vec2{inwards(low.x, high.x, screen.x, screen.Right()),
                                   inwards(low.y, high.y, screen.y, screen.Top())});
}

// It goes only once the press is over: the button that showed it may hide it with the next click.
void UGUITooltip::Tick() {
    if (PopupManager::CurrentDefinition() != m_popup) return Hide();
    KeepOnScreen(); // its layout may have made it larger
    if (m_shownInFrame == Time::Frame() || !Input::ButtonWentUp("MainAction")) return;
    for (const Object* at = WidgetTouches::At(Input::PointerPosition()); at; at = at->Parent())
        if (at == Owner()) return;
    Hide();
}

} // namespace game
