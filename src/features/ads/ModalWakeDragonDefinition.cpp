/*
 * Turns a dragon into the texts and picture of a dialog and remembers the answer. The definition
 * works out its texts when it is made; Description is built from Name, so Name must stay declared
 * before it.
 */
#include "features/ads/ModalWakeDragonDefinition.h"

#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/GenericDialogs.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalWakeDragon)

ModalWakeDragonDefinition::ModalWakeDragonDefinition(const Monster& dragon)
    : ModalDialogDefinition("ModalWakeDragon"),
      Kind(*dragon.Definition),
      Name(dragon.FirstName.empty() ? dragon.Definition->Name() : dragon.FirstName),
      Description(Localization::Translate("Script/RV_Wake_GetDialog_Body_2", Name,
                                          dragon.MonsterDef()->WorkCapacity)) {}

void Component_NGUI_ModalWakeDragon::Fill(const ModalWakeDragonDefinition& definition) {
    // An answer left from an earlier showing would make a cancelled dialog run the confirm
    // callback.
    m_confirmed = false;
    UIUtils::SafeSetText(Header, definition.Name);
    UIUtils::SafeSetText(DragonDescriptionLabel, definition.Description);
    ShowFocalObject(DragonIcon, &definition.Kind);
}

void Component_NGUI_ModalWakeDragon::OnConfirm() {
    // Set before Hide, because OnClosed reads it to choose the callback.
    m_confirmed = true;
    Hide();
}

} // namespace game
