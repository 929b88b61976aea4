#pragma once

#include "engine/object/Component.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <functional>
#include <vector>

namespace game {

// Whom a popup is for that opens by itself: first what is meant for this player, then what is new.
ENUM(ArrivalTurn, int, ForYou, News)

struct ArrivalPopupInfo {
    ArrivalTurn turn = ArrivalTurn::News;
    int order = 1; // within the turn
    std::vector<UIPanelManager::State> places = {};
    bool isForSale = false;
    // Tests whether it is due, shows it through PopupManager, and answers whether it did. Only asked when its
    // turn has come, so a test that marks the popup as seen loses nothing.
    std::function<bool()> tryShow = {};
    std::function<bool()> isComing = {}; // it may be due in a moment, for an answer is on its way
};

// A feature registers the popups that open by themselves on arrival at the top of a source of its own:
//
//   static const ArrivalPopup s_streakPopup({.turn = ArrivalTurn::ForYou, .order = 2,
//                                            .places = {UIPanelManager::State::InHomeCampLevel},
//                                            .tryShow = DailyStreakManager::TryShowOnArrival});
class ArrivalPopup {
public:
    explicit ArrivalPopup(ArrivalPopupInfo info);

    static std::vector<const ArrivalPopupInfo*> AllIn(UIPanelManager::State place);
};

// The gate for them: at most two in a row, one of them for sale. Tips and whatever else opens meanwhile
// count, too. Then the player plays, and the others wait for the next arrival. So do those whose answer comes
// late. News that sell something wait for a day that had no other news, and nothing is sold to who comes back
// from a visit.
class ArrivalPopupGate : public engine::Component {
    COMPONENT(ArrivalPopupGate, engine::Component)
public:
    void Arrive(UIPanelManager::State place);

    void Tick() override;

private:
    void CountOpened();
    void ShowNext();
    bool MayStillCome(const ArrivalPopupInfo& info) const;

    UIPanelManager::State m_place = UIPanelManager::State::Uninitialized;
    std::vector<const ArrivalPopupInfo*> m_waiting;
    std::weak_ptr<ModalDialogDefinition> m_latest; // that has opened
    int m_onTheirWay = 0;                          // of those shown here
    double m_opensAt = 0;
    int m_turnsLeft = 0;
    bool m_mayOffer = true;
};

} // namespace game
