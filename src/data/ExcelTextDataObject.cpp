/*
 * Loads tables of texts from CSV or exported text files and turns single cells into numbers, flags
 * and ranges on demand. Find reads a table once and keeps it for the rest of the run; ReadCsv cuts
 * the text into rows with ReadRow and ReadCell and evens out their length. Rows point back to
 * their table and cells to their rows, so a cell can name its place in a message. Text that can't
 * be converted becomes a default with a message.
 */
#include "data/ExcelTextDataObject.h"

#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/store/Files.h"
#include "ui/GuiManager.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

// Reads the next cell and moves behind it and its separator. True when another cell of the row follows.
bool ReadCell(std::string_view& text, std::string& cell) {
    // A quoted cell may hold commas, line feeds and quotes. Each doubled quote ends one turn of
    // the loop and adds a single one: "a ""b""" becomes a "b". Without a closing quote the cell
    // takes the rest of the text.
    if (text.starts_with('"')) {
        text.remove_prefix(1);
        for (;;) {
            const std::size_t quote = text.find('"');
            cell += text.substr(0, quote);
            text.remove_prefix(quote == std::string_view::npos ? text.size() : quote + 1);
            if (!text.starts_with('"')) break;
            cell += '"'; // written twice
            text.remove_prefix(1);
        }
    }
    std::size_t end = 0;
    while (end < text.size() && text[end] != ',' && text[end] != '\n') ++end;
    std::size_t length = end;
    // A carriage return belongs to the line end only when a line feed or the end of the text
    // follows; elsewhere it stays in the cell.
    if (length > 0 && text[length - 1] == '\r' && (end == text.size() || text[end] == '\n')) --length;
    cell += text.substr(0, length);
    const bool more = end < text.size() && text[end] == ',';
    text.remove_prefix(std::min(end + 1, text.size()));
    return more;
}

// expectedCells only reserves memory. The last cell is added before ReadCell returns false, so
// even an empty line gives one cell, and "a," gives two.
std::vector<std::string> ReadRow(std::string_view& text, int expectedCells) {
    std::vector<std::string> cells;
    cells.reserve(expectedCells);
    while (ReadCell(text, cells.emplace_back())) {
    }
    return cells;
}

bool IsBlank(const std::vector<std::string>& cells) {
    return std::all_of(cells.begin(), cells.end(), [](const std::string& cell) { return cell.empty(); });
}

// "On Tap: Num Taps" and On_Tap__Num_Taps are the same column.
bool IsColumnName(std::string_view header, std::string_view member) {
    // std::equal with both ends also compares the lengths, so each sign that isn't a letter or
    // digit needs an underscore of its own: the colon and the space in the example match the two
    // in Tap__Num. Letters must agree in case.
    header = Trim(header);
    return std::equal(header.begin(), header.end(), member.begin(), member.end(),
                      [](unsigned char h, char m) { return h == m || (m == '_' && !std::isalnum(h)); });
}

} // namespace

const std::string& ExcelCellData::String() const {
    static const std::string none;
    return m_row ? m_row->m_cells[m_column] : none;
}

const std::string& ExcelCellData::TextOrThrow() const {
    if (!m_row) throw NullReference();
    return m_row->m_cells[m_column];
}

std::vector<std::string> ExcelCellData::StringArray() const {
    if (!HasValue()) return {};
    std::vector<std::string> parts = Split(String(), ',');
    for (std::string& part : parts) part = Trim(part);
    return parts;
}

int ExcelCellData::Int32() const {
    const std::string& text = TextOrThrow();
    const auto number = ParseNumber<std::int32_t>(text);
    // An empty cell is 0 without a message; only text that can't be parsed is logged.
    if (!number && !text.empty()) Report("is not a whole number");
    return number.value_or(0);
}

