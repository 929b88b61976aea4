/*
 * Measures and places children in rows, columns, wrapped rows and grids. The y axis points up, so
 * layouts that start at the top count down from the upper edge. Measuring and arranging both take
 * their children from Arranged, which keeps the wanted size in step with what is placed. Rows and
 * columns ask for the wanted lengths and let ShareOut spread what is left or missing, while
 * wrapped rows and grids break into lines instead. A group is content itself, so nested groups
 * measure each other recursively.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/object/Register.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/RectTransform.h"

namespace engine {

REGISTER_COMPONENT(LayoutGroup)
REGISTER_COMPONENT(RowLayout)
REGISTER_COMPONENT(ColumnLayout)
REGISTER_COMPONENT(GridLayout)
REGISTER_COMPONENT(WrapLayout)

void FromTemplate(const nlohmann::ordered_json& json, Padding& padding) {
    // An object may name just some sides; the others keep the value they had.
    if (json.is_number())
        padding = {json, json, json, json};
    else if (json.is_array() && json.size() == 4)
        padding = {json[0], json[1], json[2], json[3]};
    else if (json.is_object())
        VisitFields(padding, [&](const char* side, float& size) { size = json.value(side, size); });
    else
        throw FormatError("expected a number or [left, right, top, bottom], not " + json.dump());
}

namespace {

float GrowOf(const RectTransform& widget) {
    const auto* element = widget.Get<LayoutElement>();
    return element ? element->grow : 0;
}

// Gives what is left of the room to those that grow. What is missing comes from them, or else from those with
// a content that adapts, such as texts, which wrap.
void ShareOut(std::vector<float>& lengths, const std::vector<RectTransform*>& children, float room) {
    // The room comes without the spacing. Lengths 100 and 50 in a room of 200 leave 50; with grow
    // 1 and 3 they become 112.5 and 87.5. In a room of 120 with no grow, 30 is missing, and if
    // just the first has content it shrinks to 70.
    float left = room, growing = 0, adapting = 0;
    for (std::size_t i = 0; i < children.size(); ++i) {
        left -= lengths[i];
        growing += GrowOf(*children[i]);
        if (Layout::HasContent(*children[i])) adapting += lengths[i];
    }
    for (std::size_t i = 0; i < children.size(); ++i) {
        float share = 0;
        if (growing > 0)
            share = GrowOf(*children[i]) / growing;
        else if (left < 0 && adapting > 0 && Layout::HasContent(*children[i]))
            share = lengths[i] / adapting;
        // A length stops at 0, so the sum can still exceed the room when those that give way are
        // too short.
        lengths[i] = std::max(0.f, lengths[i] + left * share);
    }
}

float Sum(const std::vector<float>& lengths, float spacing) {
    // Spacing goes between lengths: three of 10 with spacing 5 make 40. Empty is handled apart
    // because size() - 1 is unsigned and would wrap around.
    float sum = lengths.empty() ? 0 : spacing * float(lengths.size() - 1);
    for (const float length : lengths) sum += length;
    return sum;
}

} // namespace

std::vector<RectTransform*> LayoutGroup::Arranged() const {
    std::vector<RectTransform*> children;
    for (const auto& child : Owner()->Children()) {
        RectTransform* rect = child->IsActive() ? RectTransform::Of(child.Get()) : nullptr;
        if (!rect) continue;
        const auto* element = child->Get<LayoutElement>();
        if (!element || !element->ignored) children.push_back(rect);
    }
    return children;
}

std::vector<float> RowLayout::Widths(const std::vector<RectTransform*>& children, float room) const {
    std::vector<float> widths;
    for (const RectTransform* child : children) widths.push_back(Layout::WantedWidth(*child));
    // At least 1 is counted, so that a row without children subtracts no spacing instead of a huge
    // one.
    ShareOut(widths, children, room - spacing * float(std::max<std::size_t>(children.size(), 1) - 1));
    return widths;
}

float RowLayout::WantedWidth() const {
    std::vector<float> widths;
    for (const RectTransform* child : Arranged()) widths.push_back(Layout::WantedWidth(*child));
    return padding.Width() + Sum(widths, spacing);
}

float RowLayout::WantedHeight(float width) const {
    const auto children = Arranged();
    // Widths have to be settled first, since a text squeezed by ShareOut wraps and wants more
    // height.
    const auto widths = Widths(children, width - padding.Width());
    float highest = 0;
    for (std::size_t i = 0; i < children.size(); ++i)
        highest = std::max(highest, Layout::WantedHeight(*children[i], widths[i]));
    return padding.Height() + highest;
}

void RowLayout::Arrange(RectTransform& own) {
    const auto children = Arranged();
    const Vec2 room = own.Size() - Vec2{padding.Width(), padding.Height()};
    const auto widths = Widths(children, room.x);
    // Alignment shifts the children by a share of the unused width: with 60 unused and a share of
    // 0.5 they start 30 further right. Once a child grows, nothing is left to shift by.
    float x = padding.left + (room.x - Sum(widths, spacing)) * AlignedShare().x;
    for (std::size_t i = 0; i < children.size(); ++i) {
        const float height = stretch ? room.y : Layout::WantedHeight(*children[i], widths[i]);
        children[i]->Assign({x, padding.bottom + (room.y - height) * AlignedShare().y}, {widths[i], height});
        x += widths[i] + spacing;
    }
}

float ColumnLayout::WidthIn(const RectTransform& child, float room) const {
    // Even unstretched, a child gets no more than the room: 150 wanted in 120 gives 120. Measuring
    // and arranging both use this width, so wrapped heights agree.
    return stretch ? room : std::min(Layout::WantedWidth(child), room);
}

float ColumnLayout::WantedWidth() const {
    float widest = 0;
    for (const RectTransform* child : Arranged()) widest = std::max(widest, Layout::WantedWidth(*child));
    return padding.Width() + widest;
}

float ColumnLayout::WantedHeight(float width) const {
    std::vector<float> heights;
    for (const RectTransform* child : Arranged())
        heights.push_back(Layout::WantedHeight(*child, WidthIn(*child, width - padding.Width())));
    return padding.Height() + Sum(heights, spacing);
}

void ColumnLayout::Arrange(RectTransform& own) {
    const auto children = Arranged();
    const Vec2 room = own.Size() - Vec2{padding.Width(), padding.Height()};
    std::vector<float> heights;
    for (const RectTransform* child : children)
        heights.push_back(Layout::WantedHeight(*child, WidthIn(*child, room.x)));
    ShareOut(heights, children, room.y - spacing * float(std::max<std::size_t>(children.size(), 1) - 1));
    // The upper edge of the first child. In a room 100 high with 60 filled and no padding, it is
    // 100 when aligned to the top, 80 in the middle and 60 at the bottom.
    float top = padding.bottom + room.y - (room.y - Sum(heights, spacing)) * (1 - AlignedShare().y);
    for (std::size_t i = 0; i < children.size(); ++i) {
        const float width = WidthIn(*children[i], room.x);
        children[i]->Assign({padding.left + (room.x - width) * AlignedShare().x, top - heights[i]},
                            {width, heights[i]});
        top -= heights[i] + spacing;
    }
}

std::vector<WrapLayout::Row> WrapLayout::Rows(float room) const {
    constexpr float slack = 0.01f;
    std::vector<Row> rows;
    for (RectTransform* child : Arranged()) {
        const float width = std::min(Layout::WantedWidth(*child), room);
        // A new row starts at minus one spacing, which the first child's spacing cancels: with
        // spacing 10, two children 50 wide make 50, then 110. The slack keeps a row that fits
        // exactly from breaking through rounding.
        if (rows.empty() || rows.back().width + spacing + width > room + slack)
            rows.push_back({{}, -spacing});
        rows.back().children.push_back(child);
        rows.back().width += spacing + width;
        rows.back().height = std::max(rows.back().height, Layout::WantedHeight(*child, width));
    }
    return rows;
}

float WrapLayout::HeightOf(const std::vector<Row>& rows) const {
    float height = rows.empty() ? 0 : rowSpacing * float(rows.size() - 1);
    for (const Row& row : rows) height += row.height;
    return height;
}

float WrapLayout::WantedWidth() const {
    // With unlimited room everything lands in one row, whose width is the answer.
    const std::vector<Row> rows = Rows(std::numeric_limits<float>::max());
    return padding.Width() + (rows.empty() ? 0 : rows[0].width);
}
float WrapLayout::WantedHeight(float width) const {
    return padding.Height() + HeightOf(Rows(width - padding.Width()));
}

void WrapLayout::Arrange(RectTransform& own) {
    const Vec2 room = own.Size() - Vec2{padding.Width(), padding.Height()};
    const std::vector<Row> rows = Rows(room.x);
    float top = padding.bottom + room.y - (room.y - HeightOf(rows)) * (1 - AlignedShare().y);
    for (const Row& row : rows) {
        float x = padding.left + (room.x - row.width) * AlignedShare().x;
        for (RectTransform* child : row.children) {
            // Must be the same width as in Rows, or the children would not add up to the row they
            // were sorted into.
            const float width = std::min(Layout::WantedWidth(*child), room.x);
            const float height = Layout::WantedHeight(*child, width);
            // Centres the child in its row: with the top at 100 and a row 40 high, a child 20 high
            // stands from 70 to 90.
            child->Assign({x, top - (row.height + height) / 2}, {width, height});
            x += width + spacing;
        }
        top -= row.height + rowSpacing;
    }
}

int GridLayout::Columns(int count, float width) const {
    // The last column needs no spacing after it, so one is added to the width: 320 holds three
    // cells of 100 with spacing 10, as 330 / 110 is 3. The 0.01 absorbs rounding, and the lower
    // bound of 1 prevents dividing by zero.
    const int fitting = int((width - padding.Width() + spacing + 0.01f) / std::max(1.f, cell.x + spacing));
    switch (constraint) {
    case GridConstraint::FixedColumnCount:
        return std::max(1, constraintCount);
    case GridConstraint::FixedRowCount:
        // Rounds up, so that 7 children in 3 rows take 3 columns.
        return std::max(1, (count + constraintCount - 1) / std::max(1, constraintCount));
    default:
        return std::clamp(fitting, 1, std::max(1, count));
    }
}

float GridLayout::WantedWidth() const {
    const int count = int(Arranged().size());
    // A flexible grid wants all its cells side by side; asking Columns with a width of 0 would
    // give just one.
    const int columns = constraint == GridConstraint::Flexible ? count : Columns(count, 0);
    return padding.Width() + float(columns) * (cell.x + spacing) - (columns ? spacing : 0);
}

float GridLayout::WantedHeight(float width) const {
    const int count = int(Arranged().size());
    // Columns returns at least 1, so the division holds; without children there are 0 rows and no
    // spacing to take off.
    const int columns = Columns(count, width), rows = (count + columns - 1) / columns;
    return padding.Height() + float(rows) * (cell.y + RowSpacing()) - (rows ? RowSpacing() : 0);
}

void GridLayout::Arrange(RectTransform& own) {
    const auto children = Arranged();
    const int columns = Columns(int(children.size()), own.Width());
    Vec2 cell = this->cell;
    if (stretch)
        cell.x = std::max(cell.x, (own.Width() - padding.Width() + spacing) / float(columns) - spacing);
    const float wide = float(columns) * (cell.x + spacing) - spacing;
    const float high = WantedHeight(own.Width()) - padding.Height();
    const Vec2 room = own.Size() - Vec2{padding.Width(), padding.Height()};
    const float left = padding.left + (room.x - wide) * AlignedShare().x;
    const float top = padding.bottom + room.y - (room.y - high) * (1 - AlignedShare().y);
    for (std::size_t i = 0; i < children.size(); ++i) {
        // With 7 children in 3 columns there are 3 rows; child 5 goes to column 1, row 2 when
        // filling by columns, and to column 2, row 1 when filling by rows.
        const int rows = std::max(1, (int(children.size()) + columns - 1) / columns);
        const float column = float(GoesByColumns() ? int(i) / rows : int(i) % columns);
        const float row = float(GoesByColumns() ? int(i) % rows : int(i) / columns);
        children[i]->Assign(
            {left + column * (cell.x + spacing), top - cell.y - row * (cell.y + RowSpacing())}, cell);
    }
}

} // namespace engine
