#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

#include <memory>
#include <string>

namespace engine {
class SpriteRenderer;
}

namespace game {

class DrawnObject;
class MatchObjectDefinition;
class ModalDialogDefinition;
struct TimerData;

// A glass case on the board with an object inside. It is for sale until its time runs out; a bought one is
// cracked, and a tap breaks it open.
class ProgressionDupe : public engine::Component {
    COMPONENT(ProgressionDupe, engine::Component)

public:
    engine::Ref<engine::SpriteRenderer> glass, cracks;
    engine::Ref<engine::Object> explosionParent; // inactive until the glass breaks
    FIELDS(ProgressionDupe, glass, cracks, explosionParent)

    // By the size of what is inside.
    static std::string GetPrefabForWidthAndHeight(const MatchObjectDefinition& inside, bool purchased);

    MatchObjectDefinition* GetLoot() const; // null, and a report, when the case is empty
    int GetGemCost() const;
    const TimerData* GetTimer() const; // null when it isn't for sale
    bool IsForSale() const;
    // What the player did about it.
    void SendEvent(const std::string& step, int gems = -1) const;

    // The bought case takes its place, and the gems are charged. False, and nothing changes, when it isn't on
    // the board any more.
    bool CompletePurchase(int gems);

    // Called by name from the object table.
    void OnProgressionDupeCaseCreation();
    void OnProgressionDupeCasePurchasedCreation();
    void CustomCall_ProgressionDupeDialogOpen();
    void CustomCall_ProgressionDupePurchasedTap();

    void SetUpOnCreate() override;

private:
    std::string GetDupeId() const;
    void StartTimer();
    void StopTimer();
    void CreateDupeIcon();
    engine::Routine CountDown();
    engine::Routine AwardDupe();

    engine::Ref<DrawnObject> m_case;
    // While it exists, the case stays, even when its time runs out: somebody is buying it.
    std::weak_ptr<const ModalDialogDefinition> m_offer;
    engine::RoutineHandle m_award;
};

} // namespace game
