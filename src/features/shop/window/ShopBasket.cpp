/*
 * Shows the last things bought, three at most, by switching to the layout named after their number
 * and filling its icons.
 */
#include "features/shop/window/ShopBasket.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

using namespace engine;

REGISTER_COMPONENT(ShopBasket)

void ShopBasket::Show(const std::vector<SaveData_BoughtItem>& items, std::size_t count) {
    const std::size_t end = std::min(count, items.size()), shown = std::min<std::size_t>(end, 3);
    UIUtils::SafeSetText(AmountText, end > shown ? std::to_string(end) : "");
    const std::string layout = std::to_string(shown); // there is none for 0
    Layouts->SetState(layout);
    const Object* icons = Layouts->Owner()->Find(layout);
    if (!icons) return;
    // The newest takes the place of the oldest, and the others stay where they are.
    const auto places = icons->GetAllInChildren<Component_UGUI_DrawnObjectIcon>(true);
    // Of five things, i runs over 2, 3 and 4 and fills places 2, 0 and 1. A sixth then goes to
    // place 2, where the third was, and the other two keep theirs.
    for (std::size_t i = end - shown; i < end; ++i)
        places.at(i % shown)->CreateLayeredObject(items[i].ItemId, true);
}

void ShopBasket::Bounce() {
    // While one punch runs no second is begun, so quick calls don't pile up their swings.
    if (Tween::CountNamed(Owner(), "Bounce") == 0)
        Tween::PunchScale(Owner(), {0.2f, 0.2f}, 0.5f).Named("Bounce");
}

} // namespace game
