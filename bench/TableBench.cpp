/*
 * Times the reading of a large CSV table from memory. The text is built once before the loop, and
 * each pass reads it into a new table, so no rows carry over.
 */
#include "data/ExcelTextDataObject.h"

#include <benchmark/benchmark.h>

namespace game {
namespace {

// As large as the table of all object kinds: names, numbers, flags, and many empty cells.
std::string LargeTable() {
    std::string csv;
    for (int column = 0; column < 120; ++column)
        csv += (column ? ",Column_" : "Column_") + std::to_string(column);
    for (int row = 0; row < 3000; ++row) {
        csv += "\n";
        // Of each eight columns one holds a name, three hold numbers, one a quoted value with a
        // comma inside and three are empty. In row 500, column 3 gets 1500 % 1000 = 500.
        for (int column = 0; column < 120; ++column) {
            if (column) csv += ",";
            if (column % 8 == 0)
                csv += "Magic_Mushroom_Level_" + std::to_string(row);
            else if (column % 8 < 4)
                csv += std::to_string(row * column % 1000);
            else if (column % 8 == 4)
                csv += "\"1,3\"";
        }
    }
    return csv;
}

// Budget: 30 ms.
void ReadTableOf3000RowsAnd120Columns(benchmark::State& state) {
    const std::string csv = LargeTable();
    for (auto _ : state) {
        ExcelTextDataObject table("_Data_Large", "large.csv");
        table.ReadCsv(csv);
        benchmark::DoNotOptimize(table.Rows.size());
    }
}
BENCHMARK(ReadTableOf3000RowsAnd120Columns)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace game
