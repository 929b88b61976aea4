#include "levels/Goods.h"

#include "board/behaviours/LootBundle.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/EconomyEvents.h"
#include "engine/base/Errors.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

bool Price::TryPay() const {
    if (amount <= 0) return true;
    if (!Currencies::CanAfford(currency, amount)) return false;
    if (levelID.empty()) {
        Currencies::Charge(currency, amount, type, kind, guid, name, id, location);
    } else {
        Currencies::Charge(currency, amount);
        VGAnalyticsHelper::SendEconSpendEvent(currency, type, levelID, {kind, guid, name, id}, amount,
                                              location);
    }
    return true;
}

void Goods::AddEarned(const std::string& kind, int count) {
    const auto number = std::size_t(std::clamp(count, 0, k_mostAtOnce));
    if (MatchObjectDefinition::Find(kind)) {
        objects.insert(objects.end(), number, kind);
        return;
    }
    ErrorReporting::RecordException("EarnedKind", "There is no kind named " + kind);
    if (!kind.empty()) instances.insert(instances.end(), number, {.m_prefabName = kind});
}

bool Goods::GiveFor(const Price& price) const {
    return Give([&] { return price.TryPay(); });
}

bool Goods::Give(const std::function<bool()>& claim) const {
    for (const std::string& kind : objects)
        if (!MatchObjectDefinition::Find(kind)) {
            GuiManager::ErrorMessage("Nothing is given, since there is no kind of object named \"" + kind +
                                     "\"");
            return false;
        }
    return VGSaveLoad::InOneStep([&] {
        if (!claim()) return false;
        HandOver();
        return true;
    });
}

static bool IsPlayerAt(const std::string& levelID) {
    const Level* level = Game::CurrentLevel();
    return level && level->ID == levelID && level->CanBeSaved();
}

void Goods::HandOver() const {
    std::vector<SaveData_DrawnObject> things = instances;
    AddCurrencies(things);
    const bool isHere = IsPlayerAt(levelID);
    for (const std::string& name : objects) {
        const MatchObjectDefinition& kind = *MatchObjectDefinition::Find(name);
        const bool isPaidChest = isUnlocked && kind.OnTapGemCost() > 0;
        const bool isDropped = isHere && bubbleLabel.empty();
        if (DrawnObject* thing = isDropped ? Level::DropReward(name, source, from) : nullptr) {
            thing->m_onTapCostPaid = isPaidChest;
            if (isPaidChest) thing->TryRemoveLock(false);
            continue;
        }
        things.push_back(DrawnObject::Create_SaveData(kind, source));
        things.back().m_onTapCostPaid = isPaidChest;
        things.back().m_newItemFromLootOrb = true; // goals count it when it comes out
    }
    if (things.empty()) return;
    if (isHere)
        Drop(things);
    else
        LetWait(std::move(things));
}

static std::optional<std::string> s_offerThatPays; // while it does
static const CommonEventField s_offerField("item_id", [] { return s_offerThatPays; }, "econ_earn");

void Goods::AddCurrencies(std::vector<SaveData_DrawnObject>& overflow) const {
    if (earned == EnumEconEarnType::CRM_OFFER) s_offerThatPays = source.Id;
    for (const auto& [currency, amount] : currencies) {
        const int left = Currencies::Credit(currency, amount, earned);
        const char* kind = currency == CurrencyID::Emblems ? "Magic_Coin_Overflow"
                           : currency == CurrencyID::Stone ? "Stone_Overflow"
                                                           : nullptr;
        if (left <= 0 || !kind) continue;
        SaveData_DrawnObject item = DrawnObject::Create_SaveData(
            *MatchObjectDefinition::Find(kind), ItemSource::Custom(ItemSource::CustomSourceCurrencyOverflow));
        item.m_dynamicStrength = float(left);
        item.m_objectLabelComponent = {"x" + std::to_string(left)};
        overflow.push_back(std::move(item));
    }
    s_offerThatPays.reset();
}

// Statistics hear that it is claimed. They hear otherwise of gifts and of what was bought.
static bool IsReward(const std::string& label, LootOrbSource source) {
    using enum LootOrbSource;
    return label == "Script/Event_OrbRewardsLabel" || source == LevelReward || source == SeasonBeacon ||
           source == CampEventBeacon || source == GrindingEventBeacon || source == RoyalPass;
}

void Goods::Drop(const std::vector<SaveData_DrawnObject>& things) const {
    if (bubbleLabel.empty()) return Level::BringHomeItems_Drop(things);
    DrawnObject* bubble = Level::CreateLevelLootOrb(things, bubbleLabel, bubbleSource);
    if (!bubble) return LetWait(things);
    bubble->CustomLootBundle().IsLevelReward = IsReward(bubbleLabel, bubbleSource);
    if (!from) return Level::DropFromAbove(*bubble);
    bubble->SetRootPosition(*from);
    Level::DropLevelLootOrb(*bubble);
}

void Goods::LetWait(std::vector<SaveData_DrawnObject> things) const {
    if (!bubbleLabel.empty())
        things = {Level::CreateLevelLootOrbSaveData(std::move(things), bubbleLabel, bubbleSource)};
    const auto alreadyWaiting = VGSaveLoad::LoadBringHomeData(levelID);
    SaveData_BringHome waiting = alreadyWaiting ? *alreadyWaiting : SaveData_BringHome();
    std::ranges::move(things, std::back_inserter(waiting.m_drawnObjectsData));
    VGSaveLoad::SaveBringHomeData(waiting, levelID);
}

} // namespace game
