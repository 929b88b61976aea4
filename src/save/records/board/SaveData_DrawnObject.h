#pragma once

#include "board/behaviours/LootOrbSource.h"
#include "board/objects/kinds/ItemSource.h"
#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "save/records/basics/SaveData_TimeStamp.h"
#include "save/records/basics/SaveData_Timer.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

struct SaveData_DrawnObject;

struct SaveData_Constructible {
    std::string m_targetPrefabName; // the building
    std::optional<SaveData_Timer> m_timeLeft;
    int m_speedUpCost = 0; // gems

    FIELDS_NAMED(SaveData_Constructible, (m_targetPrefabName, "0"), (m_timeLeft, "1"), (m_speedUpCost, "2"))
};

struct SaveData_LootBundle {
    std::vector<std::string> m_lootPrefabNames;
    std::vector<SaveData_DrawnObject> m_instanceLoot; // these may hold loot themselves

    FIELDS_NAMED(SaveData_LootBundle, (m_lootPrefabNames, "0"), (m_instanceLoot, "1"))
};

struct SaveData_ObjectLabelComponent {
    std::string m_labelText; // the term, so that it shows in whatever language is chosen later

    FIELDS_NAMED(SaveData_ObjectLabelComponent, (m_labelText, "0"))
};

struct SaveData_Monster {
    static constexpr int k_binaryFormat = 2;

    std::string m_homeLevelID, m_currentLevelID;
    std::shared_ptr<SaveData_DrawnObject> m_carryObject; // or none
    int m_workCapacityLeft = 0;
    std::string m_name; // its own

    FIELDS_NAMED(SaveData_Monster, (m_homeLevelID, "0"), (m_currentLevelID, "1"), (m_carryObject, "2"),
                 (m_workCapacityLeft, "3"), (m_name, "4"))

    bool IsAtHome() const { return !m_homeLevelID.empty() && m_homeLevelID == m_currentLevelID; }
};

struct SaveData_EnemyNexus {
    std::string m_enemyPrefabName;
    bool m_spawned = false;

    FIELDS_NAMED(SaveData_EnemyNexus, (m_enemyPrefabName, "0"), (m_spawned, "1"))
};

struct SaveData_MonsterHome {
    std::vector<std::uint64_t> m_sleeperGuids, m_relaxerGuids;
    std::optional<SaveData_TimeStamp> m_sleepTimeAppointment;

    FIELDS_NAMED(SaveData_MonsterHome, (m_sleeperGuids, "0"), (m_relaxerGuids, "1"),
                 (m_sleepTimeAppointment, "2"))
};

// One object of a board, of loot, or of the player's own dragons.
struct SaveData_DrawnObject {
    std::uint64_t m_guid = 0;
    std::string m_prefabName;
    std::optional<engine::Vec3> m_position; // icons have none

    // Only those who can be tapped so often, or harvested so often, have these.
    std::optional<int> m_tapsLeft;
    int m_startingTaps = 0;
    bool m_hasBeenTapped = false, m_onTapCostPaid = false;
    std::optional<SaveData_Timer> m_tapRechargeTimer;
    std::optional<int> m_harvestChargesLeft, m_startingHarvestCharges;
    std::optional<SaveData_Timer> m_deathTimerData; // the lifetime left
    std::optional<int> m_spawnChargesLeft;
    std::optional<float> m_dynamicStrength;
    float m_hp = 0;
    int m_lootLeftToDrop = 0; // of a tap

    std::optional<SaveData_Constructible> m_constructibleData;
    std::optional<SaveData_LootBundle> m_customLootData;
    std::optional<SaveData_ObjectLabelComponent> m_objectLabelComponent;
    std::optional<SaveData_Monster> m_monsterData;
    std::optional<SaveData_EnemyNexus> m_enemyNexus;
    std::optional<SaveData_MonsterHome> m_monsterHomeComponent;
    std::optional<std::string> m_alarmBonusId;
    std::optional<std::int64_t> m_alarmBonusStartingTime; // ticks

    bool m_isBeingCarried = false, m_wasDeadWhenSaved = false, m_isFlipped = false;
    // For the time when there is no such kind any more.
    int m_widthInTiles = 0, m_heightInTiles = 0;
    bool m_requiresCellPlacement = false;
    bool m_isOriginalObjectInitialized = false; // it had its counters, and keeps them

    SourceType m_itemSourceType = SourceType::Untracked;
    std::optional<std::string> m_itemSourceId;
    bool m_itemSourceMerged = false;
    LootOrbSource m_lootOrbSource = LootOrbSource::Unknown;
    bool m_newItemFromLootOrb = false; // counts for goals when it is restored

    FIELDS_NAMED(SaveData_DrawnObject, (m_guid, "0"), (m_prefabName, "1"), (m_position, "2"),
                 (m_tapsLeft, "3"), (m_startingTaps, "4"), (m_hasBeenTapped, "5"), (m_tapRechargeTimer, "6"),
                 (m_harvestChargesLeft, "7"), (m_startingHarvestCharges, "8"), (m_deathTimerData, "9"),
                 (m_constructibleData, "10"), (m_customLootData, "11"), (m_spawnChargesLeft, "12"),
                 (m_dynamicStrength, "13"), (m_objectLabelComponent, "14"), (m_monsterData, "15"),
                 (m_enemyNexus, "16"), (m_monsterHomeComponent, "17"), (m_hp, "18"), (m_isBeingCarried, "19"),
                 (m_wasDeadWhenSaved, "20"), (m_alarmBonusId, "21"), (m_alarmBonusStartingTime, "22"),
                 (m_widthInTiles, "23"), (m_heightInTiles, "24"), (m_requiresCellPlacement, "25"),
                 (m_isOriginalObjectInitialized, "26"), (m_onTapCostPaid, "27"), (m_itemSourceType, "28"),
                 (m_itemSourceId, "29"), (m_itemSourceMerged, "30"), (m_lootLeftToDrop, "31"),
                 (m_lootOrbSource, "32"), (m_isFlipped, "33"), (m_newItemFromLootOrb, "34"))
};

} // namespace game
