#pragma once

#include "analytics/VGAnalyticsHelper.h"

#include <initializer_list>

namespace game::VGAnalyticsHelper {

// As SendEvent; those of these fields that the event lacks are told as null.
void SendEvent(const std::string& name, const EventFields& fields,
               std::initializer_list<const char*> mayBeMissing);

} // namespace game::VGAnalyticsHelper
