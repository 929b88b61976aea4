/*
 * Shows a count or short text on its label and switches its whole object off when the text is
 * empty.
 */
#include "engine/ui/widgets/Badge.h"

#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"

namespace engine {

REGISTER_COMPONENT(Badge)

void Badge::SetUpOnCreate() {
    CanvasPart::SetUpOnCreate();
    SetCount(m_count);
}

void Badge::SetCount(int count) {
    m_count = count;
    // Only the text is capped: 150 shows 99, while Count() still gives 150.
    SetText(count > 0 ? std::to_string(std::min(count, 99)) : "");
}

void Badge::SetRoughCount(int count) {
    SetCount(count);
    if (count > 9) SetText("9+");
}

void Badge::SetText(const std::string& text) {
    if (!label) label = Owner()->GetInChildren<Label>(true);
    if (label) label->SetText(text);
    Owner()->SetActive(!text.empty());
}

} // namespace engine