float ExcelCellData::Float() const {
    const std::string& text = TextOrThrow();
    const auto number = ParseNumber<float>(text);
    if (!number && !text.empty()) Report("is not a number");
    return number.value_or(0.f);
}

bool ExcelCellData::Bool() const {
    const std::string& text = TextOrThrow();
    if (text == "x" || text == "X" || text == "t" || text == "T" || text == "1") return true;
    const auto flag = ParseBool(text);
    if (!flag && !text.empty() && text != "0") Report("is neither true nor false");
    return flag.value_or(false);
}

// One number stands for both ends: "3" gives 3 to 3, "2, 5" gives 2 to 5, and further parts are
// ignored. A part that can't be parsed counts as 0 and shows an error message, where Int32 and
// Float only log.
template <class Range, class Number>
static std::optional<Range> ReadRange(const ExcelCellData& cell, const char* name) {
    const std::vector<std::string> parts = cell.StringArray();
    if (parts.empty()) return std::nullopt;
    const auto read = [&](const std::string& part) {
        const auto number = ParseNumber<Number>(part);
        if (!number)
            GuiManager::ErrorMessage(
                FormatText("Error in ExcelCellData::{0}(). Failed to convert:\n\n   {1}\n\n{2}", name,
                           cell.String(), cell.Place()));
        return number.value_or(Number{});
    };
    const Number min = read(parts[0]);
    return Range{min, parts.size() > 1 ? read(parts[1]) : min};
}

std::optional<game::RangeI> ExcelCellData::RangeI() const {
    return ReadRange<game::RangeI, std::int32_t>(*this, "RangeI");
}
std::optional<game::RangeF> ExcelCellData::RangeF() const {
    return ReadRange<game::RangeF, float>(*this, "RangeF");
}

std::string ExcelCellData::Place() const {
    if (!m_row) return "a cell that isn't there";
    const std::vector<std::string>& headers = m_row->m_table->Headers;
    // Set can make a row longer than the header; such a column is named by its number, counted
    // from 1.
    return FormatText("{0}, row {1}, column {2}", m_row->m_table->File(), m_row->m_number,
                      m_column < int(headers.size()) ? headers[m_column] : std::to_string(m_column + 1));
}

void ExcelCellData::Report(std::string_view fault) const {
    Log::Warning(FormatText("{0}: \"{1}\" {2}", Place(), String(), fault));
}

ExcelCellData ExcelRowData::Item(int column) const {
    if (HasColumn(column)) return {*this, column};
    Log::Error(FormatText("Tried to access cell data for undefined column [{0}] ({1}, row {2})", column,
                          m_table->File(), m_number));
    return {};
}

ExcelTextDataObject* ExcelTextDataObject::Find(const std::string& name) {
    static std::map<std::string, std::unique_ptr<ExcelTextDataObject>> tables;
    const auto loaded = tables.find(name);
    if (loaded != tables.end()) return loaded->second.get();

    auto table = std::make_unique<ExcelTextDataObject>(name, "tables/" + name + ".csv");
    if (const auto csv = Files::FindContent(table->m_file); !csv.empty()) {
        table->ReadCsv(Files::Read(csv));
    } else if (const auto exported = Files::FindContent("tables/" + name + ".txt"); !exported.empty()) {
        table->m_file = "tables/" + name + ".txt";
        if (!table->ImportData({{table->m_file, Files::Read(exported)}})) return nullptr;
    } else {
        return nullptr;
    }
    // Entered only once it has been read in full. Moving the pointer leaves the table at its
    // address, which its rows hold.
    return (tables[name] = std::move(table)).get();
}

