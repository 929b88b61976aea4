#include "levels/ends/VictoryGift.h"

#include <optional>

namespace game {

static std::optional<VictoryGiftInfo>& TheVictoryGift() {
    static std::optional<VictoryGiftInfo> gift;
    return gift;
}
VictoryGift::VictoryGift(VictoryGiftInfo info) {
    TheVictoryGift() = std::move(info);
}
const VictoryGiftInfo* VictoryGift::Get() {
    return TheVictoryGift() ? &*TheVictoryGift() : nullptr;
}

} // namespace game
