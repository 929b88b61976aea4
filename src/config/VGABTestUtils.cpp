/*
 * Turns the JSON text of an experiment into cells keyed by row id and column number, and writes
 * them over single data rows. Loading resolves the column names once, so applying needs only a
 * lookup by row id and can be repeated for row after row.
 */
#include "config/VGABTestUtils.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/json/JsonMapping.h"
#include "engine/json/PlainText.h"
#include "framework/logging/ErrorReporting.h"

using namespace engine;

namespace game {

// Faults in the text as a whole or in a column name end in fail, which returns an empty table, so
// rows already read are dropped too.
OverrideData VGABTestUtils::LoadOverrideData(const std::string& json, const EnumTable& columns) {
    if (json.empty()) return {};
    const auto fail = [](const char* fault, const std::string& detail) {
        const std::string start = CutToUtf16Length(detail, 128); // the data can be large
        ErrorReporting::RecordException("GameDataOverrideError", fault, {{"ab_data_error", start}});
        Log::Error(std::string("[ABTest] Override data: ") + fault + ": " + start);
        return OverrideData{};
    };
    OverrideData overrides;
    try {
        const Json rows = ParseJson(json, "override data");
        if (!rows.is_object()) return fail("Failed to deserialize json", json);
        for (const auto& [rowId, cells] : rows.items()) {
            if (!cells.is_object() || cells.empty()) {
                // A row that is no object or has no cells is logged and left out, while the other
                // rows still count.
                Log::Error("[ABTest] Override data for row='" + rowId + "' is missing!");
                continue;
            }
            for (const auto& [name, value] : cells.items()) {
                // The value found must also have a name of its own in the table, or everything is
                // rejected.
                const auto column = columns.ValueOf(name, true);
                if (!column || !columns.NameOf(*column)) return fail("Invalid override key", name);
                overrides[rowId][int(*column)] = PlainText(value);
            }
        }
    } catch (const Error& error) {
        return fail("Failed to parse data", error.what());
    }
    return overrides;
}

void VGABTestUtils::ApplyOverrideData(const OverrideData& overrides, const std::string& rowId,
                                      ExcelRowData& row) {
    // A row that the experiment does not name stays untouched, and in a named one only the listed
    // columns change.
    const auto cells = overrides.find(rowId);
    if (cells == overrides.end()) return;
    for (const auto& [column, text] : cells->second) row.Set(column, text);
}

} // namespace game
