#pragma once

#include "engine/object/Component.h"
#include "framework/tasks/Fiber.h"

#include <memory>
#include <vector>

namespace game {

// Steps its fibers once a frame.
class TaskRunner : public engine::Component {
    COMPONENT(TaskRunner, engine::Component)
public:
    std::vector<std::shared_ptr<Fiber>> Fibers;

    void Tick() override;
};

} // namespace game
