#pragma once

#include "engine/base/Event.h"
#include "framework/services/IService.h"

namespace game {

struct ABTestEventArgs {};
struct ABTestErrorArgs {};

class IABTestService : public IService {
public:
    engine::Event<const ABTestEventArgs&> OnRegisterTestSuccess;
    engine::Event<const ABTestErrorArgs&> OnRegisterTestFail;
    engine::Event<const ABTestEventArgs&> OnExitTest;
    engine::Event<> OnBootFlowCompleted;
};

} // namespace game
