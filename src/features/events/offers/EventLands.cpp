#include "features/events/offers/EventLands.h"

#include "data/Globals.h"
#include "data/time/ITimerService.h"
#include "features/events/VGEventManager.h"
#include "features/shop/ShopV2Manager.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/board/SaveData_Level.h"

#include <algorithm>

namespace game {

using Things = std::vector<SaveData_DrawnObject>;

bool EventLands::IsPlayerIn(const std::string& levelID) {
    const Level* level = Game::CurrentLevel();
    return level && level->ID == levelID;
}

// As it came from an offer, a shop, a chest or the support, or what a full purse left: lying there, or still
// in its bubble.
static bool IsPurchase(const SaveData_DrawnObject& thing) {
    if (thing.m_customLootData && std::ranges::any_of(thing.m_customLootData->m_instanceLoot, IsPurchase))
        return true;
    constexpr const char* k_paidFor[] = {ItemSource::CustomSourceGacha, ItemSource::CustomSourceShopV2Basket,
                                         ItemSource::CustomSourceFlyByShopSetOffer,
                                         ItemSource::CustomSourceBoonItem,
                                         ItemSource::CustomSourceCurrencyOverflow};
    const bool isPaidFor = thing.m_itemSourceType == SourceType::Custom &&
                           std::ranges::find(k_paidFor, thing.m_itemSourceId) != std::end(k_paidFor);
    return !thing.m_itemSourceMerged &&
           (isPaidFor || thing.m_itemSourceType == SourceType::LiveEvent ||
            thing.m_itemSourceType == SourceType::Shop || thing.m_itemSourceType == SourceType::Redeem);
}
static Things TakeFrom(Things& land) {
    const auto bought = std::ranges::stable_partition(land, std::not_fn(IsPurchase));
    Things taken(std::make_move_iterator(bought.begin()), std::make_move_iterator(bought.end()));
    land.erase(bought.begin(), bought.end());
    for (SaveData_DrawnObject& thing : taken) thing.m_position.reset(); // that was a place of another board
    return taken;
}

static void BringHomeFrom(const std::string& levelID) {
    if (levelID.empty() || levelID == Globals::k_homeLevelID || EventLands::IsPlayerIn(levelID)) return;
    ShopV2Manager::FlushPurchasedItemBasket(levelID); // it was still full when the game ended
    const auto land = VGSaveLoad::LoadLevelData(levelID);
    const auto waiting = VGSaveLoad::LoadBringHomeData(levelID); // it was never fetched
    Things things = land ? TakeFrom(land->m_drawnObjectsData) : Things();
    const bool isLandChanged = !things.empty();
    if (waiting) std::ranges::move(waiting->m_drawnObjectsData, std::back_inserter(things));
    if (things.empty()) return;
    Goods{.instances = std::move(things)}.Give([&] {
        if (isLandChanged) VGSaveLoad::SaveLevelData(*land, levelID);
        if (waiting) VGSaveLoad::ClearBringHomeData(levelID);
        return true;
    });
}

static const bool s_purchasesOutliveTheirMap = (SaveEvents::DroppingLevel() += BringHomeFrom, true);

void EventLands::Close(const std::string& levelID) {
    if (levelID.empty() || levelID == Globals::k_homeLevelID || IsPlayerIn(levelID)) return;
    BringHomeFrom(levelID);
    VGSaveLoad::ClearLevelData(levelID);
}

// The land of a past event may serve the next one, too.
static bool IsClosed(const SaveData_Event& record) {
    const EventPtr event = VGEventManager::GetCurrentMainEvent();
    const bool isUnsure = VGServices::GetTimerService()->IsRemoteTimeDirty();
    const bool isInUse = event ? event->GetLevelId() == record.m_eventLevelId &&
                                     (isUnsure || event->GetEventState() != EventState::Finished)
                               : isUnsure;
    return record.IsEventOver() && !isInUse;
}
void EventLands::BringPurchasesHome() {
    for (const SaveData_Event& record : VGEventManager::userEventData)
        if (IsClosed(record)) BringHomeFrom(record.m_eventLevelId);
}
static void OnLevelLoaded(const SystemEvent&) {
    if (Game::InHomeCampArea()) EventLands::BringPurchasesHome();
}
static const bool s_purchasesComeHome =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, &OnLevelLoaded), true);

} // namespace game
