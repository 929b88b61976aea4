#pragma once

#include "engine/ui/Anchors.h"
#include "engine/ui/CanvasPart.h"
#include "engine/ui/Layout.h"

#include <optional>
#include <vector>

namespace engine {

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    FIELDS(Padding, left, right, top, bottom)
    bool operator==(const Padding&) const = default;

    float Width() const { return left + right; }
    float Height() const { return top + bottom; }
};
// In templates one number for all sides, [left, right, top, bottom], or an object with those names.
void FromTemplate(const nlohmann::ordered_json& json, Padding& padding);

// Places the active children one after another.
class LayoutGroup : public CanvasPart, public SizedContent {
    COMPONENT(LayoutGroup, CanvasPart)
public:
    Padding padding;
    float spacing = 0;
    AnchorPreset align = AnchorPreset::MiddleCenter; // of the children in the room they have
    FIELDS(LayoutGroup, padding, spacing, align)

    virtual void Arrange(RectTransform& own) = 0;
    const SizedContent* Content() const override { return this; }

protected:
    std::vector<RectTransform*> Arranged() const;            // the children that take part
    Vec2 AlignedShare() const { return Anchors(align).min; } // 0 is left or bottom
};

// Side by side, from the left.
class RowLayout final : public LayoutGroup {
    COMPONENT(RowLayout, LayoutGroup)
public:
    bool stretch = false; // children are as high as the row
    FIELDS_WITH_BASE(RowLayout, LayoutGroup, stretch)

    void Arrange(RectTransform& own) override;
    float WantedWidth() const override;
    float WantedHeight(float width) const override;

private:
    std::vector<float> Widths(const std::vector<RectTransform*>& children, float room) const;
};

// One below the other, from the top.
class ColumnLayout final : public LayoutGroup {
    COMPONENT(ColumnLayout, LayoutGroup)
public:
    bool stretch = false; // children are as wide as the column
    FIELDS_WITH_BASE(ColumnLayout, LayoutGroup, stretch)

    void Arrange(RectTransform& own) override;
    float WantedWidth() const override;
    float WantedHeight(float width) const override;

private:
    float WidthIn(const RectTransform& child, float room) const;
};

// Side by side, and in further rows what has no room in the first.
class WrapLayout final : public LayoutGroup {
    COMPONENT(WrapLayout, LayoutGroup)
public:
    float rowSpacing = 10;
    FIELDS_WITH_BASE(WrapLayout, LayoutGroup, rowSpacing)

    void Arrange(RectTransform& own) override;
    float WantedWidth() const override;
    float WantedHeight(float width) const override;

private:
    struct Row {
        std::vector<RectTransform*> children;
        float width = 0, height = 0;
    };
    std::vector<Row> Rows(float room) const;
    float HeightOf(const std::vector<Row>& rows) const;
};

ENUM(GridConstraint, int, Flexible = 0, FixedColumnCount = 1, FixedRowCount = 2)

// Cells of one size from the top left, row by row; column by column when the number of rows is fixed.
class GridLayout final : public LayoutGroup {
    COMPONENT(GridLayout, LayoutGroup)
public:
    Vec2 cell{100, 100};
    float rowSpacing = -1; // negative: as between columns
    GridConstraint constraint = GridConstraint::Flexible;
    int constraintCount = 1;
    std::optional<bool> byColumns;
    bool stretch = false; // cells share the width that is left
    FIELDS_WITH_BASE(GridLayout, LayoutGroup, cell, rowSpacing, constraint, constraintCount, byColumns,
                     stretch)

    int Columns(int count, float width) const; // that so many cells fill

    void Arrange(RectTransform& own) override;
    float WantedWidth() const override;
    float WantedHeight(float width) const override;

private:
    bool GoesByColumns() const { return byColumns.value_or(constraint == GridConstraint::FixedRowCount); }
    float RowSpacing() const { return rowSpacing < 0 ? spacing : rowSpacing; }
};

} // namespace engine
