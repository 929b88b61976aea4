/*
 * Swaps a widget between its template place and an upright one as the screen turns, remembering
 * the former meanwhile.
 */
#include "ui/widgets/UprightPlace.h"

#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(UprightPlace)

void UprightPlace::Put(RectTransform& own, const Place& place) {
    own.SetAnchors(place.anchors);
    own.SetSizeDelta(place.size);
    own.SetAnchoredPosition(place.position);
    own.Owner()->SetLocalScale(place.scale);
}

void UprightPlace::Apply(RectTransform& own) {
    const bool isUpright = Screen::Height() > Screen::Width();
    // m_wide is filled exactly while the upright place is in force. Without this return, a second
    // pass on an upright screen would save the upright place as the wide one.
    if (isUpright == m_wide.has_value()) return;
    if (isUpright) {
        m_wide =
            Place{own.GetAnchors(), own.AnchoredPosition(), own.SizeDelta(), own.Owner()->LocalScale().x};
        Put(own, {anchors, position, size, scale});
    } else
        Put(own, *std::exchange(m_wide, std::nullopt));
}

} // namespace game
