#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/widgets/ScrollView.h"
#include "presentation/VGScrollPosition.h"
#include "ui/lists/VGScrollViewElement.h"

#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace game {

// Names the template for each entry of a list.
class IVGScrollViewDelegate {
public:
    virtual ~IVGScrollViewDelegate() = default;
    virtual std::string GetScrollViewElement(const VGScrollViewElementData& data) = 0;
};

// A long list with few views: only the entries near what is seen have one, and views that are no longer
// needed serve again. It stands beside a ScrollView, whose content carries the layout.
class VGScrollView : public engine::Component {
    COMPONENT(VGScrollView, engine::Component)
public:
    ENUM_IN_CLASS(Axis, int, Vertical = 0, Horizontal = 1)
    using ViewMade = std::function<void(VGScrollViewElement&)>; // once for each view

    Axis BufferAxis = Axis::Vertical;
    FIELDS(VGScrollView, BufferAxis)

    void Initialize(std::string elementPrefab, ViewMade callback = {});
    void Initialize(IVGScrollViewDelegate* delegate, ViewMade callback = {});

    void AddElement(VGScrollViewElementDataPtr data);
    void Clear();
    // For lists that grow upwards, and forget their oldest entries: what is seen stays where it is.
    void InsertAtStart(const std::vector<VGScrollViewElementDataPtr>& data);
    void RemoveFromStart(int count);
    const std::vector<VGScrollViewElementDataPtr>& Data() const { return m_data; }
    void Refresh(); // shows what is seen anew
    std::vector<VGScrollViewElement*> GetVisibleElements() const;

    void JumpToStart();
    void GoToElement(const VGScrollViewElementDataPtr& data, float seconds = 0);

    // (0, 0) is the lower left end of what is laid out at present.
    engine::Vec2 normalizedPosition() const;
    void SetNormalizedPosition(engine::Vec2 position);
    void LerpToStart(float seconds) { LerpTo(true, seconds); }
    void LerpToEnd(float seconds) { LerpTo(false, seconds); }
    bool IsAtEnd(float threshold) const;

    std::optional<VGScrollPosition> SaveScrollPosition() const;
    // False when the list no longer holds its elements.
    bool LoadScrollPosition(const std::optional<VGScrollPosition>& position, bool setPosition);

    ViewportVisibility VisibilityOf(const VGScrollViewElement& element) const;
    engine::LayoutGroup* Layout() const; // its padding may be changed

    void OnEnabled() override;
    void AfterTick() override;

private:
    struct Hidden { // how far the content goes on beyond what is seen
        float atStart, atEnd;
    };
    Hidden HowMuchIsHidden() const;
    float ViewLength() const;
    float LengthOf(const VGScrollViewElement& element) const;
    int ElementsInLine() const; // of a grid, else 1

    bool IsReady(const char* operation) const;
    engine::ScrollView& Scroll() const { return *Get<engine::ScrollView>(); }
    int IndexOf(const VGScrollViewElementData& data) const; // -1: not there

    void UpdateWindow();
    void ShowFrom(int first); // lays the list out anew, with this one at the start of the view
    void AddLine(bool atStart);
    void RemoveLine(bool atStart);
    void KeepPlace(bool changedAtStart, float lengthBefore);
    void TakeAllBack();
    float LayOut(); // returns the content's length

    VGScrollViewElement* TakeView(const VGScrollViewElementDataPtr& data);
    void GiveBack(VGScrollViewElement& view);
    void LerpTo(bool start, float seconds);

    std::vector<VGScrollViewElementDataPtr> m_data;
    int m_first = 0;                                       // of the window
    std::vector<engine::Ref<VGScrollViewElement>> m_views; // of the window, in order

    std::function<std::string(const VGScrollViewElementData&)> m_prefabOf;
    ViewMade m_viewMade;
    std::unordered_map<std::string, std::vector<engine::Ref<VGScrollViewElement>>> m_pools; // by template
    std::unordered_map<const VGScrollViewElement*, std::string> m_prefabs;
    engine::Ref<engine::Object> m_poolRoot;
    std::function<void()> m_whenActive;
};

} // namespace game
