/*
 * Tests the isle that asks for a thing, takes it and gives it back with a gift. Most of them bring
 * the isle in with OpenIsle, make the wanted thing beside it and hand it over, by dragging or by
 * calling the manager. A lock goes from active to unlocked and, once its rewards are collected,
 * makes room for the next; that order is what the tests interrupt with restarts, damaged saves,
 * midnight and wrong clocks. CloudIsleManager holds the state they share, and some tests write
 * into its saved record directly.
 */
#include "features/cloud_isle/CloudIsleManager.h"

#include "board/GameActionHandler.h"
#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/Component_ObjectLabel.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/cloud_isle/CloudIsleExperiment.h"
#include "features/cloud_isle/CloudIsleLocks.h"
#include "features/cloud_isle/CloudIsleTables.h"
#include "features/cloud_isle/Modal_CloudIsle.h"
#include "game/Game.h"
#include "tests/Restart.h"
#include "tests/features/CountThings.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

#include <set>

namespace game {
namespace {

using Isle = CloudIsleManager;
using engine::TimeSpan;
using engine::Clock::Advance;

// Coordinates in the helpers are places on the board, measured from the isle, and are turned into
// screen points just before a touch.
class CloudIsleTest : public RestartTest {
protected:
    // Hides the OpenCamp of RestartTest. The known answer has to be in place before the game
    // starts, so it comes first.
    void OpenCamp() {
        KnowAnswers(DataFolder(), {"hc_cloud_isle"});
        RestartTest::OpenCamp();
    }
    // Ends with an unlocked isle in view. The dragon makes the isle available, and 14 seconds give
    // it time to arrive. The zoom and the camera's place matter because later touches are sent to
    // screen points. A failed ASSERT here leaves this helper, not the test that called it.
    void OpenIsle() {
        OpenCamp();
        DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {});
        Frames(3);
        FeatureBeacon::PlaceAll();
        Run(14);
        ASSERT_TRUE(Beacon()->IsUnlocked());
        CameraManager::Instance()->SetZoom(5);
        CameraManager::Instance()->CenterAt(Beacon()->Get<DrawnObject>()->Position2D() + Vec2{-3, 0});
        Run(0.5f);
    }
    // The helpers below dereference this at once, so a beacon must have been placed before they
    // are used.
    static FeatureBeacon* Beacon() { return FeatureBeacon::Of(FeatureBeaconType::CloudIsle); }
    static Vec2 OnScreen(Vec2 place) { return CameraManager::Camera()->WorldToScreen(engine::Vec3(place)); }
    static Vec2 BesideIsle(Vec2 way) { return Beacon()->Get<DrawnObject>()->Position2D() + way; }

    // Looks for a free cell from a point five units below the isle, so that the thing lies near
    // enough to be dragged, then gives it a second to settle.
    DrawnObject* Make(const std::string& kind) {
        DrawnObject* object =
            DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {.searchCenter = BesideIsle({0, -5})});
        Run(1);
        return object;
    }
    // Grips the thing a little above its position and lets go over the body of the isle, 0.8 above
    // its own position.
    void DragToIsle(const DrawnObject& object) {
        Drag(OnScreen(object.Position2D() + Vec2{0, 0.2f}), OnScreen(BesideIsle({0, 0.8f})), 0.6f);
    }
    // Gives a plain word when no lock is active, so comparisons and messages work without a null
    // check.
    static std::string Wanted() { return Isle::ActiveLock() ? Isle::ActiveLock()->LockItem : "nothing"; }
    static int Count(const std::string& kind) { return CountThings(kind); }
    void OpenLocks() { // all of them
        // Unlocking alone leaves the same lock active; collecting its rewards is what moves on to
        // the next. Should either step fail, the ASSERT leaves the helper and the loop can't run
        // forever.
        while (Isle::ActiveLock()) {
            ASSERT_TRUE(Isle::UnlockActiveLock(*Make(Wanted())));
            ASSERT_TRUE(Isle::CollectRewards());
        }
        Run(1);
    }
};

TEST_F(CloudIsleTest, AnIsleThatWantsWhatIsNoMoreMakesWay) {
    OpenCamp();
    ASSERT_TRUE(Isle::ActiveLock());
    // Puts a kind that doesn't exist into the saved lock. Within two frames the isle has to ask
    // for something that can be found.
    Isle::Saved.Locks.front().LockItem = "Gone_1";
    Frames(2);
    EXPECT_TRUE(MatchObjectDefinition::Find(Wanted())) << Wanted();
}

