/*
 * Fills the note that stands in for an empty list, and runs its way on when the button is pressed.
 */
#include "ui/widgets/EmptyNote.h"

#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(EmptyNote)

void EmptyNote::Show(const std::string& why, Way on, const std::string& dragon) {
    UIUtils::SafeSetSprite(Dragon, engine::SpriteLibrary::Get(dragon));
    UIUtils::SafeSetText(Text, Localization::Translate(why));
    UIUtils::SafeSetActive(Button, bool(on.pressed));
    if (Button) Button->SetText(Localization::Translate(on.text));
    // Moved only after the button's visibility has been decided by it. An empty one also clears
    // the handler of an earlier Show.
    m_pressed = std::move(on.pressed);
    UIUtils::SafeSetActive(this, true);
}

void EmptyNote::Hide() {
    UIUtils::SafeSetActive(this, false);
}

void EmptyNote::OnPressed() {
    // Runs a copy, since the handler may call Show and so replace m_pressed while it is running.
    if (const auto pressed = m_pressed) pressed();
}

} // namespace game
