#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/object/Routine.h"

namespace engine {
class Label;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;
class DrawnObject;
struct ShopMenu_ItemDefinition;

// Beside the well of a live event. While a wish lasts, and once enough land is healed, it sells something
// that fits the wish.
class Component_BoonPlinth : public engine::Component {
    COMPONENT(Component_BoonPlinth, engine::Component)
public:
    engine::Ref<engine::Object> Open, Closed; // lights, or a cover while it has nothing to sell
    FIELDS(Component_BoonPlinth, Open, Closed)

    void TryShowConfirmPurchasePopup();

    void BeginOnFirstFrame() override;

private:
    engine::Routine Watch();
    void Offer(const ShopMenu_ItemDefinition* item);
    void CompletePurchase(const ShopMenu_ItemDefinition& item);
    DrawnObject& Object() const;

    const ShopMenu_ItemDefinition* m_item = nullptr; // on the plinth; null: it is closed
};

// The bubble over it.
class BoonPlinthPanel : public engine::Component {
    COMPONENT(BoonPlinthPanel, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Item;
    engine::Ref<engine::Label> TextGemCost;
    FIELDS(BoonPlinthPanel, Item, TextGemCost)
};

} // namespace game
