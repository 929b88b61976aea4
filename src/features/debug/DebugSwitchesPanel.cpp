#include "features/debug/DebugSwitchesPanel.h"

#include "config/switches/DebugCommand.h"
#include "config/switches/DebugSwitches.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/store/Preferences.h"
#include "features/debug/BoundsVisualizer.h"
#include "features/debug/DebugPanelBase.h"

#include <algorithm>

namespace game {

static constexpr const char* k_switchedKey = "debug_switches"; // those that aren't as they were built

struct NamedSwitch {
    const char* name;
    bool& value;
};
#define SWITCH(name) {#name, DebugSwitches::name}
static const NamedSwitch k_switches[]{
    SWITCH(SkipApplicationPauseEventInEditor),
    SWITCH(PrintDebugLogMessages),
    SWITCH(PrintInput),
    SWITCH(PrintMouseCoords),
    SWITCH(CheckErrors_ThisIsASlowOperation),
    SWITCH(LogRecipes),
    SWITCH(PrintClickedObjects),
    SWITCH(PrintObjectCreation),
    SWITCH(PrintLootTables),
    SWITCH(PrintNoMatchRecipeWarning),
    SWITCH(PrintHarvestableCount),
    SWITCH(CheckForMissingOrDupedKeys),
    SWITCH(PrintObjectDestruction),
    SWITCH(PrintMatchChains),
    SWITCH(PrintObjectCreationTimes),
    SWITCH(PrintCurrencyCapUpdates),
    SWITCH(PrintSaveLoadMessages),
    SWITCH(PrintSharedDeadMaterialCounts),
    SWITCH(Cheat_AllAutonomyOn),
    SWITCH(ForceAllMonstersToRelax),
    SWITCH(ForceAllMonstersToSleep),
    SWITCH(EnemiesOff),
    SWITCH(Tips_AllowRepeats),
    SWITCH(UnlockAllLevels),
    SWITCH(AllowCrashIntoDataLoading),
    SWITCH(CameraBoundsUnlocked),
    SWITCH(CameraDebugCoordsEnabled),
    SWITCH(CameraDebugStateEnabled),
    SWITCH(DisableMatching),
    SWITCH(BypassAdTimeouts),
    SWITCH(PrintBackButtonStack),
    SWITCH(PrintGoalsOnLoad),
};
#undef SWITCH

static std::vector<std::string> Switched() {
    std::vector<std::string> names = engine::Split(engine::Preferences::GetText(k_switchedKey), ' ');
    std::erase(names, "");
    return names;
}

void RestoreDebugSwitches() {
    const std::vector<std::string> switched = Switched();
    for (const NamedSwitch& one : k_switches)
        if (std::ranges::count(switched, one.name)) one.value = !one.value;
}

namespace {

class DebugSwitchesPanel : public DebugPanelBase {
    void Fill() override {
        for (const NamedSwitch& one : k_switches)
            Switch(one.name, one.value, [name = std::string(one.name)] { Note(name); });
        Switch("Overlays: bounds and notes", BoundsVisualizer::IsOn);
        Line("Commands");
        Field("Argument", m_argument);
        for (const DebugCommand* command : DebugCommand::All())
            Button(
                command->name, [this, command] { Run(*command); },
                command->File() + ":" + std::to_string(command->Line()));
    }

    static void Note(const std::string& name) {
        std::vector<std::string> switched = Switched();
        if (std::erase(switched, name) == 0) switched.push_back(name);
        std::string all;
        for (const std::string& one : switched) all += one + " ";
        engine::Preferences::SetText(k_switchedKey, all);
    }

    void Run(const DebugCommand& command) {
        try {
            command.run(m_argument);
            engine::Log::Info(std::string(command.name) + " was called");
        } catch (const std::exception& error) {
            engine::Log::Exception(error, command.name);
        }
    }

    std::string m_argument;
};
const DebugPanelBase::Entry<DebugSwitchesPanel> s_switchesEntry(7, "Switches");

} // namespace
} // namespace game
