/*
 * Lays out a gauge on an arc: Initialize turns StartPoint around CenterPoint towards EndPoint, and
 * puts a text at each zone's end and a separator between neighbouring zones. It has to run before
 * SetText, which shows the texts one by one and ignores an index without a point. SetProgress and
 * SetColor touch nothing but Fill and don't depend on it.
 */
#include "features/season_pass/views/HalfCircleProgressBar.h"

#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "ui/UIUtils.h"

#include <cmath>
#include <numbers>

namespace game {

REGISTER_COMPONENT(Component_UGUI_HalfCircleProgressBar)

using engine::Vec2;
using Gauge = Component_UGUI_HalfCircleProgressBar;

// A positive angle turns counter-clockwise when y points up.
static Vec2 RotatePoint(Vec2 point, Vec2 center, float radians) {
    const Vec2 arm = point - center;
    const float c = std::cos(radians), s = std::sin(radians);
    return center + Vec2{arm.x * c - arm.y * s, arm.y * c + arm.x * s};
}

// There are never fewer than before, so that a new division costs nothing.
static void Grow(std::vector<engine::Ref<engine::Object>>& pool, std::size_t count, const std::string& look,
                 engine::Object* parent) {
    while (pool.size() < count) pool.emplace_back(engine::Template::Create(look, parent));
    // Hides what is left over too: going from five zones to three, the surplus stays in the pool
    // unseen.
    for (engine::Object* each : pool) UIUtils::SafeSetActive(each, false);
}

void Gauge::Initialize(int totalZones) {
    if (!CenterPoint || !StartPoint || !EndPoint || totalZones < 1) return;
    const Vec2 center = CenterPoint->AnchoredPosition(), start = StartPoint->AnchoredPosition();
    const Vec2 from = center - start, to = center - EndPoint->AnchoredPosition();
    // Both arms are taken towards the center, which leaves the angle between them unchanged. acos
    // gives 0 to pi, so the arc is at most a half circle.
    const float angle = std::acos((from.x * to.x + from.y * to.y) / (from.Length() * to.Length()));
    m_points.clear();
    // The minus makes it go clockwise. Four zones on a half circle give five points, at 0, -45,
    // -90, -135 and -180 degrees from the start.
    for (int i = 0; i <= totalZones; ++i)
        m_points.push_back(RotatePoint(start, center, -angle / float(totalZones) * float(i)));
    Grow(m_texts, m_points.size(), ZoneText, Owner());
    // At least one zone means at least two points, so this unsigned subtraction can't wrap; a
    // single zone gets no separator.
    Grow(m_separators, m_points.size() - 2, ZoneSeperator, Owner());
    const auto outward = [&](Vec2 point) { return (point - center) / (point - center).Length(); };
    for (std::size_t i = 0; i < m_points.size(); ++i)
        engine::RectTransform::Of(m_texts[i])
            ->SetAnchoredPosition(m_points[i] + outward(m_points[i]) * Vec2{40, 25});
    for (std::size_t i = 1; i + 1 < m_points.size(); ++i) {
        engine::Object* separator = m_separators[i - 1];
        auto* rectangle = engine::RectTransform::Of(separator);
        rectangle->SetAnchoredPosition(m_points[i] - outward(m_points[i]) * (rectangle->Height() / 1.6f));
        // The same turn as that of its point, but in degrees.
        separator->SetLocalRotation(
            {0, 0, -angle / float(totalZones) * float(i) * 180 / std::numbers::pi_v<float>});
        separator->SetActive(true);
    }
}

void Gauge::SetText(int index, const std::string& text) {
    // With four zones the index runs from 0 to 4.
    if (index < 0 || index >= int(m_points.size())) return;
    engine::Object* label = m_texts[std::size_t(index)];
    UIUtils::SafeSetText(label->Get<engine::Label>(), "   " + text + "   ");
    label->SetActive(true);
}
void Gauge::SetProgress(float share) {
    UIUtils::SafeSetFillAmount(Fill, share);
}
void Gauge::SetColor(engine::Color color) {
    UIUtils::SafeSetColor(Fill, color);
}

} // namespace game
