#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"

#include <string>
#include <vector>

namespace engine {
class StateSwitch;
}

namespace game {

struct DragonMission;

// A bow with a box at each mark that dragon power can reach, and a bolt at its end.
class ModalDragonMissions_SuccessMeter : public engine::Component {
    COMPONENT(ModalDragonMissions_SuccessMeter, engine::Component)
public:
    engine::Ref<engine::Picture> Assigned, Selected; // with what is chosen now
    engine::Ref<engine::Object> Needle, Marks;
    engine::Ref<engine::StateSwitch> FailureReasonCTA;
    FIELDS(ModalDragonMissions_SuccessMeter, Assigned, Selected, Needle, Marks, FailureReasonCTA)

    void Init(std::vector<int> marks); // in rising order; the last one is the bolt's
    void SetProgress(int assigned, int withSelected, bool tween);
    void SetFailure(const std::string& reason); // "AddDragons", "NotEnoughPower" or ""

private:
    float ShareOf(int power) const;
    void Turn(float share);

    std::vector<int> m_marks;
    int m_lit = 0;
    float m_shown = 0, m_shownAssigned = 0; // shares of the bow
};

// The scrolls that a mission can give, each with a bar that leads to it; once all are earned, one bar to the
// next prize.
class ModalDragonMissions_MasteryMeter : public engine::Component {
    COMPONENT(ModalDragonMissions_MasteryMeter, engine::Component)
public:
    engine::Ref<engine::ListView> Parts;
    FIELDS(ModalDragonMissions_MasteryMeter, Parts)

    void Show(const DragonMission& mission, int morePoints = 0, bool tween = false); // than are saved
    engine::Object* Target() const; // to which further points fly
};

} // namespace game
