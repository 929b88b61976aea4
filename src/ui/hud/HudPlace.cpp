#include "ui/hud/HudPlace.h"

#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "ui/hud/HudFrame.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(HudPlace)
REGISTER_COMPONENT(HudBetween)

static bool IsScreenUpright() {
    return Screen::Height() > Screen::Width();
}

Tween HudPlace::SlideTo(float out, float seconds) {
    Tween::StopNamed(Owner(), "Slide");
    return Tween::Value(Owner(), m_out, out, seconds, [this](float share) { m_out = share; }).Named("Slide");
}
void HudPlace::Slide(bool out) {
    SlideTo(out ? 1 : 0, 0.2f).With(Ease::InOutQuad);
}
void HudPlace::Arrive(float delay) {
    m_out = 1;
    SlideTo(0, 0.4f).After(delay).With(Ease::OutBack);
}

void HudPlace::Apply(RectTransform& own) {
    constexpr float smallest = 0.8f;
    own.SetAnchoredPosition((IsScreenUpright() ? upright : wide) + wayOut * m_out);
    if (freeHeight <= 0 || !own.Above()) return;
    const float room = own.Above()->Height() - freeHeight, height = std::max(1.f, own.Height());
    Owner()->SetLocalScale(std::clamp(room / height, smallest, 1.f));
}

static float WidthOf(const HudFrame* frame, HudGroup group) {
    const Object* place = frame ? frame->Group(group) : nullptr;
    const RectTransform* rect = place ? RectTransform::Of(place) : nullptr;
    return rect ? rect->Width() + std::abs(rect->AnchoredPosition().x) : 0;
}

void HudBetween::Apply(RectTransform& own) {
    constexpr float gap = 12;
    const RectTransform* above = own.Above();
    if (!above) return;
    const bool isUpright = IsScreenUpright();
    const auto* frame = isUpright ? nullptr : Owner()->GetInParents<HudFrame>();
    const float from = -above->Width() / 2 + WidthOf(frame, HudGroup::People) + gap,
                to = above->Width() / 2 - WidthOf(frame, HudGroup::Main) - gap;
    own.SetWidth(isUpright ? upright : wide);
    const float scale = std::min(1.f, (to - from) / own.Width()), reach = own.Width() * scale / 2;
    own.SetAnchoredPosition({std::clamp(0.f, from + reach, std::max(from + reach, to - reach)), 0});
    Owner()->SetLocalScale(scale);
}

} // namespace game
