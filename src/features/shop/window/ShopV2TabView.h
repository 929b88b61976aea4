#pragma once

#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

#include <functional>
#include <string>

namespace game {

struct ShopTab {
    int id = 0;
    std::string term; // its name
    std::string icon; // a sprite, unless there is a
    engine::TexturePtr picture;
    std::string statsName;
};

// A tab of a shop, with the number of things that are new behind it.
class ShopV2TabView : public engine::Component {
    COMPONENT(ShopV2TabView, engine::Component)
public:
    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::Label> Name;
    engine::Ref<engine::Badge> BadgeAmount;
    FIELDS(ShopV2TabView, Icon, Name, BadgeAmount)

    void Init(ShopTab tab, std::function<void()> tapped);
    void ShowChosen(bool isChosen);
    void ShowBadge(int count);
    const ShopTab& Tab() const { return m_tab; }

    void SetUpOnCreate() override;

private:
    void OnToggled(bool isOn);

    ShopTab m_tab;
    std::function<void()> m_tapped;
};

} // namespace game
