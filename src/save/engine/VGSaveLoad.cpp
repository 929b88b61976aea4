#include "save/engine/VGSaveLoad.h"

#include "engine/base/Pending.h"

namespace game {

void VGSaveLoad::SavePlayerData() {
    PENDING("the player's data aren't saved");
}
void VGSaveLoad::SaveSettings() {
    PENDING("the player's settings aren't saved");
}
void VGSaveLoad::SaveEssentials(bool) {
    PENDING("the player's data aren't saved");
}

} // namespace game