TEST_F(CloudIsleTest, AGiftThatWaitsComesAlsoWhenItsStateIsDamaged) {
    OpenIsle();
    ASSERT_TRUE(Isle::UnlockActiveLock(*Make(Wanted())));
    // One unlocked lock passes through all three values without being collected in between, so its
    // gift has to survive each repair.
    for (const int damaged : {0, 3, -1}) {
        Isle::Saved.State = damaged;
        Frames(2);
        ASSERT_TRUE(Isle::ActiveLock()) << damaged;
        EXPECT_TRUE(Isle::ActiveLock()->Unlocked) << damaged;
    }
    EXPECT_TRUE(Isle::CollectRewards());
}

TEST_F(CloudIsleTest, TakesWhatItWantsAndGivesItBackWithAGift) {
    OpenIsle();
    Picture("isle_new.png");
    const std::string first = Wanted();
    DrawnObject* thing = Make(first);
    DragToIsle(*thing);
    EXPECT_FALSE(Isle::ActiveLock()->Unlocked) << "the player hasn't met the isle yet";

    // Looked up anew on each call, because the label is there before the tap and gone after it.
    const auto label = [] { return Beacon()->Get<DrawnObject>()->ObjectLabel(); };
    ASSERT_TRUE(label());
    EXPECT_EQ(label()->Text(), "Unlock");
    Tap(OnScreen(BesideIsle({0, 0.8f})));
    Run(1);
    EXPECT_FALSE(label());
    Picture("isle_info.png");
    Press("Okay");
    Run(1);
    DrawnObject* wrong = Make("Chest_1");
    DragToIsle(*wrong);
    Run(1);
    EXPECT_FALSE(Isle::ActiveLock()->Unlocked);
    // A refused thing must belong to a cell again and also be drawn in its middle, not where the
    // finger left it.
    EXPECT_TRUE(wrong->m_metaCell) << "it is back on the land";
    EXPECT_EQ(wrong->Position2D(), wrong->m_metaCell.Center());

    // Counted before the next one is made, and it includes the thing refused at the start. If that
    // makes 1, Make brings it to 2, the isle takes it back to 1 and the gift ends at 2.
    const int before = Count(first);
    thing = Make(first);
    TouchDown(OnScreen(thing->Position2D() + Vec2{0, 0.2f}));
    // Moves in steps without letting go, so that a picture can be taken while the isle pulls. The
    // thing's position is read again at each step, but the last step has a share of 1 and ends
    // exactly on the isle.
    for (int i = 1; i <= 20; ++i)
        TouchMove(OnScreen(Lerp(thing->Position2D(), BesideIsle({0, 0.8f}), float(i) / 20)));
    Frames(10);
    Picture("isle_pulls.png");
    TouchUp();
    Frames(5);
    ASSERT_TRUE(Isle::ActiveLock()->Unlocked);
    EXPECT_EQ(Count(first), before);
    Picture("isle_opens.png");
    Run(2.5f);
    Picture("isle_reward.png");
    Tap(OnScreen(BesideIsle({0, 0.8f})));
    Tap(OnScreen(BesideIsle({0, 0.8f})));
    Run(2);
    EXPECT_FALSE(IsSeen("ModalCloudIsle")) << "the second tap was meant for the gift";
    Picture("isle_gift.png");
    EXPECT_EQ(Count(first), before + 1) << "it comes back";
    EXPECT_NE(Wanted(), first);
}

TEST_F(CloudIsleTest, AlsoTakesWhatIsDroppedAtItsEdge) {
    OpenIsle();
    // Does what the tap and the popup do in the test before; an isle that hasn't been met takes
    // nothing.
    Isle::MarkBeaconSeen();
    const DrawnObject* thing = Make(Wanted());
    TouchDown(OnScreen(thing->Position2D() + Vec2{0, 0.2f}));
    // Points above, left, right and below. Between them the finger goes back to five units below
    // the isle, where the target must be cleared, so each edge has to catch the thing by itself.
    // The release comes at the last one.
    for (const Vec2 edge : {Vec2{0, 2}, Vec2{-1.35f, 1}, Vec2{1.35f, 1}, Vec2{0, -0.45f}}) {
        TouchMove(OnScreen(BesideIsle({0, -5})));
        Frames(2);
        EXPECT_FALSE(thing->m_cloudIsleTarget);
        TouchMove(OnScreen(BesideIsle(edge)));
        Frames(2);
        EXPECT_TRUE(thing->m_cloudIsleTarget) << edge.x << ", " << edge.y;
    }
    TouchUp();
    Frames(5);
    EXPECT_TRUE(Isle::ActiveLock()->Unlocked);
}

