#include "presentation/HintManager.h"

#include "engine/store/Preferences.h"

namespace game {

static constexpr const char* k_preference = "DenHintsActive";

bool HintManager::GetDenHintsActive() {
    return engine::Preferences::GetInt(k_preference, 1) == 1;
}
void HintManager::ToggleDenHints() {
    engine::Preferences::SetInt(k_preference, !GetDenHintsActive());
}

} // namespace game
