/*
 * Runs the event manager on served content inside a running camp. Each test opens the camp and
 * waits with Comes() until a main event exists, because every later step dereferences
 * GetCurrentMainEvent() or its save data. After that it changes the saved progress, the board or
 * the clock and watches how the manager reacts. Event state and saved progress are reached through
 * static members of VGEventManager, so the order of steps within a test matters.
 */
#include "tests/ServedGame.h"

#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "features/events/VGEventManager.h"

#include <algorithm>

namespace game {
namespace {

class ServedEventTest : public ServedGameTest {};

TEST_F(ServedEventTest, OneAlwaysRunsAndASmallOneStandsInForWeakDragons) {
    OpenCamp();
    ASSERT_TRUE(Comes([] { return VGEventManager::GetCurrentMainEvent() != nullptr; }));
    EXPECT_EQ(VGEventManager::GetCurrentMainEvent()->GetEventState(), EventState::Live);
    EXPECT_TRUE(Comes(VGEventManager::CheckIfUsingQuickEvent));
    // Set before the dragon arrives, so that the change from the quick event to the full one finds
    // a player who has already made progress.
    VGEventManager::GetEventSaveDataForCurrentEvent()->m_eventProgress = 290; // five prizes here, six there
    DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
    EXPECT_TRUE(Comes([] { return !VGEventManager::CheckIfUsingQuickEvent(); }));
    EXPECT_TRUE(VGEventManager::AreEventsUnlockedForPlayer());
    // Matches only an orb with exactly five "Premium_1_Root" and nothing else. The count of 1 over
    // the whole board fails both when the switch gives nothing and when it gives twice.
    const auto holdsGems = [](const DrawnObject* object) {
        const auto* bubble = object->Get<LootOrb>();
        return bubble && bubble->Inside() == std::vector<std::string>(5, "Premium_1_Root");
    };
    EXPECT_EQ(std::ranges::count_if(DrawnObject::All(), holdsGems), 1);
}

TEST_F(ServedEventTest, TheNextOneFollowsAndThePlayerKeepsWhatHeWon) {
    OpenCamp();
    ASSERT_TRUE(Comes([] { return VGEventManager::GetCurrentMainEvent() != nullptr; }));
    const std::string first = VGEventManager::GetCurrentMainEvent()->EventId();
    VGEventManager::GetEventSaveDataForCurrentEvent()->m_eventProgress = 50;
    // The remaining time plus an hour lands behind the end, however long the served event lasts.
    engine::Clock::Advance(VGEventManager::GetCurrentMainEvent()->GetTimeUntilEventEnds() +
                           engine::TimeSpan::FromHours(1));
    Game::Request_LoadWorldMap();
    // Tests the pointer first, as there may be no event at all for a while between two of them.
    const auto hasNext = [&] {
        const EventPtr event = VGEventManager::GetCurrentMainEvent();
        return event && event->EventId() != first;
    };
    EXPECT_TRUE(Comes(hasNext));
    EXPECT_EQ(VGEventManager::GetCurrentMainEvent()->GetEventState(), EventState::Countdown)
        << "the player may look forward to it";
    // The new event counts from 0 while the 50 stays in the front record, so progress is kept per
    // event and isn't carried over.
    EXPECT_EQ(VGEventManager::GetCurrentEventCurrency(), 0);
    EXPECT_EQ(VGEventManager::userEventData.front().m_eventProgress, 50);
}

TEST_F(ServedEventTest, StatisticsKnowEachWindowByItsName) {
    OpenCamp();
    ASSERT_TRUE(Comes([] { return VGEventManager::GetCurrentMainEvent() != nullptr; }));
    // Looks for one record of the given kind that has all the words. They are searched with their
    // quotation marks, so "hide" isn't found inside a longer word.
    const auto isTold = [](const char* event, const std::string& words) {
        return std::ranges::any_of(Told(), [&](const engine::Json& record) {
            const std::string text = engine::JsonText(record["p"]);
            return record["d"].value("ev", "") == event &&
                   std::ranges::all_of(engine::Split(words, ' '), [&](const std::string& word) {
                       return text.find('"' + word + '"') != std::string::npos;
                   });
        });
    };
    const std::pair<const char*, const char*> windows[]{
        {"ModalEventEntry", "event_teaser_screen hide"},
        {"ModalEventEntry_Beacon", "event_reward_screen Cancel"},
        {"ModalEventPortal_UGUI", "event_reward_tracker_screen hide"}};
    for (const auto& [window, words] : windows) {
        PopupManager::Show(window, PopupAdditionMode::STACK);
        Run(0.5f);
        Press("ClosePlace");
        EXPECT_TRUE(Comes([&, words = words] { return isTold("ui", words); })) << window;
    }
    EXPECT_TRUE(isTold("axo_users", "entered event_api"));
}

} // namespace
} // namespace game
