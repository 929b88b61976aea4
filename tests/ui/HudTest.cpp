#include "tests/board/objects/ObjectFixture.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/WidgetTouches.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

// Buttons in a place that has none of its own.
constexpr auto k_anyPlace = UIPanelManager::State::ErrorScene;

bool s_isBookOpen = false, s_isShopOpen = false, s_hasManyButtons = false;
bool s_isGiftReady = false;
int s_mail = 0;
std::map<std::string, double> s_offers; // seconds left

HudButtonInfo TestButton(const char* look, HudGroup group, int order) {
    return {.look = look, .group = group, .order = order, .places = {k_anyPlace}};
}
HudButtonInfo If(HudButtonInfo info, std::function<bool()> applies) {
    info.applies = std::move(applies);
    return info;
}
HudButtonInfo Marked(HudButtonInfo info) {
    info.badge = [] { return HudBadge{.count = s_mail, .isReady = s_isGiftReady}; };
    info.caption = [] { return HudCaption{.text = "1d 6h", .isLive = true}; };
    return info;
}
HudButtonInfo Offer(const char* look) {
    HudButtonInfo info = If(TestButton(look, HudGroup::Now, 3), [look] { return s_offers.contains(look); });
    info.secondsLeft = [look] { return s_offers.at(look); };
    return info;
}
HudButton OneOfMany(int order) {
    static std::deque<std::string> names;
    HudButtonInfo info =
        If(TestButton(names.emplace_back("Test_Main" + std::to_string(order)).c_str(), HudGroup::Main, order),
           [] { return s_hasManyButtons; });
    info.badge = [] { return HudBadge{.count = 2, .isReady = s_isGiftReady}; };
    return HudButton(std::move(info));
}
const HudButton s_manyButtons[]{OneOfMany(3), OneOfMany(4), OneOfMany(5), OneOfMany(6),
                                OneOfMany(7), OneOfMany(8), OneOfMany(9)};

const HudButton s_testButtons[]{
    HudButton(Marked(TestButton("Test_Event", HudGroup::Now, 1))),
    HudButton(TestButton("Test_Way_Out", HudGroup::Place, 1)),
    HudButton(If(TestButton("Test_Book", HudGroup::Main, 2), [] { return s_isBookOpen; })),
    HudButton(If(TestButton("Test_Shop", HudGroup::Main, 1), [] { return s_isShopOpen; })),
    HudButton(Offer("Test_Bundle")),
    HudButton(Offer("Test_Land"))};

class HudTest : public ObjectFixture {
protected:
    HudTest() {
        UIPanelManager::CreateIfNotExists();
        for (const char* look :
             {"Test_Event", "Test_Way_Out", "Test_Book", "Test_Shop", "Test_Bundle", "Test_Land"})
            engine::Template::Define(look, {{"template", "widgets/RoundButton"}});
        for (int i = 3; i <= 9; ++i)
            engine::Template::Define("Test_Main" + std::to_string(i), {{"template", "widgets/RoundButton"}});
        engine::Template::Create("hud/Frame");
        HudFrame::ShowFor(k_anyPlace);
        Frames(2);
    }
};

TEST_F(HudTest, EachGroupHasItsPlaceOnWideAndUprightScreens) {
    const auto expectAt = [&](const char* button, Vec2 place) {
        EXPECT_LT(Distance(PlaceOf(button), place), 4)
            << button << " at " << PlaceOf(button).x << ", " << PlaceOf(button).y;
    };
    expectAt("Test_Way_Out", {52, 720 - 52});
    expectAt("Test_Event", {52, 720 - 156});
    engine::Screen::SetSize(720, 1280);
    Frames(2);
    expectAt("Test_Way_Out", {52, 1280 - 116});
    expectAt("Test_Event", {52, 1280 - 222});
}

TEST_F(HudTest, ButtonsThatUnlockTogetherComeOneAfterTheOther) {
    EXPECT_FALSE(IsSeen("Test_Shop"));
    s_isBookOpen = s_isShopOpen = true;
    Run(1.5f);
    EXPECT_TRUE(IsSeen("Test_Shop"));
    EXPECT_FALSE(IsSeen("Test_Book"));
    Run(3);
    EXPECT_LT(PlaceOf("Test_Book").x, PlaceOf("Test_Shop").x) << "the main thing is the outermost";
}

TEST_F(HudTest, AButtonShowsWhatWaitsAndHowLong) {
    EXPECT_FALSE(IsSeen("Test_Event/Badge"));
    s_mail = 120;
    HudFrame::Refresh();
    EXPECT_EQ(TextOf("Test_Event/Badge"), "99");
    EXPECT_EQ(TextOf("Test_Event/Caption"), "1d 6h");
}

TEST_F(HudTest, OneButtonAtATimeCallsForWhatIsReady) {
    const auto callers = [] {
        return std::ranges::count_if(engine::Scene::FindAll<engine::ClipPlayer>(),
                                     [](const auto* player) { return player->IsPlaying("calls"); });
    };
    s_hasManyButtons = true;
    HudFrame::ShowFor(k_anyPlace);
    EXPECT_EQ(callers(), 0);
    s_isGiftReady = true;
    HudFrame::Refresh();
    EXPECT_EQ(callers(), 1);
    s_isGiftReady = false;
    HudFrame::Refresh();
    EXPECT_EQ(callers(), 0);
}

