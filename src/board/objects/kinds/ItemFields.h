#pragma once

#include "analytics/VGAnalyticsHelper.h"

#include <cstdint>
#include <string>

namespace game {

class DrawnObject;
class MatchObjectDefinition;

// What an event is about: an object's kind, or a name where there is none.
struct EventItem {
    const MatchObjectDefinition* definition = nullptr;
    std::int64_t itemIID = -1;
    std::string objectName, objectFID;

    static EventItem Of(const DrawnObject* object); // may be null
};

namespace VGAnalyticsHelper {

void AddItemFields(EventFields& fields, const EventItem& item);

} // namespace VGAnalyticsHelper
} // namespace game
