/*
 * Reads the table of cinematics into a dictionary by id and finds an entry by its place on the
 * world map. LoadData has to run first, or FindForPlace finds nothing. Loading again replaces all
 * entries, so a pointer that FindForPlace gave must not be kept across it.
 */
#include "presentation/CinematicsData.h"

#include "data/ExcelTextDataObject.h"
#include "data/containers/UberDictionary.h"

namespace game {

ENUM(Data_Cinematics, int, Cinematics_ID, Screen_Takeover_ID, Timing, ScreenPositionX, ScreenPositionY, Zoom,
     Target_Name, Level_ID, Transition_Duration, Cinematic_Duration, Custom_Call)

static UberDictionary<std::string, CinematicsData> s_cinematics{"Cinematics Definitions", "CinematicsData"};

void CinematicsData::LoadData() {
    using Column = Data_Cinematics;
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Column>();
    // Returns before the dictionary is cleared, so without a table the earlier entries stay.
    if (!table) return;
    s_cinematics.Clear();
    for (const ExcelRowData& row : table->Rows) {
        if (!row.HasValue(Column::Cinematics_ID)) continue;
        const std::string id = row[Column::Cinematics_ID].String();
        // The first row with an id wins; later ones are reported and skipped.
        if (s_cinematics.ContainsKey(id)) {
            row[Column::Cinematics_ID].Report("is there already, so this row is left out");
            continue;
        }
        s_cinematics.Add(id, {.ID = id,
                              .screenTakeoverId = row[Column::Screen_Takeover_ID].String(),
                              .CinematicsTiming = row[Column::Timing].Enum<Timing>(),
                              .ScreenPosition = {row[Column::ScreenPositionX].Float(),
                                                 row[Column::ScreenPositionY].Float()},
                              .Zoom = row[Column::Zoom].Float(),
                              .TargetName = row[Column::Target_Name].String(),
                              .LevelId = row[Column::Level_ID].String(),
                              .TransitionDuration = row[Column::Transition_Duration].Float(),
                              .CinematicDuration = row[Column::Cinematic_Duration].Float(),
                              .CustomAnimationId = row[Column::Custom_Call].String()});
    }
}

// Goes through all entries, since they are keyed by their own id and not by level. Gives nullptr
// where no cinematic belongs to the level, which callers must expect.
const CinematicsData* CinematicsData::FindForPlace(const std::string& levelId) {
    for (const auto& [id, cinematic] : s_cinematics)
        if (cinematic.LevelId == levelId) return &cinematic;
    return nullptr;
}

} // namespace game
