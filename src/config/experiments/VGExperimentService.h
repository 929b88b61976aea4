#pragma once

#include "config/experiments/IKVDService.h"
#include "config/experiments/OvrinAXOAdapter.h"
#include "engine/json/JsonMapping.h"
#include "engine/object/Task.h"
#include "framework/services/AbstractService.h"

namespace game {

// Asks for the variables of single experiments, at the moment when they are wanted. What is asked for within
// five seconds goes out as one request, and nothing before the game has loaded.
class VGExperimentService : public AbstractService, public IService {
public:
    // Null when the player isn't part of it, or no answer comes. An instant one doesn't wait for others.
    engine::Promise<engine::Json> GetRawData(const std::string& experimentId, bool instant);
    template <class T>
    engine::Promise<std::optional<T>> GetData(const std::string& experimentId, bool instant) {
        return GetRawData(experimentId, instant).Then([](const engine::Json& variables) {
            return variables.is_object() ? std::optional(engine::FromJson<T>(variables)) : std::nullopt;
        });
    }
    void OnGameLoaded();
    void Destroy() override;

private:
    using Requests = engine::OrderedMap<std::string, engine::Promise<engine::Json>>;

    engine::Routine ResolveWithDelay();
    void Resolve();
    engine::Task<> Ask(Requests batch);
    engine::Task<AXOAssignments> AskServer(std::vector<std::string> experiments);

    ServiceDependency<IKVDService> m_kvd{this};
    OvrinAXOAdapter m_adapter;
    Requests m_waiting; // for the next request, by experiment
    engine::RoutineHandle m_delay;
    bool m_isGameLoaded = false;
};

} // namespace game
