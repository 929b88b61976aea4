#include "ui/GuiManager.h"

#include "engine/base/Log.h"

namespace game {

void GuiManager::ErrorMessage(std::string_view message) { engine::Log::Warning(message); }

} // namespace game
