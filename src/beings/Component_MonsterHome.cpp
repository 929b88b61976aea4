#include "beings/Component_MonsterHome.h"

#include "beings/Monster.h"
#include "beings/MonsterHomeManager.h"
#include "board/behaviours/VGAlarmClockManager.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "data/Boosts.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_MonsterHome)

void Component_MonsterHome::BeginOnFirstFrame() {
    const DrawnObject& object = *Get<DrawnObject>();
    if (object.IsIcon || object.State() == MatchStateID::Keyhole) return;
    MonsterHomeManager::AddHome(*this);
}

float Component_MonsterHome::SleepSeconds() const {
    float seconds = Get<DrawnObject>()->Definition->FloatRegister2 * 60;
    seconds *= 2 - Boosts::Of(SeasonQuestRewardType::SpeedBoost); // 10 percent off for 1.1
    return seconds * (1 - float(VGAlarmClockManager::TotalSleepReduction) / 100);
}

void Component_MonsterHome::EnterHome(Monster& dragon, HomeEnterReasonID, bool) {
    PENDING("homes take nobody in");
    dragon.SetToIdle();
}
void Component_MonsterHome::TryGoBackInside(Monster&, std::uint64_t) {
    PENDING("dragons that slept are awake when the game is loaded");
}

void Component_MonsterHome::OnDestroyed() {
    MonsterHomeManager::RemoveHome(*this);
}

} // namespace game
