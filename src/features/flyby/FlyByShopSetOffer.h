#pragma once

#include "features/flyby/FlyByShopBaseOffer.h"

namespace game {

class Cell;
class Component_FlyByShopSetOffer;
class DrawnObject;

// One more of what the player has a few of, on a parachute that comes down beside them. The first one in the
// camp is a gift.
class FlyByShopSetOffer : public FlyByShopBaseOffer {
public:
    static FlyByShopSetOffer &InCamp(), &InEvent();
    static FlyByShopSetOffer* Here(); // null where there are none

    void Update(float seconds);

    bool IsActive() const { return Saved().State == int(FlyByShopOfferState::Active) && Kind(); }
    const MatchObjectDefinition* Kind() const; // that is offered; or null
    int Cost() const;                          // gems; 0: it is a gift
    engine::Vec2 Target() const;               // on the board
    bool Purchase();                           // false: it couldn't be paid, or it is gone
    void OnVisualOffscreen();                  // it flew away

    // Where it stands on the player's land; null: elsewhere.
    static Cell* TryGetCellForDrawnObject(const DrawnObject& object);

private:
    FlyByShopSetOffer(Feature feature, SaveData_FlyByShop_SetOffer& saved, bool isInCamp)
        : FlyByShopBaseOffer(feature, "parchute"), m_saved(saved), m_isInCamp(isInCamp) {}

    struct Choice {
        const MatchObjectDefinition* kind;
        Cell* cell;
        int weight;
    };
    std::optional<Choice> Consider(const MatchObjectDefinition& kind) const;
    std::optional<Choice> Choose() const;

    const SaveData_FlyByShop_SetOffer& Saved() const { return m_saved; }
    bool IsHere() const;
    int PriceOf(const MatchObjectDefinition& kind) const;
    std::int64_t EndOfNewOffer() const; // that begins now
    void CheckForNewEvent();
    void TryBegin();
    void ShowLanding() const;
    void CreateParachute(bool fliesIn);
    void RemoveParachute(const EventFields& offer);
    void BeginPause();
    EventFields DescribeForStats() const override;

    SaveData_FlyByShop_SetOffer& m_saved;
    const bool m_isInCamp;
    engine::Ref<Component_FlyByShopSetOffer> m_parachute;
};

} // namespace game
