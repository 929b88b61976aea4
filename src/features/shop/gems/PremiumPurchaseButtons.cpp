// What leads to the gems, beside the shop's own button.
#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/object/Register.h"
#include "features/shop/gems/PremiumShop.h"
#include "game/Game.h"
#include "levels/data/LevelDataManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"

namespace game {

// The gems of the wallet carry a lock while nothing can be bought.
class Component_NGUI_PremiumPurchaseButton : public engine::Component {
    COMPONENT(Component_NGUI_PremiumPurchaseButton, engine::Component)
public:
    engine::Ref<engine::Object> m_purchaseLockIcon;
    FIELDS(Component_NGUI_PremiumPurchaseButton, m_purchaseLockIcon)

    void Tick() override { UIUtils::SafeSetActive(m_purchaseLockIcon.Get(), !Game::CanMakePurchase()); }
};
REGISTER_COMPONENT(Component_NGUI_PremiumPurchaseButton)

// On the map, for those who have come some way.
static const HudButton s_mapGems({.look = "hud/MapGems",
                                  .group = HudGroup::Main,
                                  .order = 3,
                                  .places = {HudButtonInfo::InWorldMap},
                                  .applies =
                                      [] {
                                          constexpr int k_LEVEL_STARS_TO_UNLOCK = 30;
                                          return LevelDataManager::TotalStarsEarned() >=
                                                 k_LEVEL_STARS_TO_UNLOCK;
                                      },
                                  .clicked =
                                      [] {
                                          VGAnalyticsHelper::SendUIEvent("World", "PremiumShortcut");
                                          OpenPremiumShop();
                                      }});

} // namespace game
