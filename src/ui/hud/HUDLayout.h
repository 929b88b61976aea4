#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "ui/UIPanelManager.h"

#include <string>
#include <vector>

namespace game {

// On a scene's heads-up display: which of its containers each place shows. A container may belong to several.
class HUDLayout : public engine::Component {
    COMPONENT(HUDLayout, engine::Component)
public:
    // By UIPanelManager::State.
    engine::OrderedMap<std::string, std::vector<engine::Ref<engine::Object>>> containers;
    FIELDS(HUDLayout, containers)

    static void ShowAllFor(UIPanelManager::State state);
    static void SetAllVisible(bool visible);

    void SetUpOnCreate() override;
    void OnDestroyed() override;

private:
    void ShowFor(UIPanelManager::State state);
};

} // namespace game
