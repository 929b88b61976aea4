/*
 * Places a tooltip and closes it on a press outside it or on the back button, running OnHide.
 */
#include "ui/UGUITooltip.h"

#include "engine/base/Time.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/InputField.h"
#include "engine/ui/WidgetTouches.h"
#include "game/Game.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(UGUITooltip)

void UGUITooltip::Show(float x, float y, float offsetX, float offsetY, RectTransformPresets) {
    Owner()->SetActive(true);
    Owner()->SetPosition({x, y, Owner()->Position().z});
    // The offset is added to the place just set; in the other order SetPosition would overwrite
    // it.
    if (RectTransform* rect = RectTransform::Of(Owner()))
        rect->SetAnchoredPosition(rect->AnchoredPosition() + Vec2{offsetX, offsetY});
    m_shownInFrame = Time::Frame();
}

void UGUITooltip::Hide() {
    Owner()->SetActive(false);
    if (InputField* focused = InputField::Focused()) focused->Unfocus();
    Run(OnHide);
}

void UGUITooltip::Tick() {
    const bool isOutside = [&] {
        if (!Input::ButtonWentDown("MainAction")) return false;
        // Climbs from the touched widget to its parents, so a press on a child counts as inside.
        for (const Object* at = WidgetTouches::At(Input::PointerPosition()); at; at = at->Parent())
            if (at == Owner()) return false;
        return true;
    }();
    // Keeps the press that opened the tooltip from closing it in the same frame.
    if (m_shownInFrame != Time::Frame() && (isOutside || Game::AndroidBackButtonOrESCPressed())) Hide();
}

} // namespace game
