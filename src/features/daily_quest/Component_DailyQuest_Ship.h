#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace game {

class DrawnObject;
class Offering;

// Zazo's ship beside the camp. It is there while he wants something; else only the whirl through which it
// comes.
class Component_DailyQuest_Ship : public engine::Component {
    COMPONENT(Component_DailyQuest_Ship, engine::Component)
public:
    engine::Ref<engine::Object> crew;                // all that stands on deck
    engine::Ref<engine::Object> vortexOff, vortexOn; // without and with a wish
    engine::Ref<engine::Object> newQuestIndicator;
    FIELDS(Component_DailyQuest_Ship, crew, vortexOff, vortexOn, newQuestIndicator)

    static bool TryGreet(); // the first time Zazo says what he is here for, and the camera shows where
    void Arrive();
    void Receive(const Offering& things); // their pictures fly over

    void BeginOnFirstFrame() override;

private:
    engine::Routine ShowState();
    void ShowShip(bool isThere);
    void ShowSign();
    void Hit();
    DrawnObject& Object() const;

    bool m_isThere = true;
    int m_onTheirWay = 0;
};

} // namespace game
