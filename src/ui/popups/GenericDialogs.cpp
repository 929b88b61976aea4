#include "ui/popups/GenericDialogs.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/object/Register.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_NGUI_ModalDialog1Button)
REGISTER_COMPONENT(Component_UGUI_ModalDialog1ButtonPlain)
REGISTER_COMPONENT(Component_NGUI_ModalDialog2Button)

void ShowFocalObject(Component_UGUI_DrawnObjectIcon* view, const MatchObjectDefinition* object) {
    UIUtils::SafeSetActive(view, object != nullptr);
    if (view && object) view->CreateLayeredObject(object->PrefabName);
}

} // namespace game
