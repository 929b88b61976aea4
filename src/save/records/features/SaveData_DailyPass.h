/*
 * Keeps the state of a pass that pays gems by the day: its counts, its times and its format.
 */
#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"

namespace game {

class VGSyncObject;

// Gems for every day of some weeks, bought at once.
struct SaveData_DailyPass {
    static constexpr int k_binaryFormat = 2;

    // AfterImport takes a document without the key "-1" for the first format and converts its
    // times, so this field must stay in the save.
    int Format = 2;
    int GemsPerDay = 0, TotalDaysStartedWith = 0, DaysCollected = 0, DaysLeftToCollect = 0;
    engine::DateTime CreationTime, LastCollectedTime, LastUpdatedTime; // UTC

    FIELDS_NAMED(SaveData_DailyPass, (Format, "-1"), (GemsPerDay, "0"), (TotalDaysStartedWith, "1"),
                 (DaysCollected, "2"), (DaysLeftToCollect, "3"), (CreationTime, "4"),
                 (LastCollectedTime, "5"), (LastUpdatedTime, "6"))
    void AfterImport(const VGSyncObject& document);
};

} // namespace game
