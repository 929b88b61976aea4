#pragma once

#include "board/behaviours/WorkBar.h"
#include "board/objects/ObjectPart.h"
#include "engine/object/Component.h"

namespace game {

// An object on which any number of dragons can work together. Who owns the work sees when it is done.
class WorkableOn : public engine::Component, public ObjectPart {
    COMPONENT(WorkableOn, engine::Component)

public:
    float WorkProgress = 0, TotalWorkNeededToFinish = 1;
    void Init(float workNeededToFinish) { TotalWorkNeededToFinish = workNeededToFinish; }

    void AddWorkProgress(float progress);
    float PercentDone() const { return WorkProgress / TotalWorkNeededToFinish; } // more than 1 at times
    bool Done() const { return WorkProgress >= TotalWorkNeededToFinish; }

    void SaveTo(SaveData_DrawnObject& saved) const override;
    void RestoreFrom(const SaveData_DrawnObject& saved) override;
    void Tick() override;

private:
    WorkBar m_bar;
};

} // namespace game
