/*
 * Keeps the group in the shared DrawOrder for as long as it is enabled.
 */
#include "engine/draw/SortingGroup.h"

#include "engine/draw/DrawOrder.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(SortingGroup)

void SortingGroup::OnEnabled() {
    DrawOrder::Instance().Add(*this);
}
void SortingGroup::OnDisabled() {
    DrawOrder::Instance().Remove(*this);
}

} // namespace engine
