#pragma once

#include "data/Range.h"
#include "engine/base/DateTime.h"
#include "save/records/basics/SaveData_Timer.h"

#include <optional>
#include <string>

namespace game {

// A countdown of game seconds. Its owner advances it every frame, and thereby pauses it by not doing so.
class Timer {
public:
    static constexpr float k_defaultTimerTime = 1;

    Timer() : Timer(k_defaultTimerTime) {}
    explicit Timer(float seconds) { Set(seconds); }
    Timer(int hours, int minutes, float seconds) : Timer(GetSeconds(hours, minutes, seconds)) {}
    Timer(float minimum, float maximum) : Timer(RangeF(minimum, maximum)) {}
    explicit Timer(RangeF range) : m_timeRange(range) { Reset(); } // each reset draws a new length
    explicit Timer(const SaveData_Timer& saved);
    SaveData_Timer GetSaveDataObject() const;

    float OriginalTime() const { return m_originalTime; }
    float TimeLeft() const { return m_timeLeft; } // below 0 when it ran over
    bool Done() const { return m_timeLeft <= 0; }
    bool Going() const { return m_timeLeft > 0; }
    float PercentElapsed() const { return (m_originalTime - m_timeLeft) / m_originalTime; }
    float PercentLeft() const { return m_timeLeft / m_originalTime; }

    void Update(float deltaSeconds) { m_timeLeft -= deltaSeconds; }
    void UpdateClamped(float deltaSeconds); // stays between 0 and the full length
    void AddTime(float seconds) { m_timeLeft += seconds; }

    void Reset();
    void ResetToPercent(float fraction) { m_timeLeft = m_originalTime * fraction; }
    void Set(float seconds) { m_timeLeft = m_originalTime = seconds; }
    void Set(RangeF range) { Set(range.Random()); } // one draw; the range isn't kept
    void SetOriginalTime(float seconds);            // also cuts the time left to it

    static float GetSeconds(int hours, int minutes, float seconds) {
        return minutes * 60 + hours * 3600 + seconds;
    }
    static int GetMinutes(int hours, int minutes, float seconds);

    // "1h 02m 05s": hours, minutes and seconds from the first that isn't 0, as many as asked for. When one or
    // two are asked for, what they leave out counts as one more of the last.
    std::string GetDisplayString(int sections = 3) const {
        return GetDisplayString(m_timeLeft, false, sections);
    }
    static std::string GetDisplayString(float seconds, bool leadingZeros, int sections = 3,
                                        bool removeZeroValues = false);
    // "1 day 2 hours": from the first unit that isn't 0, cut.
    static std::string GetDisplayString(engine::TimeSpan span, int sections);

private:
    float m_timeLeft = 0, m_originalTime = 0;
    std::optional<RangeF> m_timeRange;
};

} // namespace game
