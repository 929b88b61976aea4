#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Object;
}

namespace game {

struct SystemEvent;

// The shop's button. Its banners invite the player to spend what no longer fits into the wallet.
class HUD_Button_UberShop : public engine::Component {
    COMPONENT(HUD_Button_UberShop, engine::Component)
public:
    engine::Ref<engine::Object> SpendCoinsBanner, SpendBricksBanner;
    FIELDS(HUD_Button_UberShop, SpendCoinsBanner, SpendBricksBanner)

    static void ShowCoinsBanner(bool show);
    static void ShowBricksBanner(bool show); // one at a time
    static void StopPointingOut();

    void SetUpOnCreate() override { s_instance = this; }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnStarQuestComplete(const SystemEvent& event);
    void Show(engine::Object* banner);
    void PointOutIn(float seconds); // or once nothing else asks for the player

    static inline engine::Ref<HUD_Button_UberShop> s_instance;
};

} // namespace game
