#include "save/records/SaveData_ShopV2.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/base/Log.h"
#include "engine/base/Pending.h"
#include "save/records/SaveData_DrawnObject.h"

#include <algorithm>

namespace game {

std::vector<SaveData_DrawnObject>
SaveData_BoughtItem::GetRewardsList(const std::vector<SaveData_BoughtItem>& items) {
    std::vector<SaveData_DrawnObject> rewards;
    for (const SaveData_BoughtItem& item : items) {
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(item.ItemId);
        if (!kind)
            engine::Log::Error("failde to get match obejct def for item " + item.ItemId);
        else if (item.IsConstruction)
            PENDING("building sites that were bought away from their level aren't delivered");
        else
            rewards.push_back(DrawnObject::Create_SaveData(
                *kind, ItemSource::Custom(ItemSource::CustomSourceShopV2Basket)));
    }
    return rewards;
}

SaveData_ShopV2_Basket* SaveData_ShopV2::GetBasketForLevel(const std::string& levelId, bool create) {
    const auto found = std::ranges::find(Baskets, levelId, &SaveData_ShopV2_Basket::LevelId);
    if (found != Baskets.end()) return &*found;
    return create ? &Baskets.emplace_back(SaveData_ShopV2_Basket{levelId, {}}) : nullptr;
}

} // namespace game
