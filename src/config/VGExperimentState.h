#pragma once

#include "engine/base/Enum.h"
#include "engine/base/News.h"
#include "engine/json/Json.h"
#include "engine/object/Promise.h"

namespace game {

// Who says what the experiments set; a later one overrides an earlier.
ENUM(ExperimentSource, int,
     AXO = 0, // the parent company's assignments
     VELL_AB) // the maker's own tests

// Brings what the sources say into the features' records: ExperimentData.h.
class VGExperimentState {
public:
    static inline engine::News<> DataRegenerated{"what experiments set has changed"};

    // An object of experiments, each an object of its variables.
    static void SetData(const engine::Json& value, ExperimentSource source);
    // The same for a large one, which is read beside the game.
    static engine::Promise<> SetDataInBackground(std::shared_ptr<const engine::Json> value,
                                                 ExperimentSource source);
    static void ClearData(ExperimentSource source);
    static void RetrievePersistedData(); // of the maker's own tests; the assignments have a file of their own

private:
    static void RegenerateData();
};

namespace JSONMergeExtension {
// Objects are merged member by member, lists replaced whole. A null replaces an object or a list, but no
// single value.
void Merge(engine::Json& target, const engine::Json& content);
} // namespace JSONMergeExtension

} // namespace game
