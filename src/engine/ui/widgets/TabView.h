#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {

// Pages of which one is shown: the one whose tab is on. Tabs are toggles below a ToggleGroup, in the order of
// the pages.
class TabView final : public Component {
    COMPONENT(TabView, Component)
public:
    Ref<Object> tabs, pages;
    FIELDS(TabView, tabs, pages)

    int Page() const { return m_page; }
    void ShowPage(int page);

    void SetUpOnCreate() override;

private:
    int m_page = 0;
};

} // namespace engine
