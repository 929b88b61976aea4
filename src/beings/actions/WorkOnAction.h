#pragma once

#include "beings/actions/WorkAction.h"
#include "data/time/Timer.h"

namespace game {

// Works on an object on which any number may work (WorkableOn), half a second for each unit of its capacity.
class WorkOnAction : public WorkAction {
public:
    WorkOnAction(Monster& dragon, DrawnObject& target) : WorkAction(dragon, target) {}

    void Stop() override;
    MonsterStateID MonsterState() const override { return MonsterStateID::WorkOn; }
    const char* Clip() const override { return IsAtWork() ? "Dragon_Build" : nullptr; }

private:
    static constexpr float k_secondsOfAChunk = 0.5f;

    void Begin() override;
    bool Work() override;

    Timer m_chunk{k_secondsOfAChunk};
};

} // namespace game
