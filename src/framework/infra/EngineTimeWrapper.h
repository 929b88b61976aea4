#pragma once

namespace game {

// The engine's clocks, for code that is given its time. In seconds.
class IEngineTimeWrapper {
public:
    virtual ~IEngineTimeWrapper() = default;
    virtual float GetRealtimeSinceStartup() const = 0;
    virtual float GetTimeSinceLevelLoad() const = 0;
};

class EngineTimeWrapper : public IEngineTimeWrapper {
public:
    float GetRealtimeSinceStartup() const override;
    float GetTimeSinceLevelLoad() const override;
};

} // namespace game
