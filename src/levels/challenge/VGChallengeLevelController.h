#pragma once

#include "data/time/Timer.h"
#include "engine/object/Routine.h"
#include "framework/infra/Singleton.h"

namespace game {

struct LevelData;
struct SaveData_Level;

// The countdown of a level that is played against the clock. It rests while popups show. At its end the
// player buys time, or begins anew another day.
class VGChallengeLevelController : public Singleton<VGChallengeLevelController> {
    COMPONENT(VGChallengeLevelController, engine::Component)
public:
    static inline bool HasReceivedFreeTimeBoost = false; // the player's first purchase costs nothing
    static constexpr int k_usualTimeCost = 50;           // gems; it doubles with each purchase

    void Prepare(const LevelData& level, const SaveData_Level* saved);
    void SaveTo(SaveData_Level& saved) const;
    void Begin(); // tells what there is to do, and counts down from three

    float TimeLeftInSeconds() const { return timeLeftInSeconds; }
    float TotalTimeInSeconds() const { return totalTimeInSeconds; }
    float TotalTimeTaken() const { return totalTimeInSeconds - timeLeftInSeconds; }
    bool IsTimeUp() const { return timeLeftInSeconds < 0.2f; }
    bool IsPaused() const;
    bool IsShowingShop() const { return m_isShowingShop; } // to who sees it here for the first time

    int GetTimeBoostCost() const; // gems
    float GetTimeAwarded() const; // seconds
    void OnExtraTimePurchased();
    void OnExtraTimeCancelled();
    void TellFunnel(const char* step) const; // the statistics

    void SetUpOnCreate() override { SetEnabled(false); }
    void Tick() override;

private:
    engine::Routine ShowTheWay();

    float totalTimeInSeconds = 0; // with what was bought
    float timeLeftInSeconds = 0;
    int numPurchasesMade = 0; // in this attempt, but for the free one
    bool m_isNew = false, m_hasHinted = false, m_isShowingShop = false;
    Timer m_untilOffer{1}; // how long "time is up" is read before more is offered
};

} // namespace game
