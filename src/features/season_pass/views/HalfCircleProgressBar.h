#pragma once

#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

#include <vector>

namespace game {

// A gauge on an arc, divided into zones with a text at each end of them. Templates of the season may use it.
class Component_UGUI_HalfCircleProgressBar : public engine::Component {
    COMPONENT(Component_UGUI_HalfCircleProgressBar, engine::Component)
public:
    engine::Ref<engine::Picture> Fill;
    engine::Ref<engine::RectTransform> CenterPoint, StartPoint, EndPoint;
    std::string ZoneText = "widgets/Label", ZoneSeperator = "widgets/Picture"; // templates
    FIELDS(Component_UGUI_HalfCircleProgressBar, Fill, CenterPoint, StartPoint, EndPoint, ZoneText,
           ZoneSeperator)

    void Initialize(int totalZones); // without texts
    void SetText(int index, const std::string& text);
    void SetProgress(float share);
    void SetColor(engine::Color color);

    const std::vector<engine::Vec2>& Points() const { return m_points; }

private:
    std::vector<engine::Vec2> m_points; // the ends of the zones
    std::vector<engine::Ref<engine::Object>> m_texts, m_separators;
};

} // namespace game
