#pragma once

#include "engine/base/Enum.h"

namespace game {

// Where on the screen things are put, from back to front but for the tips over the dens.
ENUM(UIPanelType, int, Undefined = 0, NGUI_HUD, NGUI_Modal, NGUI_Tooltip, UGUI_HUD, UGUI_Modal, UGUI_Loading,
     UGUI_Tooltip, UGUI_Tometip_DensUI, UGUI_DragonMissions)

} // namespace game
