#pragma once

#include "engine/object/Component.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Slider.h"
#include "features/events/EventPrizes.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
class TimeLeft;

// In an event's level: the points of this stretch, and the next prize.
class EventBar : public engine::Component {
    COMPONENT(EventBar, engine::Component)
public:
    engine::Ref<engine::Object> Coin, DenPrizes;
    engine::Ref<engine::Slider> Bar;
    engine::Ref<engine::Label> Points, RewardCount;
    engine::Ref<Component_UGUI_DrawnObjectIcon> NextReward;
    engine::Ref<engine::ListView> Prizes; // a small mark for each
    engine::Ref<TimeLeft> Time;
    FIELDS(EventBar, Coin, DenPrizes, Bar, Points, RewardCount, NextReward, Prizes, Time)

    void OnClick();
    METHODS(EventBar, OnClick)

    static engine::Object* PlaceOfCoin(); // where points fly to; null where there is no bar
    static void Celebrate(const std::string& kind, int count);
    static void ShowAnew(); // the prizes are others now

    void OnEnabled() override;
    void OnDisabled() override;
    void Tick() override;

private:
    void Show(int points);
    void ShowPrizes(const std::vector<EventPrizes::Step>& steps);

    float m_shown = -1; // it runs after the real ones
    int m_reached = -1; // steps
};

} // namespace game
