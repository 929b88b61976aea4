/*
 * Works out where the list, the pinned card, Zazo and the clock lie for one panel size and tab,
 * then hands the result to the scroll view. The constructor sets the rectangles, FitTo narrows
 * them for a short shelf, and Apply only copies what it finds, so FitTo has to come before it. The
 * screen's direction is read once at construction; after a turn of the screen a new layout is
 * needed.
 */
#include "features/shop/window/ShopShelfLayout.h"

#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/SizeRule.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/lists/VGScrollView.h"

#include <algorithm>
#include <utility>

namespace game {

using namespace engine;
using Tab = ShopV2Manager::ShopV2_Tab_Behavior;

static constexpr float k_margin = 13; // around the cards, for the marks on their corners
static constexpr float k_gap = 14;    // between cards in a row

static bool IsShopWide() {
    return Screen::Width() >= Screen::Height();
}

ShopShelfLayout::ShopShelfLayout(Vec2 panel, Tab tab, bool hasPinned) : panel(panel), isWide(IsShopWide()) {
    const bool isZazo = tab == Tab::Zazo, isBoutique = tab == Tab::Boutique;
    if (isWide) {
        card = tab == Tab::Gems ? Vec2{290, 247} : isZazo ? Vec2{291, 247} : Vec2{204, 247};
        // 66 is the space above and below the list (18 and 22) and its two margins of 13. The
        // added 14 makes up for the last row, which has no gap after it: a panel 574 high gives
        // 522 / 261 = 2 rows, one of 835 gives 3.
        lines = isZazo ? 1 : std::max(2, int((panel.y - 66 + 14) / (card.y + 14)));
        pinned = {31, 31, 262, 508};
        const float left = hasPinned ? 302 : isBoutique ? 232 : 18, top = isZazo ? 279 : 18;
        list = {left, top, panel.x - left - 18, panel.y - top - 22};
        zazo = {left + k_margin, 24, panel.x - left - 44, 250};
        clock = {36, panel.y / 2 + 40, 190, 74};
    } else {
        card = {314, 292};
        lines = 2;
        const float top = isZazo ? 230 : isBoutique ? 110 : 24;
        zazo = {30, 24, panel.x - 60, 200};
        clock = {panel.x / 2 - 50, 31, 190, 74};
        pinned = {30, top + k_margin, panel.x - 60, 200};
        // With a pinned card and a top of 24, the card begins at 37 and the list at 37 + 200 + 6 =
        // 243.
        const float listTop = hasPinned ? pinned.y + pinned.height + 6 : top;
        list = {17, listTop, panel.x - 34, panel.y - listTop - 22};
    }
}

void ShopShelfLayout::Put(Object& part, Rect place) const {
    auto* rect = RectTransform::Of(&part);
    rect->SetAnchors(AnchorPreset::TopLeft);
    rect->SetSizeDelta({place.width, place.height});
    // Rect counts y downwards from the top, the anchored position upwards, hence the sign.
    rect->SetAnchoredPosition({place.x, -place.y});
}

// Changes list, card and lines in place, and a shelf once cut to one row stays so. For another
// number of cards, begin with a fresh layout.
void ShopShelfLayout::FitTo(std::size_t cards) {
    constexpr float mostWider = 1.3f;
    constexpr std::size_t fewest = 4; // that fill two rows
    if (runsSideways && lines > 1 && cards < fewest) {
        const float height = card.y + 2 * k_margin;
        list.y += (list.height - height) / 2;
        list.height = height;
        lines = 1;
    }
    // Rounded up: five cards in two rows need three columns.
    const float columns = float((cards + std::size_t(lines) - 1) / std::size_t(lines));
    const float room = list.width - 2 * k_margin - (columns - 1) * k_gap;
    // The test for no cards also keeps the division by columns below from dividing by zero.
    if (!runsSideways || cards == 0 || columns * card.x >= room) return;
    // Three cards of 204 with room for 910 grow to 265.2, the limit, and not to 303.3. The 114.4
    // left over are taken from the list, half on either side.
    card.x = std::min(card.x * mostWider, room / columns);
    const float unused = room - columns * card.x;
    list.x += unused / 2;
    list.width -= unused;
}

void ShopShelfLayout::Apply(VGScrollView& view) const {
    Put(*view.Owner(), list);
    auto& scroll = *view.Get<ScrollView>();
    scroll.horizontal = runsSideways;
    scroll.vertical = !runsSideways;
    const auto axis = runsSideways ? VGScrollView::Axis::Horizontal : VGScrollView::Axis::Vertical;

    RectTransform& content = *scroll.content;
    content.SetAnchors(runsSideways ? AnchorPreset::StretchLeft : AnchorPreset::StretchTop);
    content.SetSizeDelta({});
    // Reset only when the axis changes, so applying a layout again doesn't lose the place the
    // player has scrolled to.
    if (std::exchange(view.BufferAxis, axis) != axis) content.SetAnchoredPosition({}); // it ran the other way
    auto* fitter = content.Get<ContentSizeFitter>();
    fitter->width = runsSideways;
    fitter->height = !runsSideways;

    auto* grid = content.Get<GridLayout>();
    grid->cell = card;
    grid->constraint = runsSideways ? GridConstraint::FixedRowCount : GridConstraint::FixedColumnCount;
    grid->constraintCount = lines;
    grid->spacing = runsSideways ? k_gap : 20;
    grid->rowSpacing = runsSideways ? 14 : 24;
    grid->padding = {k_margin, k_margin, k_margin, k_margin};
}

float ShopShelfLayout::TabWidth(float room, std::size_t count) const {
    constexpr float gap = 6;
    const float most = count > 3 ? (isWide ? 198 : 128) : (isWide ? 260 : 226);
    // Solves count * width + (count - 1) * gap = room. Four tabs in 594 get 144 each on a wide
    // screen, but 128 on an upright one, where the limit is lower.
    return count == 0 ? most : std::min(most, (room + gap) / float(count) - gap);
}

// Things fill the two lines in turn: index 5 is row 1, column 2 on a wide screen and row 2, column
// 1 on an upright one.
ShopShelfLayout::Spot ShopShelfLayout::SpotOf(std::size_t index) {
    const int line = int(index) % 2, along = int(index) / 2;
    return IsShopWide() ? Spot{line, along} : Spot{along, line};
}

} // namespace game
