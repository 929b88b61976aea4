#include "tests/ServedGame.h"

#include "board/objects/DrawnObject.h"
#include "features/events/VGEventManager.h"

namespace game {
namespace {

class ServedEventTest : public ServedGameTest {};

TEST_F(ServedEventTest, OneAlwaysRunsAndASmallOneStandsInForWeakDragons) {
    OpenCamp();
    ASSERT_TRUE(Comes([] { return VGEventManager::GetCurrentMainEvent() != nullptr; }));
    EXPECT_EQ(VGEventManager::GetCurrentMainEvent()->GetEventState(), EventState::Live);
    EXPECT_TRUE(Comes(VGEventManager::CheckIfUsingQuickEvent));
    DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
    EXPECT_TRUE(Comes([] { return !VGEventManager::CheckIfUsingQuickEvent(); }));
    EXPECT_TRUE(VGEventManager::AreEventsUnlockedForPlayer());
}

} // namespace
} // namespace game
