#include "ui/lists/VGScrollView.h"

#include "engine/base/Log.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(VGScrollView)

// --- Set-up and data ---

void VGScrollView::Initialize(std::string elementPrefab, ViewMade callback) {
    if (m_prefabOf) {
        Log::Warning("The list " + Name() + " is initialised already");
        return;
    }
    m_prefabOf = [elementPrefab](const VGScrollViewElementData&) { return elementPrefab; };
    m_viewMade = std::move(callback);
}

void VGScrollView::Initialize(IVGScrollViewDelegate* delegate, ViewMade callback) {
    Initialize(std::string(), std::move(callback));
    m_prefabOf = [delegate](const VGScrollViewElementData& data) {
        return delegate->GetScrollViewElement(data);
    };
}

bool VGScrollView::IsReady(const char* operation) const {
    if (!m_prefabOf) Log::Warning(std::string("Trying to ") + operation + " before initialization");
    return bool(m_prefabOf);
}

void VGScrollView::AddElement(VGScrollViewElementDataPtr data) {
    if (IsReady("add an element")) m_data.push_back(std::move(data));
}

void VGScrollView::Clear() {
    if (!IsReady("clear a list")) return;
    m_data.clear();
    if (Scroll().content) ShowFrom(0);
}

void VGScrollView::InsertAtStart(const std::vector<VGScrollViewElementDataPtr>& data) {
    if (!IsReady("add elements")) return;
    m_data.insert(m_data.begin(), data.begin(), data.end());
    m_first += int(data.size());
}

void VGScrollView::RemoveFromStart(int count) {
    count = std::min(count, int(m_data.size()));
    while (!m_views.empty() && m_first < count) RemoveLine(true);
    m_data.erase(m_data.begin(), m_data.begin() + count);
    m_first = std::max(0, m_first - count);
}

void VGScrollView::Refresh() {
    for (VGScrollViewElement* view : GetVisibleElements()) {
        view->OnDeactivate();
        view->Render();
        view->OnActivate();
    }
}

std::vector<VGScrollViewElement*> VGScrollView::GetVisibleElements() const {
    return {m_views.begin(), m_views.end()};
}

int VGScrollView::IndexOf(const VGScrollViewElementData& data) const {
    const auto found = std::ranges::find_if(m_data, [&](const auto& entry) { return entry->Equals(data); });
    return found == m_data.end() ? -1 : int(found - m_data.begin());
}

// --- Measures ---

LayoutGroup* VGScrollView::Layout() const {
    const RectTransform* content = Scroll().content;
    return content ? content->Get<LayoutGroup>() : nullptr;
}

int VGScrollView::ElementsInLine() const {
    const auto* grid = dynamic_cast<const GridLayout*>(Layout());
    if (!grid) return 1;
    if (grid->constraint != GridConstraint::Flexible) return std::max(1, grid->constraintCount);
    return grid->Columns(int(m_data.size()), Scroll().content->Width());
}

float VGScrollView::ViewLength() const {
    const Rect view = Scroll().ViewArea();
    return BufferAxis == Axis::Vertical ? view.height : view.width;
}

float VGScrollView::LengthOf(const VGScrollViewElement& element) const {
    return BufferAxis == Axis::Vertical ? element.GetHeight() : element.GetWidth();
}

VGScrollView::Hidden VGScrollView::HowMuchIsHidden() const {
    const Rect view = Scroll().ViewArea(), content = Scroll().ContentArea();
    if (BufferAxis == Axis::Vertical) return {content.Top() - view.Top(), view.y - content.y};
    return {view.x - content.x, content.Right() - view.Right()};
}

ViewportVisibility VGScrollView::VisibilityOf(const VGScrollViewElement& element) const {
    const RectTransform* rect = RectTransform::Of(element.Owner());
    const RectTransform* content = Scroll().content;
    if (!rect || !content) return ViewportVisibility::NotInViewport;
    const Rect area = rect->WorldArea(), view = content->Above()->WorldArea();
    const bool vertical = BufferAxis == Axis::Vertical;
    const float begin = vertical ? area.y : area.x, end = vertical ? area.Top() : area.Right();
    const float viewBegin = vertical ? view.y : view.x, viewEnd = vertical ? view.Top() : view.Right();
    const float margin = (viewEnd - viewBegin) / 2, slack = margin * 1e-4f;
    if (begin >= viewBegin - slack && end <= viewEnd + slack) return ViewportVisibility::FullyInViewport;
    if (begin < viewEnd && end > viewBegin) return ViewportVisibility::InViewport;
    if (begin < viewEnd + margin && end > viewBegin - margin) return ViewportVisibility::InExtendedViewport;
    return ViewportVisibility::NotInViewport;
}

