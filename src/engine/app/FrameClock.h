#pragma once

namespace engine {

// Turns real time into steps of fixed length.
class FrameClock {
public:
    FrameClock() { Restart(); }
    // Sleeps until a step is due. More than one when the machine was slow; after a long stop time is dropped.
    int WaitForSteps();
    void Restart(); // as if no time had passed

private:
    double m_last = 0;
    double m_owed = 0; // seconds that no step has used up yet
};

} // namespace engine
