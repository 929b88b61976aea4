/*
 * Moves the content under a view by finger, wheel or tween, with Shift as the one place that
 * changes its position. OnDrag shifts the content and adds up the way in m_dragged; OnWheel leaves
 * its way in m_wheelLeft. AfterTick uses both once a frame: it turns drags into a velocity while
 * the finger is down, and lets the content glide and spring back once it is up. A press, a new
 * drag, the wheel or a new tween first calls StopMovement, so that old motion doesn't mix with it.
 */
#include "engine/ui/widgets/ScrollView.h"

#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"

namespace engine {

REGISTER_COMPONENT(ScrollView)

namespace {

constexpr float k_glideKeptPerSecond = 0.08f;
constexpr float k_springBackPerSecond = 14;
constexpr float k_wheelStep = 90;
constexpr float k_stopsBelow = 8; // units per second

} // namespace

void ScrollView::SetUpOnCreate() {
    TouchHandler::SetUpOnCreate();
    for (const auto& child : Owner()->Children())
        if (!content) content = RectTransform::Of(child.Get());
}

Rect ScrollView::ViewArea() const {
    const RectTransform* view = content ? content->Above() : nullptr;
    return view ? view->Area() : GetRect().Area();
}

Rect ScrollView::ContentArea() const {
    const Rect area = content->Area();
    const Vec2 place = content->Owner()->LocalPosition().XY(), scale = content->Owner()->LocalScale().XY();
    return {place.x + area.x * scale.x, place.y + area.y * scale.y, area.width * scale.x,
            area.height * scale.y};
}

// Shifting by its negative brings the content back in bounds; an axis that doesn't scroll gives 0.
// With a view from 0 to 100 and content 300 wide, inner.x may lie between -200 and 0, so -230
// gives -30 and 20 gives 20.
Vec2 ScrollView::Overshoot() const {
    const Rect view = ViewArea(), inner = ContentArea();
    Vec2 over;
    // What is smaller than the view stays at its left and at its top.
    const float leftMost = std::min(view.x, view.Right() - inner.width);
    if (inner.x > view.x)
        over.x = inner.x - view.x;
    else if (inner.x < leftMost)
        over.x = inner.x - leftMost;
    const float highest = std::max(view.Top(), view.y + inner.height);
    if (inner.Top() < view.Top())
        over.y = inner.Top() - view.Top();
    else if (inner.Top() > highest)
        over.y = inner.Top() - highest;
    return {horizontal ? over.x : 0, vertical ? over.y : 0};
}

// Isn't clamped, so it leaves the range of 0 to 1 during an overshoot. With 200 of the width
// hidden and the content 50 to the left, x is 0.25. An axis with nothing hidden reports its
// starting end, 0 or 1.
Vec2 ScrollView::Position() const {
    if (!content) return {0, 1};
    const Rect view = ViewArea(), inner = ContentArea();
    const Vec2 hidden = inner.Size() - view.Size();
    return {hidden.x > 0 ? (view.x - inner.x) / hidden.x : 0,
            hidden.y > 0 ? (view.y - inner.y) / hidden.y : 1};
}

void ScrollView::SetPosition(Vec2 position) {
    if (!content) return;
    const Rect view = ViewArea(), inner = ContentArea();
    const Vec2 hidden{std::max(0.f, inner.width - view.width), std::max(0.f, inner.height - view.height)};
    const float x = view.x - hidden.x * position.x;
    const float y = inner.height > view.height ? view.y - hidden.y * position.y : view.Top() - inner.height;
    Shift({horizontal ? x - inner.x : 0, vertical ? y - inner.y : 0});
}

void ScrollView::CenterOn(const RectTransform& widget) {
    if (!content) return;
    const Vec2 middle = content->Owner()->Parent()->ToLocal(Vec3(widget.WorldArea().Center())).XY();
    const Vec2 way = ViewArea().Center() - middle;
    Shift({horizontal ? way.x : 0, vertical ? way.y : 0});
    // Overshoot is measured after the first shift, so a widget near an end comes only as close to
    // the middle as the bounds allow.
    Shift(-Overshoot());
}

Vec2 ScrollView::Frame() const {
    return GetRect().Size() - ViewArea().Size();
}
float ScrollView::WantedWidth() const {
    return content ? Layout::WantedWidth(*content) + Frame().x : GetRect().Width();
}
float ScrollView::WantedHeight(float width) const {
    if (!content) return GetRect().Height();
    const float inner = horizontal ? Layout::WantedWidth(*content) : width - Frame().x;
    return Layout::WantedHeight(*content, inner) + Frame().y;
}

void ScrollView::GlideTo(Vec2 position, float seconds) {
    StopMovement();
    const Vec2 start = Position();
    Tween::Value(Owner(), 0, 1, seconds,
                 [this, start, position](float share) { SetPosition(Lerp(start, position, share)); })
        .Named("Glide")
        .With(Ease::InOutQuad);
}

void ScrollView::GlideBy(Vec2 way, float seconds) {
    StopMovement();
    // done holds the share of the step before, so each step adds only the difference: shares 0.25
    // and 0.6 of 100 units move 25 and then 35. Other shifts made meanwhile are kept.
    Tween::Value(
        Owner(), 0, 1, seconds,
        [this, way, done = 0.f](float share) mutable { Shift(way * (share - std::exchange(done, share))); })
        .Named("Glide")
        .With(Ease::InOutQuad);
}

bool ScrollView::IsGliding() const {
    return Tween::CountNamed(Owner(), "Glide") > 0;
}

void ScrollView::StopMovement() {
    m_velocity = m_wheelLeft = {};
    Tween::StopNamed(Owner(), "Glide");
}

void ScrollView::Shift(Vec2 way) {
    if (content && way != Vec2{}) content->SetAnchoredPosition(content->AnchoredPosition() + way);
}

bool ScrollView::TakesDrags(Vec2 way) const {
    return interactable && (std::fabs(way.x) > std::fabs(way.y) ? horizontal : vertical);
}

bool ScrollView::StopsForTouch() {
    constexpr float k_visibly = 100; // units per second
    // Read before StopMovement sets the velocity to zero.
    const bool wasMoving = m_velocity.Length() > k_visibly;
    StopMovement();
    return wasMoving && interactable;
}

void ScrollView::OnPress(const WidgetTouch&) {
    StopMovement();
    m_isHeld = true;
}

void ScrollView::OnDragBegin(const WidgetTouch& touch) {
    StopMovement();
    m_isHeld = true;
    OnDrag(touch);
}

void ScrollView::OnDrag(const WidgetTouch& touch) {
    Vec2 way = ToLocal(touch.position) - ToLocal(touch.position - touch.step);
    way = {horizontal ? way.x : 0, vertical ? way.y : 0};
    // The further beyond its end, the harder it pulls.
    const Vec2 over = Overshoot(), view = ViewArea().Size();
    // Only a pull further outwards is weakened: 30 units beyond a view of 100 leave a factor of
    // 0.3, and from 60 on the content doesn't follow.
    if (over.x * way.x > 0) way.x *= std::max(0.f, 0.6f - std::fabs(over.x) / view.x);
    if (over.y * way.y > 0) way.y *= std::max(0.f, 0.6f - std::fabs(over.y) / view.y);
    Shift(way);
    m_dragged += way;
}

bool ScrollView::OnWheel(Vec2 notches) {
    if (!interactable || !content) return false;
    StopMovement();
    // The vertical axis comes first; a list that only scrolls sideways also follows notches.y when
    // notches.x is 0.
    if (vertical)
        m_wheelLeft.y = -notches.y * k_wheelStep;
    else if (horizontal)
        m_wheelLeft.x = (notches.x != 0 ? notches.x : notches.y) * k_wheelStep;
    return vertical || horizontal;
}

void ScrollView::AfterTick() {
    const float seconds = Time::UnscaledDelta();
    if (!content || seconds <= 0) return;
    if (m_isHeld) {
        // A mean over some frames, since fingers move unevenly.
        m_velocity = Lerp(m_velocity, m_dragged / seconds, 0.4f);
    } else {
        const Vec2 wheel = m_wheelLeft * std::min(1.f, 15 * seconds);
        m_wheelLeft -= wheel;
        Shift(m_velocity * seconds + wheel);
        // The power makes the loss independent of the frame rate: of 1000 units per second, 80 are
        // left after one second.
        m_velocity = m_velocity * std::pow(k_glideKeptPerSecond, seconds);
        if (m_velocity.Length() < k_stopsBelow) m_velocity = {};

        const Vec2 over = Overshoot();
        if (over.x != 0) m_velocity.x *= 0.7f;
        if (over.y != 0) m_velocity.y *= 0.7f;
        const bool nearly = std::fabs(over.x) + std::fabs(over.y) < 0.5f;
        // A frame of 0.02 seconds takes back 28% of the overshoot; below half a unit the rest goes
        // at once, so the content comes to rest on its bound.
        Shift(-(over * (nearly ? 1 : std::min(1.f, k_springBackPerSecond * seconds))));
    }
    m_dragged = {};
    if (const Vec2 position = Position(); position != m_lastPosition) {
        m_lastPosition = position;
        moved(position);
    }
}

} // namespace engine
