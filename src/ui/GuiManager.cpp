#include "ui/GuiManager.h"

#include "engine/base/Log.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"

namespace game {

void GuiManager::ErrorMessage(std::string_view message) { engine::Log::Warning(message); }

engine::Vec3 GuiManager::GetWorldPositionOfGUI(const engine::Object* uiObject) {
    PENDING("objects fly to the middle of the board, not to their place in the UI");
    return uiObject ? uiObject->Position() : engine::Vec3();
}

} // namespace game
