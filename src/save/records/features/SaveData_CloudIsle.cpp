#include "save/records/features/SaveData_CloudIsle.h"

#include "save/records/board/SaveData_DrawnObject.h"
#include "save/records/shop/SaveData_ShopV2.h"

namespace game {

std::vector<SaveData_DrawnObject> SaveData_CloudIsleLock::GetRewardsList() const {
    std::vector<SaveData_BoughtItem> items;
    for (const std::string& item : RewardItems) items.push_back({item});
    return SaveData_BoughtItem::GetRewardsList(items);
}

} // namespace game
