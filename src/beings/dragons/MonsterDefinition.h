#pragma once

#include "beings/BeingDefinition.h"
#include "beings/dragons/MonsterTypeID.h"

namespace game {

struct DragonBreed;

// A kind of dragon, a row of its own table.
class MonsterDefinition : public BeingDefinition {
public:
    MonsterDefinition() { Type = MatchObjectDefinitionTypeID::Monster; }

    // After the objects, among which are the eggs that begin their chains.
    static void LoadAllMonsterDefinitions();

    MonsterTypeID MonsterType = MonsterTypeID::NONE;
    bool Harvests = false; // by itself
    int WorkCapacity = 0;  // what it does before it has to sleep

    // With what makes all faster now.
    float HarvestSpeedMultiplier() const { return m_harvestSpeedMultiplier * SpeedBoost(); }
    float BuildSpeedMultiplier() const { return m_buildSpeedMultiplier * SpeedBoost(); }
    void SetHarvestSpeedMultiplier(float factor) { m_harvestSpeedMultiplier = factor; }

    // One for all dragons of a size. What is called like the kind is only its picture.
    std::string TemplateName() const override;

    const DragonBreed& Breed() const; // an empty one, and a report, when there is none
    std::string GetMonsterTypeLocalizedString() const;
    std::string InfoPanelHeadlineText() const override; // "Builder" and the like come last

private:
    void LoadMonster(const ExcelRowData& row, const ExcelRowData& asObject);

    float m_harvestSpeedMultiplier = 1, m_buildSpeedMultiplier = 1;
};

} // namespace game
