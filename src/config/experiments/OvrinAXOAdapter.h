#pragma once

#include "engine/json/JsonMapping.h"
#include "engine/object/Promise.h"
#include "net/HttpAdapter.h"

#include <vector>

namespace game {

struct AXOAssignmentsError {
    std::string code, message;
    FIELDS(AXOAssignmentsError, code, message)
};

// One experiment of the player's.
struct AXOAssignmentsData {
    std::string experiment;
    std::optional<std::string> variant; // none: the player is left out, to compare with
    engine::Json variables;             // an object; lists and objects in it may come as their text
    std::optional<AXOAssignmentsError> error;
    FIELDS(AXOAssignmentsData, experiment, variant, variables, error)
};

// An answer can be large: it is read beside the game, and shared instead of copied.
using AXOAssignments = std::shared_ptr<const std::vector<AXOAssignmentsData>>;

struct AXOGetAssignmentsRequest {
    engine::Json attributes = engine::Json::object(); // "request.custom.dragon_power": 12
    std::vector<std::string> assignments;             // experiments asked for by name
    bool includeGamewideExperiments = false;
    std::string source = {}; // who asks, for the service's statistics
};

// Asks the parent company's service which experiments, offers and events this player gets.
class OvrinAXOAdapter {
public:
    // Rejected with Error when no good answer comes.
    engine::Promise<AXOAssignments> GetAssignments(const std::string& playerId,
                                                   const AXOGetAssignmentsRequest& request);

private:
    HttpAdapter m_http{15};
};

} // namespace game
