#include "levels/ScreenBackdrop.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(ScreenBackdrop)

void ScreenBackdrop::RequestFreezeFrame() {
    PENDING("the still picture of the world behind popups");
}
void ScreenBackdrop::DisableFreezeFrame() {}

} // namespace game
