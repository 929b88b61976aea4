#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "framework/infra/VGJson.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// What a live event or a season wants to have in the front of the shops.
struct VGShopOrderOverrideExactPlacement {
    std::string prefab;
    int order = 0; // from 0
    FIELDS(VGShopOrderOverrideExactPlacement, prefab, order)
};
struct VGShopOrderOverrideResponse {
    int priorityIndex = 0; // lower ones come first; it takes the place of an earlier one of the same
    std::vector<std::string> orderIdList; // kinds of objects, and tags of the catalogue
    ReadableEntries<VGShopOrderOverrideExactPlacement> exactPlacementList;
    FIELDS(VGShopOrderOverrideResponse, priorityIndex, orderIdList, exactPlacementList)
};

// Keeps them, also for the next start.
class VGShopOrderOverrideManager {
public:
    static void Init(); // reads those of the last session
    static void Add(VGShopOrderOverrideResponse wanted);

    static const std::vector<std::string>& GetOrderOverrideList();              // the first id goes first
    static const engine::OrderedMap<std::string, int>& GetExactPlacementList(); // place by kind of object
};

} // namespace game
