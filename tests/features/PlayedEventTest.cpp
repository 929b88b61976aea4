/*
 * Lets the game play an event by itself for fifteen minutes of game time and checks how many prize
 * tiers that brings: at least two, but not all. Popups are closed after each second, and coins are
 * tapped once a minute.
 */
#include "features/debug/AutoMergeUtility.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "tests/features/EventFixture.h"

namespace game {
namespace {

struct PlayedEventTest : EventFixture {
    static void TapCoins() {
        // This is a copy of the list, because a tap may change what is on the board while the loop
        // runs.
        const std::vector<DrawnObject*> things = DrawnObject::All();
        for (DrawnObject* thing : things)
            if (thing->GetOriginalPrefabName().starts_with("Event_Coin_")) thing->Tapped();
    }
};

// By one who only merges, heals and taps. The event is long enough for all prizes.
TEST_F(PlayedEventTest, AQuarterOfAnHourBringsTheFirstPrizes) {
    OpenCamp();
    VGEventManager::EnterEvent();
    Run(4);
    PopupManager::CloseAll();
    AutoMergeUtility::AutoPlayLevel();
    const SaveData_Event& record = *VGEventManager::GetEventSaveDataForCurrentEvent();
    for (int minute = 1; minute <= 15; ++minute) {
        for (int second = 0; second < 60; ++second) {
            Run(1);
            PopupManager::CloseAll(); // it reads nothing
        }
        TapCoins();
    }
    RecordProperty("points", record.m_eventProgress);
    EXPECT_GE(EventPrizes::TiersReached(record), 2);
    EXPECT_LT(EventPrizes::TiersReached(record), VGEventManager::GetCurrentEvent()->GetMaxLevel());
}

} // namespace
} // namespace game
