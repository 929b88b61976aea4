/*
 * Adds objects to the rewards that wait for a level, and deletes all saves once a popup was
 * confirmed. The deletion takes the old binary files first, then the synced data, and then tells
 * the listeners of Replaced.
 */
#include "save/engine/SaveLoad.h"

#include "save/engine/SaveEvents.h"
#include "save/engine/VGSaveDirectory.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncManager.h"
#include "save/old/VGLocalSaveManager.h"
#include "save/records/SaveData_BringHome.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

void SaveLoad::AddItemToSavedBringHomeRewards(SaveData_DrawnObject item, const std::string& levelID) {
    // The whole record is read, extended and written back, so what already waits there stays.
    // Without a record the list starts empty.
    const auto saved = VGSaveLoad::LoadBringHomeData(levelID);
    SaveData_BringHome waiting = saved ? *saved : SaveData_BringHome();
    waiting.m_drawnObjectsData.push_back(std::move(item));
    VGSaveLoad::SaveBringHomeData(waiting, levelID);
}

void SaveLoad::DELETE_ALL_SAVES() {
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "WARNING!",
                           "Do you want to delete ALL SAVE DATA? This includes your balance of currencies!",
                           "DELETE SAVES", true, &DELETE_ALL_SAVES_CONFIRMED)
                           ->SetLook(AnswerLook::Lose),
                       PopupAdditionMode::STACK);
}

void SaveLoad::DELETE_ALL_SAVES_CONFIRMED() {
    VGLocalSaveManager(VGSaveDirectory::Current()).DeleteAllBinaryFiles();
    if (!VGSyncManager::Instance()->ClearAllData()) return; // the game ends
    // Set before the event, so that its listeners already find saving disabled.
    SAVE_DISABLED = true; // what is on the screen is the game that was deleted
    SaveEvents::Replaced();
}

} // namespace game
