/*
 * Fills a table from the exporter's line form. ImportData takes the headers from the first file
 * and appends the rows of each file to one table; LineReader hands out the lines and builds one
 * row at a time. A line that doesn't fit makes LineReader throw, and ImportData turns that into a
 * log entry and false.
 */
#include "data/ExcelTextDataObject.h"

#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "framework/logging/ErrorReporting.h"

using namespace engine;

namespace game {
namespace {

constexpr std::string_view k_countStart = "Num Columns: ";

// Walks the lines of an exported table:
//
//   Num Columns: 3        then one line for each header, then the rows:
//   ROW:
//   d: text               one cell
//   e: 2                  so many empty cells
//   m: 2                  one cell of the next two lines, as they stand
class LineReader {
public:
    explicit LineReader(const std::string& text) : m_lines(Split(text, '\n')) {}

    // A line feed at the end leaves one empty line, which is none.
    bool HasMore() const { return m_next + 1 < m_lines.size(); }
    const std::string& Next() {
        if (m_next >= m_lines.size()) throw FormatError("The text ends within a row");
        return m_lines[m_next++];
    }
    const std::string& MostRecent() const { return m_lines[m_next ? m_next - 1 : 0]; }

    std::vector<std::string> NextRow(int columns) {
        Next(); // "ROW:"
        std::vector<std::string> cells;
        while (int(cells.size()) < columns) {
            const std::string line = Next();
            const std::string token(Trim(std::string_view(line).substr(0, 2)));
            // The limit matters for lines shorter than two signs, since substr throws when it
            // starts behind the end.
            const std::string rest(
                Trim(std::string_view(line).substr(std::min<std::size_t>(line.size(), 2))));
            if (token == "e:") {
                // At least one cell, so that the loop gets on, and at most as many as the row
                // still lacks: with 5 columns and 3 filled, "e: 9" adds 2.
                cells.resize(cells.size() + std::clamp(Count(rest), 1, columns - int(cells.size())));
            } else if (token == "m:") {
                std::string text = Next();
                // The first line is already taken: "m: 3" reads two more and puts back the line
                // feeds that Split had removed.
                for (int left = Count(rest) - 1; left > 0; --left) text += "\n" + Next();
                cells.push_back(std::move(text));
            } else {
                // Not only "d:" ends here: the first two signs are dropped whatever they are.
                cells.push_back(rest);
            }
        }
        return cells;
    }

private:
    static int Count(const std::string& text) {
        if (const auto count = ParseNumber<std::int32_t>(text)) return *count;
        throw FormatError("\"" + text + "\" is no count of cells or lines");
    }

    std::vector<std::string> m_lines;
    std::size_t m_next = 0;
};

} // namespace

bool ExcelTextDataObject::ImportData(const std::vector<TextAsset>& files) {
    Rows.clear();
    Headers.clear();
    if (files.empty()) {
        Log::Error("Trying to load ExcelTextDataObject from a null or empty set of TextAssets: " + m_name);
        return false;
    }
    for (const TextAsset& file : files) {
        LineReader lines(file.text);
        try {
            const std::string& first = lines.Next();
            const auto count = first.starts_with(k_countStart)
                                   ? ParseNumber<std::int32_t>(first.substr(k_countStart.size()))
                                   : std::nullopt;
            if (!count || *count < 1) {
                Log::Error("Text asset is missing headers: " + file.name);
                return false;
            }
            std::vector<std::string> headers;
            for (int i = 0; i < *count; ++i) headers.emplace_back(Trim(lines.Next()));
            if (Headers.empty()) Headers = headers;
            // Texts and order must both agree, because cells of a later file are found by position
            // under the first file's headers.
            if (headers != Headers) {
                Log::Error("Failed to merge text assets: headers don't match in files " + files[0].name +
                           ", " + file.name);
                return false;
            }
            // The row numbers given below run on across the files, starting at 2.
            NumColumns = *count;
            while (lines.HasMore()) Rows.emplace_back(*this, int(Rows.size()) + 2, lines.NextRow(NumColumns));
        } catch (const Error& error) {
            ErrorReporting::RecordException(error);
            Log::Error(
                FormatText("Error trying to load Excel-Text Data file: {0}: {1}\nMost recent line: {2}",
                           file.name, error.what(), lines.MostRecent()));
            // Rows read before the failure stay in the table, so it must not be used after false;
            // Find discards it.
            return false;
        }
    }
    return true;
}

} // namespace game