// --- The window ---

void VGScrollView::AfterTick() {
    if (m_prefabOf && Scroll().content) UpdateWindow();
}

// Entries come when they are nearer than one length of the view, and go beyond two.
void VGScrollView::UpdateWindow() {
    const float length = ViewLength();
    if (length <= 0) return;
    const auto hidden = [&] { return HowMuchIsHidden(); };
    const auto end = [&] { return m_first + int(m_views.size()); };
    while (end() < int(m_data.size()) && (m_views.empty() || hidden().atEnd < length)) AddLine(false);
    while (m_first > 0 && hidden().atStart < length) AddLine(true);
    if (Scroll().IsGliding()) return; // to a place within the present window
    while (!m_views.empty() && hidden().atEnd - LengthOf(*m_views.back()) > 2 * length) RemoveLine(false);
    while (!m_views.empty() && hidden().atStart - LengthOf(*m_views.front()) > 2 * length) RemoveLine(true);
}

float VGScrollView::LayOut() {
    RectTransform& content = *Scroll().content;
    engine::Layout::Update(*content.Owner());
    return BufferAxis == Axis::Vertical ? content.Height() : content.Width();
}

// What the player sees stays where it is, and the movement goes on, although something changed before it.
void VGScrollView::KeepPlace(bool changedAtStart, float lengthBefore) {
    const float change = LayOut() - lengthBefore;
    if (changedAtStart) Scroll().Shift(BufferAxis == Axis::Vertical ? Vec2{0, change} : Vec2{-change, 0});
}

void VGScrollView::AddLine(bool atStart) {
    const float before = m_views.empty() ? 0 : LayOut();
    const int line = ElementsInLine();
    const int from = atStart ? std::max(0, m_first - line) : m_first + int(m_views.size());
    const int to = atStart ? m_first : std::min(int(m_data.size()), from + line);
    std::vector<Ref<VGScrollViewElement>> added;
    for (int i = from; i < to; ++i) {
        VGScrollViewElement* view = TakeView(m_data[std::size_t(i)]);
        view->Owner()->SetSiblingIndex(atStart ? i - from
                                               : int(Scroll().content->Owner()->Children().size()));
        added.push_back(view);
    }
    m_views.insert(atStart ? m_views.begin() : m_views.end(), added.begin(), added.end());
    if (atStart) m_first = from;
    KeepPlace(atStart, before);
}

void VGScrollView::RemoveLine(bool atStart) {
    const float before = LayOut();
    const int line = ElementsInLine(), count = int(m_views.size());
    // The last line of a grid may be shorter.
    const int removed = std::min(count, atStart || count % line == 0 ? line : count % line);
    const auto first = atStart ? m_views.begin() : m_views.end() - removed;
    const std::vector<Ref<VGScrollViewElement>> gone(first, first + removed);
    m_views.erase(first, first + removed);
    if (atStart) m_first += removed;
    for (const auto& view : gone) GiveBack(*view);
    KeepPlace(atStart, before);
}

void VGScrollView::TakeAllBack() {
    for (const auto& view : std::exchange(m_views, {})) GiveBack(*view);
    m_first = 0;
}

void VGScrollView::ShowFrom(int first) {
    Scroll().StopMovement();
    TakeAllBack();
    m_first = first - first % ElementsInLine();
    LayOut();
    const bool vertical = BufferAxis == Axis::Vertical;
    Scroll().Shift(vertical ? Vec2{0, -HowMuchIsHidden().atStart} : Vec2{HowMuchIsHidden().atStart, 0});
    UpdateWindow();
}

// --- Views ---

VGScrollViewElement* VGScrollView::TakeView(const VGScrollViewElementDataPtr& data) {
    const std::string prefab = m_prefabOf(*data);
    auto& pool = m_pools[prefab];
    Object* content = Scroll().content->Owner();
    VGScrollViewElement* view = nullptr;
    while (!view && !pool.empty()) {
        view = pool.back();
        pool.pop_back();
    }
    if (view)
        view->Owner()->SetParent(content, false);
    else {
        Object* object = Template::Create(prefab, content);
        view = object ? object->Get<VGScrollViewElement>() : nullptr;
        if (!view) { // an empty cell, so that the rest of the list can be used
            Log::Error("The list " + Name() + " has no element view in the template \"" + prefab + "\"");
            view = (object ? object : Object::Create(prefab, content))->Add<VGScrollViewElement>();
            view->Owner()->GetOrAdd<RectTransform>();
        }
        m_prefabs[view] = prefab;
        if (m_viewMade) m_viewMade(*view);
    }
    view->SetData(data);
    view->Owner()->SetActive(true);
    view->OnActivate();
    return view;
}

