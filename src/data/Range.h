#pragma once

#include "save/records/basics/SaveData_RangeF.h"

#include <string>

namespace game {

// A span of whole numbers. Tables write one as "5" or "3,7"; Min may exceed Max when they say so.
struct RangeI {
    int Min = 0, Max = 0;

    int Random() const; // both ends can come
    float Midpoint() const { return float(Min + (double(Max) - Min) * 0.5); }
    bool Contains(int value) const { return Min <= value && value < Max; } // without the upper end
    std::string ToString() const;
    std::string ToReadableString() const; // "5", "3-7"

    bool operator==(const RangeI&) const = default;
};

struct RangeF {
    float Min = 0, Max = 0;

    constexpr RangeF() = default;
    constexpr RangeF(float min, float max) : Min(min), Max(max) {}
    explicit RangeF(const SaveData_RangeF& saved) : Min(saved.m_min), Max(saved.m_max) {}
    SaveData_RangeF GetSaveDataObject() const { return {Min, Max}; }

    float Random() const;
    float Span() const { return Max < Min ? Min - Max : Max - Min; }
    float Midpoint() const { return GetValueAtPercentOfRange(0.5f); }
    float GetValueAtPercentOfRange(float percent) const { return Min + (Max - Min) * percent; }
    float GetPercentOfRangeAtValue(float value) const { return (value - Min) / Span(); }
    void ClampMinAt(float clamp) { Min = Min < clamp ? clamp : Min; }
    constexpr bool Contains(float value) const { return Min <= value && value <= Max; } // with both ends
    float ClampF(float value) const { return value < Min ? Min : value > Max ? Max : value; }
    std::string ToString() const;

    bool operator==(const RangeF&) const = default;
};

} // namespace game
