#pragma once

#include "board/behaviours/WorkBar.h"
#include "board/objects/ObjectPart.h"
#include "data/time/Timer.h"
#include "engine/object/Component.h"

namespace game {

struct BuildMenu_ItemDefinition;
class MatchObjectDefinition;

// A building site. Dragons work on it until the building stands.
class Component_Constructible : public engine::Component, public ObjectPart {
    COMPONENT(Component_Constructible, engine::Component)

public:
    void Init(const BuildMenu_ItemDefinition& item);

    MatchObjectDefinition* m_targetDefinition = nullptr; // the building
    Timer m_timeLeft;                                    // of work
    int m_speedUpCost = 99;                              // gems
    bool Done = false;                                   // the building stands in its place

    bool OffersWork() const override { return !Done; }
    void AddWork(float seconds) override;
    void SaveTo(SaveData_DrawnObject& saved) const override;
    void RestoreFrom(const SaveData_DrawnObject& saved) override;

    void SetUpOnCreate() override;
    void Tick() override;

private:
    void FinishBuilding();
    void AskToSpeedUp();
    void SpeedUp();

    WorkBar m_bar;
    bool m_spedUp = false; // for gems
};

} // namespace game
