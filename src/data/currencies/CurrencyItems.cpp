// Coins and stone as objects on the board.

#include "data/currencies/Component_Stone.h"
#include "data/currencies/Currencies.h"

#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "save/engine/SaveLoad.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "ui/GuiManager.h"

namespace game {

REGISTER_COMPONENT(Component_Stone)

std::vector<std::string>
Currencies::GetCurrencyRewards(const std::map<int, std::string>& currencyToPrefabDict, int targetCurrency) {
    // Takes the largest denomination as often as it fits and passes the rest down, which needs the
    // reverse walk because a map is sorted upwards. With 1, 5 and 25, an amount of 37 gives one
    // 25, two 5s and two 1s. Keys must be above 0 and the amount not negative; a rest smaller than
    // the lowest key is dropped.
    std::vector<std::string> rewards;
    for (auto entry = currencyToPrefabDict.rbegin(); entry != currencyToPrefabDict.rend(); ++entry) {
        rewards.insert(rewards.end(), targetCurrency / entry->first, entry->second);
        targetCurrency %= entry->first;
    }
    return rewards;
}

void Currencies::CreateCurrencyInCamp(CurrencyID currency, int amount, const ItemSource& source,
                                      LootOrbSource orbSource) {
    if (amount <= 0)
        return GuiManager::ErrorMessage("CreateCurrencyInCamp() has requested value of " +
                                        std::to_string(amount));
    if (currency != CurrencyID::Emblems && currency != CurrencyID::Stone)
        return GuiManager::ErrorMessage("Only Coins and Stone are supported by CreateCurrencyInCamp()");

    const CategoryID category = currency == CurrencyID::Emblems ? CategoryID::Coins : CategoryID::StoneBricks;
    std::map<int, std::string> denominations; // of several objects of one value the first counts
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions())
        if (kind->HasCategory(category) && int(kind->Strength) > 0)
            denominations.emplace(int(kind->Strength), name);
    const std::vector<std::string> rewards = GetCurrencyRewards(denominations, amount);
    // Empty if no object of the category has a strength of 1 or more, or if even the smallest is
    // worth more than the amount.
    if (rewards.empty()) return;

    if (Game::InAHomeArea()) {
        DrawnObject* orb = LootOrb::Create(rewards, source, orbSource);
        if (orb) orb->SetRootPosition(GuiManager::GetScreenCenterInWorldSpace().XY());
        return;
    }
    // Outside a home area the objects exist only as save data, packed into one orb among the
    // rewards saved for the home level.
    std::vector<SaveData_DrawnObject> items;
    for (const std::string& name : rewards)
        items.push_back(DrawnObject::Create_SaveData(*MatchObjectDefinition::Find(name), source));
    SaveLoad::AddItemToSavedBringHomeRewards(
        Level::CreateLevelLootOrbSaveData(std::move(items), "Script/Support_OrbPackLabel", orbSource),
        Globals::k_homeLevelID);
}

void Currencies::CollectItem(DrawnObject& item, CurrencyID currency) {
    // The item's strength is the amount credited. What Credit gives back as overflow is handed on,
    // so that it isn't lost when the wallet can't take everything.
    const int overflow = Credit(currency, int(item.Strength()), EnumEconEarnType::COLLECT, &item);
    if (overflow >= 1) Globals::HandleCurrencyRemainderCreation(currency, float(overflow), false);
}

void Component_Stone::Event_StoneHitUI() {
    // The component has to sit on an object that also has a DrawnObject, as the pointer is
    // dereferenced directly.
    Currencies::CollectItem(*Get<DrawnObject>(), CurrencyID::Stone);
}

} // namespace game
