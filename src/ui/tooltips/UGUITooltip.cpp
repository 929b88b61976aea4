#include "ui/tooltips/UGUITooltip.h"

#include "engine/base/Time.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/WidgetTouches.h"
#include "engine/ui/widgets/InputField.h"
#include "ui/popups/CloseWithBackButton.h"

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
    m_shownInFrame = Time::Frame();
}

void UGUITooltip::Hide() {
    Owner()->SetActive(false);
    if (InputField* focused = InputField::Focused()) focused->Unfocus();
    Run(OnHide);
}

// Only once the press is over: the button that showed it may hide it with the next click.
void UGUITooltip::Tick() {
    if (m_shownInFrame == Time::Frame() || !Input::ButtonWentUp("MainAction")) return;
    for (const Object* at = WidgetTouches::At(Input::PointerPosition()); at; at = at->Parent())
        if (at == Owner()) return;
    Hide();
}

} // namespace game
