#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

// Which variant of each experiment the player got.
struct SaveData_Assignment {
    static constexpr const char* FileID = "Assignments";

    engine::OrderedMap<std::string, std::string> data;

    FIELDS_NAMED(SaveData_Assignment, (data, "0"))

    const std::string* GetEntry(const std::string& experiment) const {
        return data.Find(experiment);
    } // or null
    void SetEntry(const std::string& experiment, std::string variant) {
        data.Set(experiment, std::move(variant));
    }
};

} // namespace game
