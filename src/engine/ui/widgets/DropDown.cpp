/*
 * Shows the chosen option on a button and opens a list of the others over the window. The choice
 * is an index into options, and m_list is both the open list and the sign that it is open. A click
 * on the button builds the list from templates, a click on a row goes through Choose, which
 * closes, stores and then reports. Tick closes the list when a touch begins elsewhere.
 */
#include "engine/ui/widgets/DropDown.h"

#include "engine/anim/Tween.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ScrollView.h"

namespace engine {

REGISTER_COMPONENT(DropDown)

void DropDown::SetUpOnCreate() {
    CanvasPart::SetUpOnCreate();
    if (!button) button = Owner()->GetInChildren<Button>(true);
    if (button) button->clicked += {this, &DropDown::Open};
    // Writes the first text on the button; nobody is told of a change.
    SetValue(m_value);
}

// Any index may be stored; one outside the options, such as -1, shows as empty text.
std::string DropDown::Text() const {
    return m_value >= 0 && m_value < int(options.size()) ? options[std::size_t(m_value)] : "";
}

void DropDown::SetValue(int index) {
    m_value = index;
    if (button) button->SetText(Text());
}

// The list is closed and the new value stored before listeners hear of it, so they may ask for
// either. Choosing the same option again tells nobody.
void DropDown::Choose(int index) {
    Close();
    if (index == m_value) return;
    SetValue(index);
    changed(index);
}

// Over everything else in its window, below the button or, where there is more room, above it.
void DropDown::Open() {
    const auto* own = RectTransform::Of(Owner());
    const auto* canvas = Owner()->GetInParents<Canvas>();
    if (m_list || options.empty() || !own || !canvas) return;
    // Climbs to the ancestor right below the canvas, so that the list isn't confined to the
    // drop-down's own parents.
    Object* window = Owner();
    while (window->Parent() != canvas->Owner()) window = window->Parent();
    Object* list = Template::Create("DropDownList", window);
    auto* scroll = list ? list->GetInChildren<ScrollView>() : nullptr;
    if (!scroll || !scroll->content) return;
    m_list = list;
    for (int i = 0; i < int(options.size()); ++i) {
        Object* row = Template::Create("DropDownItem", scroll->content->Owner());
        auto* choice = row ? row->GetInChildren<Button>(true) : nullptr;
        if (!choice) continue;
        row->SetName(options[std::size_t(i)]);
        choice->SetText(options[std::size_t(i)]);
        // The Ref makes a click harmless once the drop-down is gone.
        choice->clicked += [self = Ref<DropDown>(this), i] {
            if (self) self->Choose(i);
        };
    }
    // The content's height and the view's area are read below, so the rows have to be laid out
    // first.
    Layout::Update(*list);

    auto* rect = RectTransform::Of(list);
    // A share of {0, 0} is the lower left corner of the widget, {1, 1} the upper right, both given
    // in the window's own space so that they can be compared.
    const auto inWindow = [&](const RectTransform& widget, Vec2 share) {
        const Rect area = widget.Area();
        const Vec2 point{Lerp(area.x, area.Right(), share.x), Lerp(area.y, area.Top(), share.y)};
        return window->ToLocal(widget.Owner()->World().Point(Vec3(point)));
    };
    const RectTransform& screen = *RectTransform::Of(canvas->Owner());
    const Vec3 corner = inWindow(*own, {0, 0}), opposite = inWindow(*own, {1, 1});
    const float below = corner.y - inWindow(screen, {0, 0}).y,
                above = inWindow(screen, {1, 1}).y - opposite.y;
    const float frame = rect->Height() - scroll->ViewArea().height;
    // With 400 of content, a frame of 20, 300 below and 200 above, the height is min(420, 292) =
    // 292 and the list hangs below. With 100 below and 300 above it is 292 again, but stands
    // above.
    const float height = std::min(scroll->content->Height() + frame, std::max(below, above) - 8);
    const bool hangs = below >= height;
    // The pivot lies on the edge that touches the button, so the list unfolds away from it.
    rect->SetPivot({0, hangs ? 1.f : 0.f});
    rect->SetSize({std::max(opposite.x - corner.x, 160.f), height});
    list->SetLocalPosition({corner.x, hangs ? corner.y : opposite.y, 0});
    Layout::Update(*list);
    scroll->SetPosition({0, 1});
    list->SetLocalScale({1, 0.6f, 1});
    Tween::ScaleTo(list, Vec2{1, 1}, 0.15f);
}

void DropDown::Close() {
    Destroy(m_list.Get());
    // Cleared at once, so that IsOpen is right and Open can build a new list straight away.
    m_list = nullptr;
}

// A tap beside the list only closes it, whatever lies there.
void DropDown::Tick() {
    if (!m_list) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != TouchPhase::Began) continue;
        // Climbs from what was touched; whoever arrives at the list was inside it. The drop-down's
        // own button counts as beside: the touch is cancelled, so it doesn't open the list again.
        const Object* at = WidgetTouches::At(touch.position);
        while (at && at != m_list) at = at->Parent();
        if (at) continue;
        Close();
        WidgetTouches::Cancel(touch.id);
    }
}

} // namespace engine
