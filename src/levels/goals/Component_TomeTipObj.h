#pragma once

#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

#include <memory>

namespace game {

class TomeTip;

// A board object that stands for the tip of its level: it has a question mark while the tip is new, and a tap
// opens it. In a level without a tip it does nothing.
class Component_TomeTipObj : public engine::Component {
    COMPONENT(Component_TomeTipObj, engine::Component)
public:
    engine::Ref<engine::Object> m_bouncingArrow, m_blockAllInputObject;
    engine::Ref<engine::Object> QuestionMark; // with all that shows that the tip is new
    FIELDS(Component_TomeTipObj, m_bouncingArrow, m_blockAllInputObject, QuestionMark)

    void DrawnObjectTapped();
    void UpdateQuestionMarkAndEffectsState();
    void CompletedTheTip();
    void StopBlockingInput(); // the tip was closed, though not read to its end

    void BeginOnFirstFrame() override;

private:
    std::shared_ptr<TomeTip> m_tomeTip;
};

} // namespace game
