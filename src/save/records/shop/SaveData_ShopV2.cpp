#include "save/records/shop/SaveData_ShopV2.h"

#include "board/behaviours/BuildMenu_ItemDefinition.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Log.h"
#include "save/records/board/SaveData_DrawnObject.h"

#include <algorithm>

namespace game {

std::vector<SaveData_DrawnObject>
SaveData_BoughtItem::GetRewardsList(const std::vector<SaveData_BoughtItem>& items) {
    std::vector<SaveData_DrawnObject> rewards;
    for (const SaveData_BoughtItem& item : items) {
        const ItemSource source = ItemSource::Custom(ItemSource::CustomSourceShopV2Basket);
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(item.ItemId);
        if (!kind)
            engine::Log::Error("failde to get match obejct def for item " + item.ItemId);
        else if (!item.IsConstruction)
            rewards.push_back(DrawnObjectCreation::Create_SaveData(*kind, source));
        else if (const auto* building = BuildMenu_ItemDefinition::Find(item.ItemId)) {
            if (auto site = DrawnObjectCreation::Create_SaveData_BuildSite(*building, source))
                rewards.push_back(std::move(*site));
        } else
            engine::Log::Error("failde to get build item data for " + item.ItemId);
    }
    return rewards;
}

SaveData_ShopV2_Basket* SaveData_ShopV2::GetBasketForLevel(const std::string& levelId, bool create) {
    const auto found = std::ranges::find(Baskets, levelId, &SaveData_ShopV2_Basket::LevelId);
    if (found != Baskets.end()) return &*found;
    return create ? &Baskets.emplace_back(SaveData_ShopV2_Basket{levelId, {}}) : nullptr;
}

} // namespace game
