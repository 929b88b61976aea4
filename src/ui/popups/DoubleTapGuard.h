#pragma once

#include "engine/base/Time.h"

namespace game {

// Many people tap twice. The second tap is meant for what the first one touched, and not for the price button
// that has come up under the finger since.
class DoubleTapGuard {
public:
    void Begin() { m_since = engine::Time::RealNow(); }
    bool IsOn() const { return m_since >= 0 && engine::Time::RealNow() < m_since + 0.4; }

private:
    double m_since = -1;
};

} // namespace game
