#pragma once

#include "board/objects/kinds/MatchObjectDefinition.h"

namespace game {

// A kind of dragon or zomblin. What it shares with other board objects stands under the same column names in
// its own table.
class BeingDefinition : public MatchObjectDefinition {
public:
    static constexpr float k_WanderSpeedFactor = 0.65f; // of the walk speed

    // Units of the world in a second, with what makes all faster now.
    float WalkSpeed() const { return m_walkSpeed * SpeedBoost(); }
    float FastSpeed() const { return m_fastSpeed * SpeedBoost(); } // to a fight
    float CarrySpeed() const { return m_carrySpeed * SpeedBoost(); }
    void SetSpeeds(float walk, float fast, float carry);

    std::optional<RangeF> AttackDistanceRange; // so far from its target it stands
    std::string BasicAttackProjectile;         // the id of what it throws

    // A feature that makes all beings faster for a time registers its factor here.
    static bool BoostSpeedWith(float (*factor)());

protected:
    static float SpeedBoost() { return s_speedBoost ? s_speedBoost() : 1; }
    // Everything but the own columns. The row is one of the own table under the object table's columns.
    void LoadAsObject(const ExcelRowData& row);

private:
    static inline float (*s_speedBoost)() = nullptr;

    float m_walkSpeed = 0, m_fastSpeed = 0, m_carrySpeed = 0;
};

} // namespace game
