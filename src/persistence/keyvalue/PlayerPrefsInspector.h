#pragma once

namespace game {

// Measures what the preferences hold: one analytics event with counts, the whole length and the longest
// entries.
class PlayerPrefsInspector {
public:
    // Only where the game's settings ask for it.
    static void TryReportEntries();
};

} // namespace game