void VGScrollView::GiveBack(VGScrollViewElement& view) {
    view.OnDeactivate();
    if (!m_poolRoot) {
        m_poolRoot = Object::Create("Pool", Owner());
        m_poolRoot->SetActive(false);
    }
    view.Owner()->SetActive(false);
    view.Owner()->SetParent(m_poolRoot, false);
    m_pools[m_prefabs[&view]].push_back(&view);
}

// --- Places ---

void VGScrollView::JumpToStart() {
    if (IsReady("jump to the start")) ShowFrom(0);
}

void VGScrollView::GoToElement(const VGScrollViewElementDataPtr& data, float seconds) {
    if (!IsReady("go to an element")) return;
    const int index = data ? IndexOf(*data) : -1;
    if (index < 0) return;
    const int inWindow = index - m_first;
    if (seconds <= 0 || inWindow < 0 || inWindow >= int(m_views.size())) {
        ShowFrom(index);
        return;
    }
    const VGScrollViewElement& view = *m_views[std::size_t(inWindow)];
    const Rect area = RectTransform::Of(view.Owner())->Area(), content = Scroll().content->Area();
    const Vec2 place = view.Owner()->LocalPosition().XY();
    const bool vertical = BufferAxis == Axis::Vertical;
    const Hidden hidden = HowMuchIsHidden();
    float way =
        (vertical ? content.Top() - (place.y + area.Top()) : place.x + area.x - content.x) - hidden.atStart;
    if (m_first + m_views.size() == m_data.size())
        way = std::min(way, hidden.atEnd); // no further than the end
    Scroll().GlideBy(vertical ? Vec2{0, way} : Vec2{-way, 0}, seconds);
}

Vec2 VGScrollView::normalizedPosition() const {
    return Scroll().Position();
}
void VGScrollView::SetNormalizedPosition(Vec2 position) {
    Scroll().SetPosition(position);
}

void VGScrollView::LerpTo(bool start, float seconds) {
    if (!IsActiveAndEnabled()) {
        m_whenActive = [this, start, seconds] { LerpTo(start, seconds); };
        return;
    }
    // From far away it only covers the last stretch.
    const int stretch = int(m_views.size()), count = int(m_data.size());
    if (start && m_first > stretch) ShowFrom(stretch);
    if (!start && m_first + stretch < count - stretch) ShowFrom(count - stretch);
    while (start ? m_first > 0 : m_first + int(m_views.size()) < count) AddLine(start);
    const bool vertical = BufferAxis == Axis::Vertical;
    Scroll().GlideTo(vertical ? Vec2{0, start ? 1.f : 0.f} : Vec2{start ? 0.f : 1.f, 1}, seconds);
}

void VGScrollView::OnEnabled() {
    if (const auto waiting = std::exchange(m_whenActive, nullptr)) waiting();
}

bool VGScrollView::IsAtEnd(float threshold) const {
    if (m_first + m_views.size() < m_data.size()) return false;
    const Vec2 position = normalizedPosition();
    return BufferAxis == Axis::Vertical ? position.y < threshold : position.x > 1 - threshold;
}

std::optional<VGScrollPosition> VGScrollView::SaveScrollPosition() const {
    if (!m_prefabOf || m_views.empty()) return std::nullopt;
    const Vec2 position = normalizedPosition();
    return VGScrollPosition{m_views.front()->Data(), m_views.back()->Data(),
                            BufferAxis == Axis::Vertical ? 1 - position.y : position.x};
}

bool VGScrollView::LoadScrollPosition(const std::optional<VGScrollPosition>& position, bool setPosition) {
    if (!m_prefabOf || m_data.empty() || !position || !position->StartElement || !position->EndElement)
        return false;
    const int first = IndexOf(*position->StartElement), last = IndexOf(*position->EndElement);
    if (first < 0 || last < first) return false;
    Scroll().StopMovement();
    TakeAllBack();
    m_first = first;
    while (m_first + int(m_views.size()) <= last) AddLine(false);
    if (setPosition)
        SetNormalizedPosition(BufferAxis == Axis::Vertical ? Vec2{0, 1 - position->Position}
                                                           : Vec2{position->Position, 1});
    return true;
}

} // namespace game
