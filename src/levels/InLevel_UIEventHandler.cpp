#include "levels/InLevel_UIEventHandler.h"

#include "engine/base/Pending.h"

namespace game {

void InLevel_UIEventHandler::ShowBanner(const std::string&) {
    PENDING("banners in a level");
}

} // namespace game
