#pragma once

#include "beings/actions/WorkAction.h"

namespace game {

// Works on a building site that is reserved for it, until the building stands.
class BuildAction : public WorkAction {
public:
    BuildAction(Monster& dragon, DrawnObject& reservedSite) : WorkAction(dragon, reservedSite) {}

    void Stop() override;
    MonsterStateID MonsterState() const override { return MonsterStateID::Build; }
    const char* Clip() const override { return IsAtWork() ? "Dragon_Build" : nullptr; }

private:
    void Begin() override;
    bool Work() override;
};

} // namespace game
