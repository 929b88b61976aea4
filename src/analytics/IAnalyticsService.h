#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/services/IService.h"

#include <optional>
#include <string>

namespace game {

using AnalyticsParameters = engine::OrderedMap<std::string, std::optional<std::string>>;

// Through which every analytics event passes.
class IAnalyticsService : public IService {
public:
    virtual void TrackEvent(const std::string& name, const AnalyticsParameters& parameters) = 0;
};

} // namespace game
