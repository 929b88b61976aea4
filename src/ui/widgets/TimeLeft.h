#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <functional>
#include <string>

namespace engine {
class Label;
class StateSwitch;
} // namespace engine

namespace game {

// A clock with the time that is left, of something that runs or waits to begin.
class TimeLeft : public engine::Component {
    COMPONENT(TimeLeft, engine::Component)
public:
    engine::Ref<engine::Label> Text;
    engine::Ref<engine::StateSwitch> Look; // "Runs", "Waits", "Late": the last hour of what runs
    std::string Over;                      // what it says when no time is left; "": as at any time
    bool IsBrief = false;                  // days alone, then hours and minutes, then minutes
    FIELDS(TimeLeft, Text, Look, Over, IsBrief)

    void Show(std::function<double()> secondsLeft, bool runs,
              const std::string& words = {}); // before the time, or around {0}

    void Tick() override;

private:
    void Update();

    std::function<double()> m_secondsLeft;
    std::string m_words;
    bool m_runs = true;
    double m_nextUpdate = 0;
};

} // namespace game
