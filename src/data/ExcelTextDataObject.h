#pragma once

#include "data/Range.h"
#include "data/containers/UberDictionary.h"
#include "engine/base/Enum.h"

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class ExcelRowData;
class ExcelTextDataObject;

template <class T>
concept TableColumn = std::is_enum_v<T> || std::is_integral_v<T>;

// One cell, read where it lies: it follows later changes of its row, which must outlive it.
//
// Text that doesn't fit is never an error: it reads as 0, false or the member with value 0, and the log says
// which cell it was. A cell that isn't there has no text; read as a number or flag it throws NullReference.
class ExcelCellData {
public:
    ExcelCellData() = default;
    ExcelCellData(const ExcelRowData& row, int column) : m_row(&row), m_column(column) {}

    bool HasValue() const { return !String().empty(); }
    const std::string& String() const;
    std::vector<std::string> StringArray() const; // split at commas, each part trimmed
    int Int32() const;
    float Float() const;
    bool Bool() const; // x, t, 1 and true
    std::optional<game::RangeI> RangeI() const;
    std::optional<game::RangeF> RangeF() const;
    template <engine::NamedEnum E> E Enum() const {
        if (!HasValue()) return E{};
        if (const auto member = engine::EnumParse<E>(String())) return *member;
        Report("is no " + EnumTableOf(E{}).TypeName());
        return E{};
    }

    // For people: "content/tables/_Data_Globals.csv, row 12, column Value".
    std::string Place() const;
    // Logs what is wrong with the cell, as in: Report("is no object").
    void Report(std::string_view fault) const;

private:
    const std::string& TextOrThrow() const;

    const ExcelRowData* m_row = nullptr;
    int m_column = 0;
};

// One row; cells are addressed by the table's column enumeration. May become longer than the header when
// remote settings override columns that it doesn't have.
class ExcelRowData {
public:
    ExcelRowData(const ExcelTextDataObject& table, int number, std::vector<std::string> cells)
        : m_table(&table), m_number(number), m_cells(std::move(cells)) {}

    // A cell that isn't there, and an error in the log, when the column lies outside the row.
    template <TableColumn Column> ExcelCellData operator[](Column column) const { return Item(int(column)); }
    template <TableColumn Column> bool HasColumn(Column column) const {
        return int(column) >= 0 && int(column) < int(m_cells.size());
    }
    template <TableColumn Column> bool HasValue(Column column) const {
        return HasColumn(column) && !m_cells[int(column)].empty();
    }
    // Adds empty cells up to the column where there are none.
    template <TableColumn Column> void Set(Column column, std::string text) {
        if (!HasColumn(column)) m_cells.resize(int(column) + 1);
        m_cells[int(column)] = std::move(text);
    }

private:
    friend class ExcelCellData;
    friend class ExcelTextDataObject;
    ExcelCellData Item(int column) const;

    const ExcelTextDataObject* m_table;
    int m_number; // as a spreadsheet shows it: the header is row 1
    std::vector<std::string> m_cells;
};

// A data table: rows of texts under headers. Each table has an enumeration of its columns, named as the table
// without the leading underscore, whose members are the headers in their order.
class ExcelTextDataObject {
public:
    // The shipped table of that name, such as "_Data_Globals"; null when there is none. Shared by all who
    // ask; rows may be changed and appended, and stay where they are.
    static ExcelTextDataObject* Find(const std::string& name);
    // The table of a column enumeration. Headers that differ from it are reported; columns after lastNeeded
    // may be missing.
    template <engine::NamedEnum Columns>
    static ExcelTextDataObject* Find(Columns lastNeeded = engine::EnumValues<Columns>().back()) {
        const engine::EnumTable& columns = EnumTableOf(Columns{});
        ExcelTextDataObject* table = Find("_" + columns.TypeName());
        if (table) table->CheckHeaders(columns, int(lastNeeded));
        return table;
    }

    ExcelTextDataObject(std::string name, std::string file)
        : m_name(std::move(name)), m_file(std::move(file)) {}
    ExcelTextDataObject(const ExcelTextDataObject&) = delete; // rows know their table
    ExcelTextDataObject& operator=(const ExcelTextDataObject&) = delete;

    std::deque<ExcelRowData> Rows;
    std::vector<std::string> Headers;
    int NumColumns = 0;

    const std::string& Name() const { return m_name; }
    const std::string& File() const { return m_file; } // for messages

    // Takes headers and rows from a comma-separated text as spreadsheets write it.
    void ReadCsv(std::string_view text);

    // Takes them from texts in the line form of the spreadsheet exporter; several files make one table when
    // their headers agree. False, and an error in the log, when that fails.
    struct TextAsset {
        std::string name, text;
    };
    bool ImportData(const std::vector<TextAsset>& files);

    // The same rows under the columns of another table. Cells go to the column of their name; those that only
    // this table has are left out, and those that only the other has are empty.
    template <engine::NamedEnum Columns> std::unique_ptr<ExcelTextDataObject> WithColumnsOf() const {
        return WithColumns(EnumTableOf(Columns{}));
    }

    // The cells of one column by the texts of another. For name/value tables; a name counts only once.
    template <TableColumn Column>
    UberDictionary<std::string, ExcelCellData> GetTwoColumnDictionary(Column names, Column values) const {
        return GetTwoColumnDictionary(int(names), int(values));
    }

private:
    std::unique_ptr<ExcelTextDataObject> WithColumns(const engine::EnumTable& columns) const;
    UberDictionary<std::string, ExcelCellData> GetTwoColumnDictionary(int names, int values) const;
    void CheckHeaders(const engine::EnumTable& columns, int lastNeeded);

    std::string m_name, m_file;
    bool m_headersChecked = false;
};

} // namespace game
