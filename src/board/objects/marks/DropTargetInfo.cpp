#include "board/objects/marks/DropTargetInfo.h"

#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(DropTargetInfo)

void DropTargetInfo::Show(engine::Vec3 position, const std::string& text) {
    if (!Exists()) return;
    engine::Object& root = *Instance()->DropTargetRoot;
    Instance()->Owner()->SetPosition(position);
    root.SetActive(true);
    if (auto* renderer = root.GetInChildren<engine::TextRenderer>()) renderer->text = text;
}

void DropTargetInfo::Hide() {
    if (Exists()) Instance()->DropTargetRoot->SetActive(false);
}

} // namespace game
