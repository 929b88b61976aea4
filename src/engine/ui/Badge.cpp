/*
 * Shows a count in a label and hides the whole object at 0 or below; creation applies the starting
 * count, so a new badge begins hidden.
 */
#include "engine/ui/Badge.h"

#include "engine/object/Register.h"
#include "engine/ui/Label.h"

namespace engine {

REGISTER_COMPONENT(Badge)

void Badge::SetUpOnCreate() {
    CanvasPart::SetUpOnCreate();
    SetCount(m_count);
}

void Badge::SetCount(int count) {
    m_count = count;
    if (!label) label = Owner()->GetInChildren<Label>(true);
    if (label) label->SetText(count > 99 ? "99+" : std::to_string(count));
    Owner()->SetActive(count > 0);
}

} // namespace engine
