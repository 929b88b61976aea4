#include "presentation/TomeTipManager.h"

#include "engine/base/Pending.h"

namespace game {

bool TomeTipManager::ShowDialog(const std::string&) {
    PENDING("the tutorial's tips");
    return false;
}

void TomeTipManager::ResetAllProgress() {}

} // namespace game
