#include "features/events/VGEventManager.h"

#include "engine/base/DateTime.h"
#include "engine/base/Pending.h"
#include "engine/base/TextFormat.h"
#include "presentation/Localization.h"

#include <algorithm>

namespace game {

std::string VGEventDefinition::FormatTimeSpan(engine::TimeSpan span) {
    span = std::max(span, engine::TimeSpan());
    const auto part = [](const char* term, int count) {
        return engine::FormatText(Localization::Translate(term), count);
    };
    const std::string hours = part("Script/Time_Hour_Plural", span.Hours());
    const std::string minutes = part("Script/Time_Minute_Plural", span.Minutes());
    const std::string seconds = part("Script/Time_Second_Plural", span.Seconds());
    if (span.Days() > 0) return part("Script/Time_Day_Plural", span.Days()) + ", " + hours;
    if (span.Hours() > 0) return hours + ", " + minutes;
    return span.Minutes() > 0 ? minutes + ", " + seconds : seconds;
}

bool VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() {
    PENDING("there are no live events yet");
    return false;
}

int VGEventManager::GetActionRewardValue(GameActionTypeID, const MatchObjectDefinition*, int) {
    PENDING("live events give no points");
    return 0;
}

} // namespace game