TEST_F(CloudIsleTest, AsksForATapWhenItHasDriftedIn) {
    OpenCamp();
    // Two of these dragons are enough for the beacon to be placed but not for the isle to drift
    // in. The third, further down, brings it.
    for (int i = 0; i < 2; ++i) DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
    Frames(3);
    FeatureBeacon::PlaceAll();
    Run(3);
    const auto arrow = [] { return Beacon()->Get<DrawnObject>()->Root()->Find("TapArrow_Root"); };
    Beacon()->Get<DrawnObject>()->Tapped(); // the player asks what it is
    Run(1);
    PopupManager::CloseAll();
    EXPECT_FALSE(arrow());
    DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
    Run(12);
    ASSERT_TRUE(arrow());
    // Being there is not enough: the arrow must have grown to more than half its size.
    EXPECT_GT(arrow()->LocalScale().x, 0.5f);
}

TEST_F(CloudIsleTest, GivesEachGiftOnceWhateverIsKilled) {
    // What the second session expects is passed to the last one through a file in the data folder.
    const auto gifts = DataFolder() / "gifts";
    PlayEarlier([&] {
        OpenIsle();
        Isle::UnlockActiveLock(*Make(Wanted()));
    });
    PlayEarlier([&] {
        OpenCamp();
        ASSERT_TRUE(Isle::ActiveLock()->Unlocked);
        // Written before collecting, because afterwards Wanted names the next lock. The count is
        // the one expected once the gift has come: with 2 on the board the file says 3.
        engine::Files::Write(gifts, Wanted() + " " + std::to_string(Count(Wanted()) + 1));
        Isle::CollectRewards();
    });
    OpenCamp();
    // The name ends at the first space, and the rest is the count. Comparing the whole text checks
    // both together.
    const std::string given = engine::Files::Read(gifts);
    const std::string kind = given.substr(0, given.find(' '));
    EXPECT_EQ(kind + " " + std::to_string(Count(kind)), given);
    EXPECT_FALSE(Isle::ActiveLock()->Unlocked);
    EXPECT_FALSE(Isle::CollectRewards());
}

TEST_F(CloudIsleTest, LeavesItsGiftWhenItIsTakenAway) {
    OpenIsle();
    const std::string wanted = Wanted();
    DrawnObject* thing = Make(wanted);
    // Counted while the thing is still on the board. The isle takes it and the gift returns it, so
    // the number is the same at the end.
    const int before = Count(wanted);
    ASSERT_TRUE(Isle::UnlockActiveLock(*thing));
    // Empty experiment data takes the isle away while its gift is still waiting.
    k_cloudIsleExperiment.Set(CloudIsleExperimentData());
    Run(2);
    EXPECT_EQ(Count(wanted), before);
}

TEST_F(CloudIsleTest, ANewOneComesEachMidnightAndOnceForGems) {
    OpenIsle();
    const std::string newcomers = Isle::Saved.Locks[0].LockItem;
    ASSERT_TRUE(Isle::UnlockActiveLock(*Make(Wanted())));
    const int before = Count(newcomers);
    // Noon and 13 hours is one in the morning, just past midnight.
    Advance(TimeSpan::FromHours(13)); // it is noon when tests begin
    Run(1);
    EXPECT_EQ(Count(newcomers), before + 1) << "what was earned comes also when the day is over";
    EXPECT_FALSE(Isle::ActiveLock()->Unlocked);
    EXPECT_NE(Isle::Saved.Locks[0].LockItem, newcomers);

    OpenLocks();
    Picture("isle_done.png");
    // Equal places fall together in the set, so two bubbles on one spot make it smaller than the
    // number of bubbles.
    std::set<std::pair<float, float>> places;
    int bubbles = 0;
    for (const DrawnObject* object : DrawnObject::OffGridObjects())
        if (object->Get<LootOrb>()) places.insert({object->X(), object->Y()}), ++bubbles;
    EXPECT_EQ(int(places.size()), bubbles) << "one lies on another";
    // The reset leaves 5 of these 20 gems, so it costs 15.
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 20, true);
    EXPECT_TRUE(Isle::IsResetAvailable());
    PopupManager::Show(std::make_shared<CloudIsleModalDefinition>(CloudIsleModalMode::Reset));
    Run(1);
    Picture("isle_reset.png");
    Press("Reset");
    Run(1);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 5);
    EXPECT_EQ(Isle::State(), CloudIsleState::Active);
    OpenLocks();
    EXPECT_FALSE(Isle::IsResetAvailable()) << "only once a day";
    EXPECT_FALSE(Isle::ResetForGems());
    Run(1);
    Picture("isle_gone.png");

    Advance(TimeSpan::FromDays(-40)); // the clock was ahead
    Run(1);
    // Setting the clock back brings no new isle; the finished one stays finished.
    EXPECT_EQ(Isle::State(), CloudIsleState::Complete);
    engine::Clock::SetLocalOffset(TimeSpan::FromHours(-9)); // and the player travels
    Run(1);
    // Neither the clock nor the journey may make the wait longer than a day, which is 86400
    // seconds. So 24 hours later a new isle is there, and the count of resets starts again at 0.
    EXPECT_LE(Isle::GetTimeLeftForNextIsle(), 86400);
    Advance(TimeSpan::FromHours(24));
    Run(1);
    EXPECT_EQ(Isle::State(), CloudIsleState::Active);
    EXPECT_EQ(Isle::Saved.DayResetCount, 0);

    OpenLocks();
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 20, true);
    PopupManager::Show(std::make_shared<CloudIsleModalDefinition>(CloudIsleModalMode::Reset));
    Run(1);
    // Midnight passes while the popup is open, so the isle is already new when Reset is pressed
    // and the gems must stay.
    Advance(TimeSpan::FromHours(24)); // the game stands open overnight
    Press("Reset");
    Run(1);
    EXPECT_EQ(Isle::State(), CloudIsleState::Active);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 20) << "it came by itself";

    Advance(TimeSpan::FromDays(365 * 30)); // further than 32 bits of seconds reach
    Run(1);
    // The id tells one isle from another even if both should ask for the same thing.
    const std::string isle = Isle::Saved.Locks[0].InstanceId;
    Run(2);
    EXPECT_EQ(Isle::Saved.Locks[0].InstanceId, isle) << "one a day";
    Advance(TimeSpan::FromHours(24));
    Run(1);
    EXPECT_NE(Isle::Saved.Locks[0].InstanceId, isle);
}

