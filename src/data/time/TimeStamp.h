#pragma once

#include "save/records/basics/SaveData_TimeStamp.h"

#include <cstdint>
#include <string>

namespace game {

// A moment on the device's UTC clock, for appointments that run on while the game is closed.
class TimeStamp {
public:
    static constexpr int k_SECONDS_IN_WEEK = 604800;
    static constexpr int k_SECONDS_IN_DAY = 86400;
    static constexpr int k_SECONDS_IN_HOUR = 3600;

    TimeStamp() { SetToNow(); }
    explicit TimeStamp(int secondsFromNow) { ResetTo(secondsFromNow); }
    explicit TimeStamp(const SaveData_TimeStamp& saved) : m_timestamp(saved.m_timestamp) {}
    SaveData_TimeStamp GetSaveDataObject() const { return {m_timestamp}; }

    static std::int64_t GetUnixEpochSeconds(); // now
    void SetToNow() { ResetTo(0); }
    void ResetTo(int secondsFromNow) { m_timestamp = GetUnixEpochSeconds() + secondsFromNow; }
    std::int64_t UnixSeconds() const { return std::int64_t(m_timestamp); }

    std::int64_t GetElapsedSecondsSince() const { return GetUnixEpochSeconds() - UnixSeconds(); }
    std::int64_t SecondsLeft() const { return -GetElapsedSecondsSince(); }
    bool Going() const { return SecondsLeft() > 0; }
    bool Done() const { return !Going(); }
    bool HappenedWithin_Hours(int hours) const;
    bool HappenedWithin_Days(int days) const { return HappenedWithin_Hours(days * 24); }

    // For a stamp that holds when the next cycle falls due: how many are due now. makeCurrent moves it to the
    // first due moment that lies ahead.
    std::int64_t Appointment_GetElapsedCycles(int cycleSeconds, bool makeCurrent);
    void Appointment_MakeCurrent(int cycleSeconds);

    std::string GetDisplayStringOfCountdown(bool leadingZeros, int sections) const;

private:
    std::uint64_t m_timestamp;
};

} // namespace game
