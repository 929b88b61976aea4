#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Component.h"

#include <memory>

namespace game {

// One entry of a recycling list.
class VGScrollViewElementData {
public:
    virtual ~VGScrollViewElementData() = default;
    virtual bool Equals(const VGScrollViewElementData& other) const = 0;

    // For the list's owner; the list itself shows every element added.
    bool Visible = true, VideosAllowed = false;
    int Row = 0, Column = 0;
    void SetRow(int row) { Row = row; }
    void SetColumn(int column) { Column = column; }
};
using VGScrollViewElementDataPtr = std::shared_ptr<VGScrollViewElementData>;

ENUM(ViewportVisibility, int, NotInViewport = 0,
     InExtendedViewport, // within half a viewport of it
     InViewport,         // partly
     FullyInViewport)

// The view of an entry: made once, then shown for one entry after another.
class VGScrollViewElement : public engine::Component {
    COMPONENT(VGScrollViewElement, engine::Component)
public:
    virtual bool CheckForViewportVisibility() const { return false; } // false: always fully visible
    virtual void Render() {}                                          // the data have changed
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}
    virtual float GetHeight() const;
    virtual float GetWidth() const;
    virtual void OnViewportVisibilityChanged() {}

    const VGScrollViewElementDataPtr& Data() const { return m_data; }
    template <class T> const T* DataAs() const { return dynamic_cast<const T*>(m_data.get()); }
    void SetData(VGScrollViewElementDataPtr data);

    ViewportVisibility VisibilityState() const;

    void AfterTick() override;
    void OnDisabled() override;

private:
    void SetVisibility(ViewportVisibility visibility);

    VGScrollViewElementDataPtr m_data;
    ViewportVisibility m_visibility = ViewportVisibility::NotInViewport;
};

} // namespace game