TEST_F(HudTest, OfThoseThatShareASpotTheNextComesAfterALook) {
    s_offers = {{"Test_Bundle", 500}, {"Test_Land", 300}};
    HudFrame::Refresh();
    Run(0.5f);
    EXPECT_TRUE(IsSeen("Test_Land")) << "it ends first";
    s_offers["Test_Bundle"] = 100;
    Run(2);
    EXPECT_TRUE(IsSeen("Test_Land")) << "nothing changes under the player's eyes";
    Press("Test_Land");
    Run(2);
    EXPECT_TRUE(IsSeen("Test_Bundle"));
    EXPECT_FALSE(IsSeen("Test_Land"));
}

TEST_F(HudTest, WhereTheyHaveNoRoomTheLesserOnesFoldIntoOne) {
    s_isShopOpen = s_hasManyButtons = true;
    HudFrame::ShowFor(k_anyPlace);
    Frames(2);
    EXPECT_TRUE(IsSeen("Test_Main9"));
    engine::Screen::SetSize(720, 1280);
    Run(1.5f);
    EXPECT_FALSE(IsSeen("Test_Main9"));
    EXPECT_TRUE(IsSeen("Test_Shop"));
    EXPECT_EQ(TextOf("FoldedButtons/Badge"), "14") << "two for each";
    Press("FoldedButtons");
    Frames(2);
    EXPECT_GT(PlaceOf("Test_Main9").y, PlaceOf("Test_Shop").y + 60);
}

TEST_F(HudTest, ButtonsLetADraggedObjectThrough) {
    Open(6, 6);
    DrawnObject* flower = Put("Dreamflower_1", 2, 2);
    Run(1);
    const Vec2 event = PlaceOf("Test_Event");
    EXPECT_TRUE(engine::WidgetTouches::At(event));
    Hover(*flower, 4, 4);
    EXPECT_FALSE(engine::WidgetTouches::At(event));
    TouchUp();
    Run(1);
    EXPECT_TRUE(engine::WidgetTouches::At(event));
}

// --- Popups on arrival ---

std::set<std::string> s_duePopups;
int s_askedForGift = 0;
bool s_isEventComing = false;

ArrivalPopup PopupOnArrival(ArrivalTurn turn, int order, const char* name, bool isForSale = false) {
    return ArrivalPopup({.turn = turn,
                         .order = order,
                         .places = {k_anyPlace},
                         .isForSale = isForSale,
                         .tryShow =
                             [name] {
                                 if (std::string(name) == "Gift") ++s_askedForGift;
                                 if (s_duePopups.erase(name) == 0) return false; // seen once and for all
                                 PopupManager::Show(
                                     ModalGeneric1ButtonDefinition::Presets::Simple1Button(name, "News"));
                                 return true;
                             },
                         .isComing = [name] { return s_isEventComing && std::string(name) == "Event"; }});
}
const ArrivalPopup s_testPopups[]{
    PopupOnArrival(ArrivalTurn::News, 1, "Event"),      PopupOnArrival(ArrivalTurn::News, 2, "Bundle", true),
    PopupOnArrival(ArrivalTurn::News, 3, "Land", true), PopupOnArrival(ArrivalTurn::News, 4, "Rating"),
    PopupOnArrival(ArrivalTurn::ForYou, 1, "Streak"),   PopupOnArrival(ArrivalTurn::ForYou, 2, "Gift")};

struct ArrivalTest : HudTest {
    // What comes until the player is left alone.
    std::vector<std::string> Arrive() {
        gate->Arrive(k_anyPlace);
        Run(2.5f);
        EXPECT_FALSE(IsSeen("Header")) << "the board comes first";
        std::vector<std::string> seen;
        for (Run(1.5f); IsSeen("Header"); Run(1.5f)) {
            seen.push_back(TextOf("Header"));
            Press("BT_ConfirmButtonPressed");
            Run(2.5f);
            EXPECT_FALSE(IsSeen("Header")) << "first the player sees what the last one gave";
        }
        return seen;
    }
    ArrivalPopupGate* gate = engine::Object::Create("Gate")->Add<ArrivalPopupGate>();
};

TEST_F(ArrivalTest, AtMostTwoComeInARowAndNoneIsLost) {
    using Names = std::vector<std::string>;
    s_duePopups = {"Event", "Bundle", "Land", "Rating", "Streak", "Gift"};
    EXPECT_EQ(Arrive(), (Names{"Streak", "Event"}));
    EXPECT_EQ(s_askedForGift, 0) << "its own test would have marked it as seen";
    EXPECT_EQ(Arrive(), (Names{"Gift", "Rating"})) << "offers wait for a day without other news";
    for (const char* offer : {"Bundle", "Land"}) {
        engine::Clock::Advance(engine::TimeSpan::FromHours(24));
        EXPECT_EQ(Arrive(), Names{offer}) << "one a day is enough";
        EXPECT_EQ(Arrive(), Names{});
    }
}

TEST_F(ArrivalTest, NothingIsSoldToWhoComesBackFromAVisit) {
    s_duePopups = {"Bundle", "Gift"};
    gate->Arrive(UIPanelManager::State::InFriendCamp);
    EXPECT_EQ(Arrive(), std::vector<std::string>{"Gift"});
    EXPECT_EQ(Arrive(), std::vector<std::string>{"Bundle"});
}

TEST_F(ArrivalTest, WhatIsOnItsWayMayComeALittleLater) {
    s_isEventComing = true;
    for (const float secondsLate : {5.f, 15.f}) {
        s_duePopups = {};
        Arrive();
        Run(secondsLate);
        s_duePopups = {"Event"};
        Run(1);
        EXPECT_EQ(IsSeen("Header"), secondsLate < 10);
        PopupManager::CloseAll();
        Run(0.5f);
    }
}

} // namespace
} // namespace game
