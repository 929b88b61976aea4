#pragma once

#include "data/ExcelTextDataObject.h"
#include "engine/json/Json.h"

#include <map>
#include <optional>
#include <string>

namespace game {

// What an experiment writes over the cells of a data table: row id, then column, then text.
using OverrideData = std::map<std::string, std::map<int, std::string>>;

class VGABTestUtils {
public:
    // What the player's test sets goes into the settings context, and is kept for the next start. Names that
    // no setting has are logged, values of another kind ignored.
    static void PersistAndLoadToContextABTestConfigOnRegisterSuccess(const engine::Json& variantData,
                                                                     const std::string& testSlug);
    static void ReadPersistedABTestConfigToContext();
    static void DeleteAllABTestData();

    // Reads {"row id": {"Column": value}}. Nothing for an empty text, and nothing, but a report, when
    // anything in it is wrong: half an experiment would be worse than none.
    template <engine::NamedEnum Columns>
    static OverrideData LoadOverrideData(const std::optional<std::string>& json) {
        return LoadOverrideData(json.value_or(""), EnumTableOf(Columns{}));
    }
    static void ApplyOverrideData(const OverrideData& overrides, const std::string& rowId, ExcelRowData& row);

private:
    static OverrideData LoadOverrideData(const std::string& json, const engine::EnumTable& columns);
};

} // namespace game