void ExcelTextDataObject::ReadCsv(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3); // some spreadsheets mark UTF-8
    // Taken now, because ReadRow eats the text and its last sign is gone by the time this matters.
    const bool isWhole = text.ends_with('\n');
    Rows.clear();
    Headers = ReadRow(text, 0);
    NumColumns = int(Headers.size());
    // Blank rows are dropped below but still counted, so the number agrees with the spreadsheet.
    for (int number = 2; !text.empty(); ++number) {
        std::vector<std::string> cells = ReadRow(text, NumColumns);
        if (int(cells.size()) > NumColumns)
            Log::Warning(FormatText("{0}, row {1}: has {2} cells under {3} headers", m_file, number,
                                    cells.size(), NumColumns));
        if (IsBlank(cells)) continue;
        // A last row without a line feed and with too few cells counts as cut off: under three
        // headers a final "a,b" is dropped, while "a,b,c" is kept. Ended by a line feed, "a,b" is
        // kept and filled up below.
        if (text.empty() && !isWhole &&
            int(cells.size()) < NumColumns) { // what it lacks would count as empty
            Log::Error(FormatText("{0}, row {1}: the file ends within it", m_file, number));
            break;
        }
        // From here on the row has exactly as many cells as there are headers, so WithColumns can
        // index it by header position.
        cells.resize(NumColumns);
        Rows.emplace_back(*this, number, std::move(cells));
    }
}

void ExcelTextDataObject::CheckHeaders(const EnumTable& columns, int lastNeeded) {
    // Runs once per table, whatever columns later calls pass.
    if (std::exchange(m_headersChecked, true)) return;
    for (int i = 0; i < int(columns.Members().size()); ++i) {
        const std::string& wanted = columns.Members()[i].first;
        if (i >= NumColumns) {
            if (i <= lastNeeded)
                Log::Error(FormatText("{0}: column {1} ({2}) is missing", m_file, i + 1, wanted));
        } else if (!IsColumnName(Headers[i], wanted)) {
            Log::Error(FormatText("{0}: column {1} is \"{2}\" where {3} is expected", m_file, i + 1,
                                  Headers[i], wanted));
        }
    }
}

std::unique_ptr<ExcelTextDataObject> ExcelTextDataObject::WithColumns(const EnumTable& columns) const {
    auto table = std::make_unique<ExcelTextDataObject>(m_name, m_file);
    std::vector<int> sources; // -1: none here
    for (const auto& [name, value] : columns.Members()) {
        const auto same = std::ranges::find_if(
            Headers, [&](const std::string& header) { return IsColumnName(header, name); });
        table->Headers.push_back(name);
        sources.push_back(same == Headers.end() ? -1 : int(same - Headers.begin()));
    }
    table->NumColumns = int(sources.size());
    for (const ExcelRowData& row : Rows) {
        std::vector<std::string> cells;
        for (const int source : sources) cells.push_back(source < 0 ? "" : row[source].String());
        // The old row number and file name are kept, so messages about the copy lead to the place
        // in the source file.
        table->Rows.emplace_back(*table, row.m_number, std::move(cells));
    }
    return table;
}

UberDictionary<std::string, ExcelCellData> ExcelTextDataObject::GetTwoColumnDictionary(int names,
                                                                                       int values) const {
    UberDictionary<std::string, ExcelCellData> cells("columnDictionary",
                                                     "ExcelTextDatabase::GetTwoColumnDictionary()");
    for (const ExcelRowData& row : Rows) {
        const ExcelCellData name = row[names], value = row[values];
        // The first row with a name wins. Rows with an empty name or value aren't added, so they
        // never count as the earlier one, and a row with both empty is passed over silently.
        if (cells.ContainsKey(name.String()))
            name.Report("is there already, so this row is left out");
        else if (name.HasValue() && value.HasValue())
            cells.Add(name.String(), value);
        else if (value.HasValue())
            Log::Error(FormatText(
                "Herpaderp loading Global Variable. Variable name is empty, but value is set to [{0}]!",
                value.String()));
        else if (name.HasValue())
            Log::Error(FormatText(
                "Herpaderp loading Global Variable [{0}]. The value cell in the data sheet is empty!",
                name.String()));
    }
    return cells;
}

} // namespace game
