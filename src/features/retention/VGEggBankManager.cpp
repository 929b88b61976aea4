/*
 * Holds the player's jeweled eggs in one static list, CollectedEggs, which a PlayerFile saves and
 * fills again on loading. Loading cuts the list to MaxEggs and drops unknown kinds, whether or not
 * the feature is active. Opening the bank's popup depends on IsFeatureActive.
 */
#include "features/retention/VGEggBankManager.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Log.h"
#include "engine/base/Pending.h"
#include "levels/InLevel_UIEventHandler.h"
#include "save/engine/PlayerFile.h"
#include "save/records/features/SaveData_EggBank.h"
#include "ui/popups/PopupManager.h"

namespace game {

static const PlayerFile s_eggFile(+[] { return SaveData_EggBank{VGEggBankManager::CollectedEggs}; },
                                  +[](const SaveData_EggBank& saved) {
                                      VGEggBankManager::LoadEggsFromSaveData(saved.CollectedEggs);
                                  });

bool VGEggBankManager::IsFeatureActive() {
    PENDING("there is no egg bank");
    return false;
}

void InLevel_UIEventHandler::ShowEggBank() {
    if (VGEggBankManager::IsFeatureActive()) PopupManager::Show("ModalEggBank", PopupAdditionMode::STACK);
}

void VGEggBankManager::LoadEggsFromSaveData(const std::vector<std::string>& eggs) {
    if (eggs.size() > MaxEggs)
        engine::Log::Error("[EggBank] Tried to load more than MaxEggs from save data, count=" +
                           std::to_string(eggs.size()));
    // The cut comes before unknown kinds are dropped: of 8 saved eggs the first 6 stay, and if one
    // of those is unknown, 5 are left.
    CollectedEggs.assign(eggs.begin(), eggs.begin() + std::min(eggs.size(), MaxEggs));
    std::erase_if(CollectedEggs, [](const auto& egg) { return !MatchObjectDefinition::Find(egg); });
}

} // namespace game
