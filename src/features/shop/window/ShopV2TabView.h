#pragma once

#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/shop/ShopV2Manager.h"

#include <functional>

namespace game {

// A tab of the shop, with the number of things that are new behind it.
class ShopV2TabView : public engine::Component {
    COMPONENT(ShopV2TabView, engine::Component)
public:
    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::Label> Name;
    engine::Ref<engine::Badge> BadgeAmount;
    FIELDS(ShopV2TabView, Icon, Name, BadgeAmount)

    void Init(const ShopV2Manager::ShopV2TabData& tab, std::function<void()> tapped);
    void ShowChosen(bool isChosen);
    void ShowBadge();
    const ShopV2Manager::ShopV2TabData& Tab() const { return m_tab; }

    void SetUpOnCreate() override;

private:
    void OnToggled(bool isOn);

    ShopV2Manager::ShopV2TabData m_tab;
    std::function<void()> m_tapped;
};

} // namespace game
