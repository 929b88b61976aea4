/*
 * Keeps a kind's base speeds and the factor on them, and loads what beings share with board
 * objects.
 */
#include "beings/BeingDefinition.h"

#include "data/ExcelTextDataObject.h"

namespace game {

void BeingDefinition::SetSpeeds(float walk, float fast, float carry) {
    m_walkSpeed = walk;
    m_fastSpeed = fast;
    m_carrySpeed = carry;
}

// There is one factor for all kinds; a later call replaces it.
bool BeingDefinition::BoostSpeedWith(float (*factor)()) {
    s_speedBoost = factor;
    return true;
}

void BeingDefinition::LoadAsObject(const ExcelRowData& row) {
    // Comes first, so that the two values below win over the row.
    LoadDefinition(row);
    ImmuneToDeathComponent = true; // dead land doesn't hold it
    RequiresCellPlacement = false;
}

} // namespace game
