/*
 * Keeps a yes or no in the preferences; until the player first switches, it counts as yes.
 */
#include "presentation/HintManager.h"

#include "engine/store/Preferences.h"

namespace game {

static constexpr const char* k_hintsPreference = "DenHintsActive";

bool HintManager::GetDenHintsActive() {
    return engine::Preferences::GetInt(k_hintsPreference, 1) == 1;
}
void HintManager::ToggleDenHints() {
    // Stored as 0 or 1.
    engine::Preferences::SetInt(k_hintsPreference, !GetDenHintsActive());
}

} // namespace game