TEST_F(CloudIsleTest, RemindsOnceOfWhatStandsInTheCamp) {
    OpenIsle();
    Isle::MarkBeaconSeen();
    // Reports three matches by hand and then looks for the reminder. Calling it again is a new
    // occasion to remind, which the last check uses.
    const auto isReminded = [&] {
        for (int i = 0; i < 3; ++i) GameActionHandler::OnAction()(GameActionTypeID::Match, nullptr, 3);
        Run(1);
        return IsSeen("ModalCloudIsle_Surfacing");
    };
    Make(Wanted());
    EXPECT_FALSE(isReminded()) << "the isle is new";
    // The first midnight is 12 hours after noon and the second 36, so 37 hours pass both.
    Advance(TimeSpan::FromHours(37)); // the second midnight is past
    Run(1);
    Make(Wanted());
    // Moves the view to the middle of the camp first, so that Show has to bring it to the isle.
    CameraManager::Instance()->CenterAt({0, 0});
    ASSERT_TRUE(isReminded());
    Press("Show");
    Run(2);
    const engine::Rect screen{0, 0, float(engine::Screen::Width()), float(engine::Screen::Height())};
    EXPECT_TRUE(screen.Contains(OnScreen(BesideIsle({0, 0})))) << "it leads there";
    EXPECT_FALSE(isReminded());
}

TEST_F(CloudIsleTest, AsksForWhatThePlayerCanMakeAndNothingTwice) {
    OpenCamp();
    SaveData_CloudIsle isle{.GeneratedFtueLocks = true};
    for (int day = 0; day < 20; ++day) {
        const auto locks = DrawCloudIsleLocks(isle, CloudIsleTables::Get().buckets[0]);
        ASSERT_EQ(locks.size(), 3U);
        // Starts with what was asked for the day before, so an insert fails both for a repeat
        // within the day and for one from yesterday.
        std::set<std::string> wanted(isle.PreviousLocks.begin(), isle.PreviousLocks.end());
        for (const SaveData_CloudIsleLock& lock : locks) {
            EXPECT_TRUE(wanted.insert(lock.LockItem).second) << lock.LockItem;
            // A number of merges below zero counts as out of reach.
            EXPECT_GE(DrawnObject::GetNumMergesRequiredToObtain(lock.LockItem, 1, false), 0) << lock.LockItem;
            EXPECT_GE(lock.RewardItems.size(), 2U);
            for (const std::string& reward : lock.RewardItems)
                EXPECT_TRUE(MatchObjectDefinition::Find(reward)) << reward;
        }
        // Keeps just one day's locks, so a thing may be asked for again on the day after next.
        isle.PreviousLocks.clear();
        for (const SaveData_CloudIsleLock& lock : locks) isle.PreviousLocks.push_back(lock.LockItem);
    }
}

} // namespace
} // namespace game
