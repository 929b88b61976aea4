#include "social/dens/DensUI.h"

#include "engine/base/Pending.h"

namespace game {

bool DensUI::Exists() {
    return false;
}
bool DensUI::IsPanelOpen() {
    return false;
}
void DensUI::CreateInstanceIfNotExists() {
    PENDING("the dens");
}
engine::Object* DensUI::tometipContainerRootTransform() {
    return nullptr;
}

} // namespace game
