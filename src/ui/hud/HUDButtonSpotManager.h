#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "game/Singleton.h"

namespace game {

ENUM(HUDButtonSharedSpotIDs, int, None = 0, Discovery = 1, Ad = 2, DailyGems = 3)

// Three buttons share one spot of the heads-up display: the first that has something to offer is shown.
class HUDButtonSpotManager : public Singleton<HUDButtonSpotManager> {
    COMPONENT(HUDButtonSpotManager, engine::Component)
public:
    engine::Ref<engine::Object> DailyPassButtonObj, AdButtonObj, DiscoveryButtonObj;
    FIELDS(HUDButtonSpotManager, DailyPassButtonObj, AdButtonObj, DiscoveryButtonObj)

    void UpdateButtonVisibility();
    void BeginOnFirstFrame() override { UpdateButtonVisibility(); }
    void HideAll() { Show(HUDButtonSharedSpotIDs::None); }

private:
    static HUDButtonSharedSpotIDs FirstThatApplies();
    void Show(HUDButtonSharedSpotIDs shown);
};

} // namespace game
