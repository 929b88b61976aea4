/*
 * Puts a board object on the list of dragon homes and works out how long a dragon sleeps there.
 * The home joins MonsterHomeManager on its first frame and leaves when it is destroyed.
 * SleepSeconds is computed afresh from the definition, the boost and the alarm clocks, and
 * Describe writes that result into the text.
 */
#include "beings/Component_MonsterHome.h"

#include "beings/Monster.h"
#include "beings/MonsterHomeManager.h"
#include "board/behaviours/VGAlarmClockManager.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "data/Boosts.h"
#include "data/TimeFormatUtils.h"
#include "engine/base/DateTime.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "framework/logging/ErrorReporting.h"

namespace game {

REGISTER_COMPONENT(Component_MonsterHome)

void Component_MonsterHome::BeginOnFirstFrame() {
    const DrawnObject& object = *Get<DrawnObject>();
    // These never enter the lookup, so they don't count in IsOnlyHome. RemoveHome simply finds
    // nothing for them later.
    if (object.IsIcon || object.State() == MatchStateID::Keyhole) return;
    MonsterHomeManager::AddHome(*this);
}

float Component_MonsterHome::SleepSeconds() const {
    // The register holds minutes. With 30 in it, a boost of 1.1 and a reduction of 20, it gives
    // 1800, then 1620, then 1296 seconds.
    float seconds = Get<DrawnObject>()->Definition->FloatRegister2 * 60;
    seconds *= 2 - Boosts::Of(SeasonQuestRewardType::SpeedBoost); // 10 percent off for 1.1
    return seconds * (1 - float(VGAlarmClockManager::TotalSleepReduction) / 100);
}

// How long dragons sleep in it now, in place of the coloured time in its description.
void Component_MonsterHome::Describe(std::string& text) const {
    // In "[ff0]2h[-]" the first ']' is at 4 and the last '[' at 7, so the two characters from 5 on
    // are replaced and both tags stay. Text without such a pair is reported and left as it was.
    const std::size_t colorSet = text.find(']'), colorReset = text.rfind('[');
    if (colorSet == std::string::npos || colorReset == std::string::npos || colorReset < colorSet)
        return ErrorReporting::RecordException("MonsterHomeDescHack",
                                               "Failed to hack the description of a monster home",
                                               {{"hcrg-7077", Get<DrawnObject>()->Definition->PrefabName}});
    const auto sleep = engine::TimeSpan::FromSeconds(SleepSeconds());
    text.replace(colorSet + 1, colorReset - colorSet - 1, TimeFormatUtils::InTwoUnits(sleep));
}

void Component_MonsterHome::OnSelected() {
    MonsterHomeManager::FocusedHome = this;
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
