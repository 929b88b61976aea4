/*
 * Opens a list of options on the canvas when the button is clicked and reports what was chosen.
 * Open builds the list from templates and ties each row to Choose, which closes the list, stores
 * the index and calls changed if it is a new one. m_list is set while a list is open, which keeps
 * Open from making a second, and Tick closes it when a touch begins elsewhere.
 */
#include "engine/ui/DropDown.h"

#include "engine/anim/Tween.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/WidgetTouches.h"

namespace engine {

REGISTER_COMPONENT(DropDown)

void DropDown::SetUpOnCreate() {
    CanvasPart::SetUpOnCreate();
    if (!button) button = Owner()->GetInChildren<Button>(true);
    if (button) button->clicked += {this, &DropDown::Open};
    SetValue(m_value);
}

std::string DropDown::Text() const {
    // An index outside the options, such as -1, shows as no text.
    return m_value >= 0 && m_value < int(options.size()) ? options[std::size_t(m_value)] : "";
}

void DropDown::SetValue(int index) {
    m_value = index;
    if (button) button->SetText(Text());
}

void DropDown::Choose(int index) {
    Close();
    if (index == m_value) return;
    SetValue(index);
    changed(index);
}

// Over everything else of its canvas, below the button or, where there is more room, above it.
void DropDown::Open() {
    const auto* own = RectTransform::Of(Owner());
    if (m_list || options.empty() || !own) return;
    const auto* canvas = Owner()->GetInParents<Canvas>();
    Object* list = canvas ? Template::Create("DropDownList", canvas->Owner()) : nullptr;
    auto* scroll = list ? list->GetInChildren<ScrollView>() : nullptr;
    if (!scroll || !scroll->content) return;
    m_list = list;
    for (int i = 0; i < int(options.size()); ++i) {
        Object* row = Template::Create("DropDownItem", scroll->content->Owner());
        auto* choice = row ? row->GetInChildren<Button>(true) : nullptr;
        if (!choice) continue;
        row->SetName(options[std::size_t(i)]);
        choice->SetText(options[std::size_t(i)]);
        // The list hangs below the canvas, not below this object, so a row checks that the
        // drop-down still exists.
        choice->clicked += [self = Ref<DropDown>(this), i] {
            if (self) self->Choose(i);
        };
    }
    // The rows need their places first, as the height is measured from the content below.
    Layout::Update(*list);

    auto* rect = RectTransform::Of(list);
    const Rect around = RectTransform::Of(canvas->Owner())->Area();
    const Rect area = own->Area();
    const auto onCanvas = [&](Vec2 point) {
        return canvas->Owner()->ToLocal(Owner()->World().Point(Vec3(point))).XY();
    };
    const Vec2 corner = onCanvas({area.x, area.y}), opposite = onCanvas({area.Right(), area.Top()});
    const float below = corner.y - around.y, above = around.Top() - opposite.y;
    const float frame = rect->Height() - scroll->ViewArea().height;
    // With 320 wanted, 200 free below and 400 above, the height stays 320 and the list opens
    // upwards; with 150 below and 100 above it shrinks to 142, opens downwards and scrolls.
    const float height = std::min(scroll->content->Height() + frame, std::max(below, above) - 8);
    rect->SetAnchors(AnchorPreset::MiddleCenter);
    rect->SetPivot({0, below >= height ? 1.f : 0.f});
    rect->SetSize({std::max(opposite.x - corner.x, 160.f), height});
    rect->SetAnchoredPosition({corner.x, below >= height ? corner.y : opposite.y});
    Layout::Update(*list);
    scroll->SetPosition({0, 1});
    list->SetLocalScale({1, 0.6f, 1});
    Tween::ScaleTo(list, Vec2{1, 1}, 0.15f);
}

void DropDown::Close() {
    Destroy(m_list.Get());
    m_list = nullptr;
}

void DropDown::Tick() {
    if (!m_list) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != TouchPhase::Began) continue;
        // Climbs from the touched object; running out of parents means the touch was outside the
        // list.
        const Object* at = WidgetTouches::At(touch.position);
        while (at && at != m_list) at = at->Parent();
        if (!at) Close();
    }
}

} // namespace engine
