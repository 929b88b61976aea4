#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/object/Ref.h"
#include "engine/ui/widgets/Label.h"
#include "save/records/shop/SaveData_ShopV2.h"

namespace game {

// What was bought looks out of it: the last three things.
class ShopBasket : public engine::Component {
    COMPONENT(ShopBasket, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Layouts; // for one, two and three things, each holding their icons
    engine::Ref<engine::Label> AmountText;    // when there are more than it shows
    FIELDS(ShopBasket, Layouts, AmountText)

    void Show(const std::vector<SaveData_BoughtItem>& items, std::size_t count); // the first of them
    void Bounce();
};

} // namespace game
