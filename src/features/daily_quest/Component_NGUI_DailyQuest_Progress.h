#pragma once

#include "engine/object/Component.h"

#include <string>

namespace engine {
class Badge;
class Label;
class Slider;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;

// The bubble over the ship: the thing that is wanted, how many are there, and a button to give more. The
// cloud isle has the same.
class Component_NGUI_DailyQuest_Progress : public engine::Component {
    COMPONENT(Component_NGUI_DailyQuest_Progress, engine::Component)
public:
    engine::Ref<engine::Object> giveNowButton, doneCheckmark;
    engine::Ref<engine::Label> progressLabel;
    engine::Ref<engine::Slider> progress;
    engine::Ref<engine::Badge> pipCount;
    engine::Ref<Component_UGUI_DrawnObjectIcon> itemIcon;
    FIELDS(Component_NGUI_DailyQuest_Progress, giveNowButton, doneCheckmark, progressLabel, progress,
           pipCount, itemIcon)

    void SetItemIcon(const std::string& kind);
    void SetProgress(int current, int requested);
    void ToggleGiveButton(int count); // of things that a tap would give; without any there is no button
    void ShowCompletedState();
    void ShowCollectState(); // a tap on what it belongs to gives the reward

    void OnClickGiveNow();
    void OnClickSign(); // once all is there: as a tap on the ship
    METHODS(Component_NGUI_DailyQuest_Progress, OnClickGiveNow, OnClickSign)

private:
    void ShowCheckmark(const char* term);
};

} // namespace game
