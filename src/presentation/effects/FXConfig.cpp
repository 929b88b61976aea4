#include "presentation/effects/FXConfig.h"

#include "ui/GuiManager.h"

#include <algorithm>
#include <map>

namespace game {

bool SwitchConfig::IsMatch(const EventScoreResult& result) const {
    if (SwitchType == SwitchType::Undefined ||
        std::ranges::find(ScoreTypes, result.scoreType) == ScoreTypes.end())
        return false;
    const int value = SwitchType == SwitchType::Points ? result.score : result.itemLevel;
    return MinRange <= value && value <= MaxRange;
}

engine::Vec3 FXTarget::Position() const {
    if (!isGUI) return object->Position();
    return engine::Vec3(GuiManager::GetWorldPositionOfGUI(object).XY());
}

static std::map<FXTargetType, FXTarget::Finder>& Finders() {
    static std::map<FXTargetType, FXTarget::Finder> finders;
    return finders;
}

bool FXTarget::Register(FXTargetType type, Finder finder) {
    return Finders().insert_or_assign(type, std::move(finder)).second;
}

FXTarget FXTarget::Of(FXTargetType type) {
    const auto found = Finders().find(type);
    return found == Finders().end() ? FXTarget{} : FXTarget{found->second.find(), found->second.isGUI};
}

} // namespace game
