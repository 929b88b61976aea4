/*
 * Helpers for the message dialogs: they show a board object, restyle the yes button by what the
 * answer means, and press a button by key. The button is found upwards from its label, and without
 * a label or a button the last two do nothing.
 */
#include "ui/popups/GenericDialogs.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Picture.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_NGUI_ModalDialog1Button)
REGISTER_COMPONENT(Component_UGUI_ModalDialog1ButtonPlain)
REGISTER_COMPONENT(Component_NGUI_ModalDialog2Button)

void ShowFocalObject(Component_UGUI_DrawnObjectIcon* view, const MatchObjectDefinition* object) {
    UIUtils::SafeSetActive(view, object != nullptr);
    if (view && object) view->CreateLayeredObject(object->PrefabName);
}

void ShowAnswerLook(Label* yes, AnswerLook look) {
    auto* button = yes ? yes->Owner()->GetInParents<Button>() : nullptr;
    // Go keeps the look of the template.
    if (!button || look == AnswerLook::Go) return;
    const bool loses = look == AnswerLook::Lose;
    UIUtils::SafeSetSprite(button->plate, SpriteLibrary::Get(loses ? "ui_button_red" : "ui_button_blue"));
    yes->outline = Color::Rgb(loses ? 0x5e1426 : 0x14506b);
    if (!loses) return;
    button->SetInteractable(false); // so that a double tap never answers two questions
    Tween::Delay(button->Owner(), 1, [button] { button->SetInteractable(true); });
}

void PressByReturn(Label* answer) {
    auto* button = answer ? answer->Owner()->GetInParents<Button>() : nullptr;
    // While a text is being typed, Return belongs to the input field.
    if (button && Input::WentDown(Key::Return) && !InputField::Focused()) button->Click();
}

} // namespace game
