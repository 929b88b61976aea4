#pragma once

#include "engine/object/Promise.h"
#include "engine/object/Routine.h"
#include "save/records/SaveData_Experiment.h"

#include <string>

namespace game {

// The experiments of which the player is a part. What the server said last holds until it says something
// else, also at the next start.
class AXOManager {
public:
    static engine::Routine Init(); // reads what was said last, then asks
    static void Update();          // each frame: asks again when it is time

    // True when the server answered. Who asks while a question is on its way gets its answer.
    static engine::Promise<bool> ReFetchAssignments();
    static engine::Promise<bool> ReloadFromCloudSave(); // after the player's files were replaced

    static bool IsAXOReady(); // Init has run
    static std::string KVD(); // the player's id at the parent company; "" until it is known

    static const Experiments& All(); // by short ids

    // By short ids. Each gives the default when the player isn't part of it, or the variable is missing or of
    // another kind.
    static const SaveData_Experiment* GetExperiment(const std::string& experimentId); // or null
    static bool IsActive(const std::string& experimentId);
    static int GetIntOrDefault(const std::string& experimentId, const std::string& variableName,
                               int defaultValue);
    static float GetFloatOrDefault(const std::string& experimentId, const std::string& variableName,
                                   float defaultValue);
    static bool GetBoolOrDefault(const std::string& experimentId, const std::string& variableName,
                                 bool defaultValue);
    static std::string GetStringOrDefault(const std::string& experimentId, const std::string& variableName,
                                          const std::string& defaultValue);
    // A variable that holds JSON, and all variables as one record. Nothing when they can't be read.
    template <class T>
    static std::optional<T> GetJson(const std::string& experimentId, const std::string& variableName) {
        const SaveData_Experiment* experiment = GetExperiment(experimentId);
        return experiment ? experiment->GetJson<T>(variableName) : std::nullopt;
    }
    template <class T> static std::optional<T> GetExperimentAsType(const std::string& experimentId) {
        const SaveData_Experiment* experiment = GetExperiment(experimentId);
        return experiment ? VGJson::Deserialize<T>(engine::JsonText(engine::ToJson(experiment->Variables)))
                          : std::nullopt;
    }

private:
    static engine::Promise<bool> FetchAssignments();
};

} // namespace game
