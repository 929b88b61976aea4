#include "ui/popups/ArrivalPopup.h"

#include "board/touch/InputManager.h"
#include "data/time/VGDate.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/store/Preferences.h"
#include "framework/logging/ErrorReporting.h"
#include "presentation/VGCinematicController.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <deque>

namespace game {

REGISTER_COMPONENT(ArrivalPopupGate)

static std::deque<ArrivalPopupInfo>& AllArrivalPopups() {
    static std::deque<ArrivalPopupInfo> all;
    return all;
}

ArrivalPopup::ArrivalPopup(ArrivalPopupInfo info) {
    AllArrivalPopups().push_back(std::move(info));
}

std::vector<const ArrivalPopupInfo*> ArrivalPopup::AllIn(UIPanelManager::State place) {
    std::vector<const ArrivalPopupInfo*> found;
    for (const ArrivalPopupInfo& info : AllArrivalPopups())
        if (std::ranges::find(info.places, place) != info.places.end()) found.push_back(&info);
    std::ranges::stable_sort(found, {},
                             [](const ArrivalPopupInfo* info) { return std::pair(info->turn, info->order); });
    return found;
}

void ArrivalPopupGate::Arrive(UIPanelManager::State place) {
    constexpr double boardFirst = 3;
    m_waiting = ArrivalPopup::AllIn(place);
    m_opensAt = engine::Time::Now() + boardFirst;
    m_turnsLeft = 2;
    m_onTheirWay = 0;
    m_mayOffer = std::exchange(m_place, place) != UIPanelManager::State::InFriendCamp;
    SetEnabled(true);
}

void ArrivalPopupGate::CountOpened() {
    const ModalDialogDefinitionPtr current = PopupManager::CurrentDefinition();
    if (!current || m_latest.lock() == current) return;
    m_latest = current;
    --(m_onTheirWay > 0 ? m_onTheirWay : m_turnsLeft);
}

void ArrivalPopupGate::Tick() {
    CountOpened();
    if (m_turnsLeft <= 0 || m_waiting.empty()) return SetEnabled(false);
    // One that is closing counts, too.
    const bool isAnyOpen = ModalDialogCounter::AreAnyPopupsShowing() || PopupManager::CurrentDialog();
    constexpr double k_boardBetween = 3; // what the last one gave is seen first
    if (isAnyOpen) m_opensAt = std::max(m_opensAt, engine::Time::Now() + k_boardBetween);
    if (engine::Time::Now() < m_opensAt || isAnyOpen || InputManager::MainActionDown() ||
        VGCinematicController::IsInCinematic())
        return;
    ShowNext();
}

bool ArrivalPopupGate::MayStillCome(const ArrivalPopupInfo& info) const {
    constexpr double k_longestWait = 10; // then the player is deep in his game
    return info.isComing && engine::Time::Now() < m_opensAt + k_longestWait && info.isComing();
}

static bool TryShowOnArrival(const ArrivalPopupInfo& info) {
    try {
        return info.tryShow();
    } catch (const std::exception& error) {
        ErrorReporting::RecordException("A popup on arrival", error.what());
        return false;
    }
}

static constexpr const char* k_dayOfNews = "day_of_latest_news";

static bool IsOfferTooMuch(const ArrivalPopupInfo& info) {
    return info.isForSale && info.turn == ArrivalTurn::News &&
           engine::Preferences::GetInt(k_dayOfNews) == VGDate::Today();
}

// Of what is meant for the player one comes, of the news as many as there are turns left.
void ArrivalPopupGate::ShowNext() {
    std::vector<const ArrivalPopupInfo*> later;
    while (!m_waiting.empty()) {
        const ArrivalPopupInfo& info = *m_waiting.front();
        m_waiting.erase(m_waiting.begin());
        if (info.isForSale && (!m_mayOffer || IsOfferTooMuch(info))) continue;
        if (!TryShowOnArrival(info)) {
            if (MayStillCome(info)) later.push_back(&info);
            continue;
        }
        --m_turnsLeft;
        ++m_onTheirWay;
        m_mayOffer &= !info.isForSale;
        if (info.turn == ArrivalTurn::News)
            engine::Preferences::SetInt(k_dayOfNews, VGDate::Today());
        else
            std::erase_if(m_waiting, [](const auto* next) { return next->turn == ArrivalTurn::ForYou; });
        break;
    }
    m_waiting.insert(m_waiting.end(), later.begin(), later.end());
}

} // namespace game
