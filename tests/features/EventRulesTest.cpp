/*
 * Checks the rules of live events: how points become prizes, which answers make an event playable,
 * what its end costs, and what survives when the game stops at a bad moment. Simple rules are
 * tried on a changed copy of the current event's document, or on its saved record. The others play
 * through PlayEarlier, stop, and open the camp again with the same or a changed answer. Expected
 * counts go through a file in the data folder, written in an earlier part and compared in a later
 * one.
 */
#include "board/GameActionHandler.h"
#include "data/currencies/Currencies.h"
#include "features/events/EventPoints.h"
#include "features/events/EventPopups.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/CompetitionPopups.h"
#include "features/events/offers/EventEnd.h"
#include "features/events/offers/EventOffers.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "platform/store/LocalStore.h"
#include "tests/features/EventFixture.h"

namespace game {
namespace {

using Events = VGEventManager;
using engine::Json;

class EventRulesTest : public EventFixture {
protected:
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
};

TEST_F(EventRulesTest, PointsLeadFromPrizeToPrize) {
    OpenCamp();
    VGLiveEventResponse document = Events::GetCurrentEvent()->Document();
    // The tiers are totals, not steps. With 120 points the first prize is reached and 20 of the
    // 150 points between 100 and 250 are gained; beyond the last prize the bar stays full at 250
    // of 250.
    document.RewardData->Tiers = {{100, "Chest_1"}, {250, "Chest_1"}, {500, "Chest_1"}};
    const struct {
        int points, level, gained, span;
    } cases[] = {
        {0, 0, 0, 100}, {100, 1, 0, 150}, {120, 1, 20, 150}, {499, 2, 249, 250}, {9000, 3, 250, 250}};
    const VGEventDefinition event(document);
    for (const auto& [points, level, gained, span] : cases) {
        const VGEventProgress progress = event.GetEventProgress(points);
        EXPECT_EQ(progress.level, level) << points;
        EXPECT_EQ(progress.progressInCurrentTier, gained) << points;
        EXPECT_EQ(progress.pointsInCurrentTier, span) << points;
    }
    // Tiers that need no points have a span of zero. The share must then be 1 and not the result
    // of a division by zero.
    document.RewardData->Tiers = {{0, "Chest_1"}, {0, "Chest_1"}};
    EXPECT_EQ(VGEventDefinition(document).GetEventProgress(0).Share(), 1);
}

TEST_F(EventRulesTest, BetweenTwoPrizesStandsWhatOpensThoseOfTheDen) {
    OpenCamp();
    VGLiveEventResponse document = Events::GetCurrentEvent()->Document();
    document.RewardData->Tiers = {{100, "Chest_1"}, {250, "Chest_1"}, {500, "Chest_1"}};
    const auto stepsWith = [&](int pointsForDen) {
        // emplace starts the competition afresh at each call, so nothing from an earlier threshold
        // remains.
        auto& betweenDens = document.CustomParameters->competition.emplace();
        betweenDens.PrimaryType = 3;
        betweenDens.UnlockRewardsThreshold = pointsForDen;
        return EventPrizes::StepsOf(VGEventDefinition(document));
    };
    // No step is added for zero, for 50 before the first prize, for 250 where a prize stands
    // already, or for 600 past the last one. Only a threshold between two prizes gets its own.
    for (const int none : {0, 50, 250, 600}) EXPECT_EQ(stepsWith(none).size(), 3u) << none;
    // The steps are now 100, 200, 250 and 500. The one at 200 carries no tier, so the prize at 250
    // is the third step but still tier 1.
    const auto steps = stepsWith(200);
    ASSERT_EQ(steps.size(), 4u);
    EXPECT_FALSE(steps[1].tier);
    EXPECT_EQ(steps[2].tier, 1);
    // Levels count steps here, not prizes. 260 points have passed 100, 200 and 250, which makes
    // level 3 with 10 of the 250 points to the next.
    const struct {
        int points, level, gained, span;
    } cases[] = {{120, 1, 20, 100}, {200, 2, 0, 50}, {260, 3, 10, 250}, {900, 4, 250, 250}};
    for (const auto& [points, level, gained, span] : cases) {
        const VGEventProgress progress = EventPrizes::ProgressOn(steps, points);
        EXPECT_EQ(progress.level, level) << points;
        EXPECT_EQ(progress.progressInCurrentTier, gained) << points;
        EXPECT_EQ(progress.pointsInCurrentTier, span) << points;
    }
}

TEST_F(EventRulesTest, AnswersDecideWhetherThereIsOne) {
    OpenCamp();
    const Json good = engine::ToJson(Events::GetCurrentEvent()->Document());
    Json over = good;
    over["EndDateTimestamp"] = 1000;
    // An empty object, even with spaces around it, means there is no event for this player, while
    // an empty text is an error. The good answer comes twice at the end, to show that the second
    // adds no further record to userEventData.
    const std::pair<std::string, EventFetchStatus> answers[] = {
        {" {} ", EventFetchStatus::Holdout},
        {"", EventFetchStatus::Error},
        {engine::JsonText(over), EventFetchStatus::Expired},
        {engine::JsonText(good), EventFetchStatus::Success},
        {engine::JsonText(good), EventFetchStatus::Success}};
    for (const auto& [answer, status] : answers) {
        Events::HandleEventResponseJson(answer);
        EXPECT_EQ(Events::Status(), status);
        EXPECT_EQ(Events::GetCurrentEvent() != nullptr, status == EventFetchStatus::Success);
    }
    EXPECT_EQ(Events::userEventData.size(), 1u); // the same event
    Json newer = good;
    newer["CustomParameters"]["levelName"] = ""; // only the next version of the game has it
    Events::HandleEventResponseJson(engine::JsonText(newer));
    EXPECT_EQ(Events::Status(), EventFetchStatus::ClientNeedsUpdate);
    // EnterEvent must do nothing for an event this version cannot play, so the player stays in the
    // camp.
    Events::EnterEvent();
    Run(3);
    EXPECT_EQ(Here(), "Level_Home");
}

// Of an event in the camp.
TEST_F(EventRulesTest, MergesInTheCampEarnPointsWhichMultiply) {
    OpenCamp(
        [](Json& variables) {
            variables["data"]["CustomParameters"]["actionRewards"] = Json::parse(
                R"([{"Action": "Match3", "Multipliers": [{"CurrencyMultiplier": 2}, {"CurrencyMultiplier": 3}]},
                    {"Action": "MatchCombo", "Multipliers": [{"CurrencyMultiplier": 6}]}])");
            // Both starts lie far in the past, so the event is playable at once and not merely
            // announced.
            variables["data"]["TeaserStartDateTimestamp"] = variables["data"]["StartDateTimestamp"] = 1000;
        },
        "hc_event_2_camp_fire", 4);
    ASSERT_TRUE(Events::IsPlayerInEventLevelAndEventIsPlayable());
    using enum GameActionTypeID;
    // The multipliers of an action are multiplied with each other. Match3 also counts the objects,
    // 2 x 3 x 4 = 24, while MatchCombo gives its 6 whatever the count is.
    EXPECT_EQ(EventPoints::GetActionRewardValue(Match3, nullptr, 4).points, 24);
    EXPECT_EQ(EventPoints::GetActionRewardValue(MatchCombo, nullptr, 4).points, 6);
    const int chests = Count("Magic_Coin_4_Root");
    GameActionHandler::RegisterAction(Match3, DrawnObject::All().front(), 4);
    Run(0.5f);
    Picture("event_camp_points.png");
    EXPECT_EQ(Events::GetCurrentEventCurrency(), 24);
    EXPECT_EQ(Count("Magic_Coin_4_Root"), chests + 1); // the first prize
    PopupManager::CloseAll();
    // While the remote time is in doubt the dialog offers the way to the map; once the time is
    // clear again, the button must go by itself.
    VGServices::GetTimerService()->MarkRemoteTimeDirty();
    Component_NGUI_ModalDialogCompetitionTimeout::Open();
    Run(2);
    Picture("event_timeout.png");
    EXPECT_TRUE(IsSeen("Buttons/Map"));
    VGServices::GetTimerService()->MarkRemoteTimeClear();
    Run(2);
    EXPECT_FALSE(IsSeen("Buttons/Map"));
    // Goes forward by exactly the time that is left, so the end comes while the game is running.
    engine::Clock::Advance(Events::GetCurrentEvent()->GetTimeUntilEventEnds());
    Run(2);
    EXPECT_TRUE(PopupManager::CurrentDialog()); // says so
    PopupManager::CloseAll();
    Run(2);
    EXPECT_EQ(Here(), "Level_Home"); // nobody has to leave
}

TEST_F(EventRulesTest, WhatItsEndCosts) {
    OpenCamp();
    SaveData_Event& record = *Events::GetEventSaveDataForCurrentEvent();
    // Without costs stored in the record, the spins below follow the game's own series.
    record.m_DoubleSpinCosts.reset();
    record.m_rewardMap = {{"Chest_1", 1}, {"Chest_1", 1}};
    for (const auto& [missing, gems] : {std::pair(20, 3), {100, 16}, {200, 31}, {1000, 150}}) {
        // The thresholds put the next prize as many points away as are missing. The price is not
        // strictly proportional: 20 points cost 3 gems, but 100 cost 16 and 1000 cost 150.
        record.m_rewardProgressThresholds = {0, missing};
        EXPECT_EQ(EventEnd::NextPrizeOf(record)->cost, gems);
    }
    Currencies::SetCurrencyAmount(CurrencyID::Premium, 2000, true);
    // After the first spin the price begins at 20, doubles up to 320 and stays there. All seven
    // together cost 1110 gems, so none of them can fail for want of gems.
    for (const int cost : {170, 20, 40, 80, 160, 320, 320}) {
        const int before = Gems();
        EXPECT_TRUE(EventEnd::Spin(record.m_eventId));
        EXPECT_EQ(before - Gems(), cost);
    }
    record.m_rewardMap = {{"Chest_1", 1}, {"Premium_1_Root", 150}};
    EXPECT_FALSE(EventEnd::NextPrizeOf(record)); // gems for as many gems
}

TEST_F(EventRulesTest, EachPrizeIsThereOnceWheneverTheGameIsKilled) {
    const auto countEggs = [&] { return Count("Dragon_Star_0"); };
    const auto notes = DataFolder() / "notes";
    // The five rounds build on one another and stop 0, 1, 4, 9 and 16 frames after the coins are
    // tapped, so the cut falls at different points of collecting and rewarding.
    for (int frames = 0; frames < 5; ++frames)
        PlayEarlier([&] {
            OpenCamp();
            // Noted only in the first round, before any coin is collected; a later count would
            // already hold prizes.
            if (frames == 0) engine::Files::Write(notes, std::to_string(countEggs()));
            Events::EnterEvent();
            Run(4);
            PopupManager::CloseAll();
            for (int i = 0; i < 2; ++i)
                DrawnObject::CreateInFreeCell("Event_Coin_3_Root", ItemSource::Untracked, {})->Tapped();
            Frames(frames * frames);
        });
    OpenCamp();
    const EventPtr event = Events::GetCurrentEvent();
    const int tiers = event->GetEventProgress(Events::GetCurrentEventCurrency()).level;
    int eggs = std::stoi(engine::Files::Read(notes));
    // The expected number is the first count plus the eggs of each tier reached. A lost prize
    // would leave too few on the board, and one given again after a restart too many.
    for (int tier = 0; tier < tiers; ++tier)
        if (const auto prize = EventPrizes::At(*event, tier); prize.kind == "Dragon_Star_0")
            eggs += prize.count;
    // Guards the sum above: with hardly any tier reached, equal counts would prove little.
    EXPECT_GE(tiers, 4);
    EXPECT_EQ(countEggs(), eggs);
}

TEST_F(EventRulesTest, GoesOnWhereThePlayerLeftItUntilItIsOver) {
    const auto startAgain = [&](const std::function<void(Json&)>& change = {}) {
        KnowAnswers(DataFolder(), {"hc_event_3_lanterns"}, change);
        // Start is given no level, unlike StartUp in the fixture, so the game itself has to find
        // the place where the player was.
        Start();
        Run(4);
        return Here();
    };
    PlayEarlier([&] {
        OpenCamp();
        Events::EnterEvent();
        Run(4);
        Game::SavePlace();
    });
    PlayEarlier([&] { EXPECT_EQ(startAgain(), "Level_Event_Lanterns_7"); });
    // The same event now names another level. The place that was saved belongs to the old one, so
    // no level is opened.
    const auto isNextRound = [](Json& variables) {
        variables["data"]["CustomParameters"]["levelName"] = "Level_Event_Lanterns_8";
    };
    PlayEarlier([&] { EXPECT_EQ(startAgain(isNextRound), ""); });
    // Fifteen days go past the fourteen the event has, and the answer says that it is over too.
    engine::Clock::Advance(engine::TimeSpan::FromDays(15));
    const auto isOver = [](Json& variables) { variables["data"]["EndDateTimestamp"] = 1000; };
    PlayEarlier([&] { EXPECT_EQ(startAgain(isOver), ""); });
}

TEST_F(EventRulesTest, APackThatIsPaidWhenTheEventIsGoneComesOnceLater) {
    const auto notes = DataFolder() / "notes";
    PlayEarlier([&] {
        OpenCamp();
        engine::Files::Write(notes, std::to_string(Gems() + 40));
        Billing::TryMakePurchase(*PremiumCurrencyPackDefinition::GetDefinitionById("event_offer_small"));
        // The event disappears right after the purchase, before the pack has been handed out.
        // Until the event is back, the gems must stay as they were.
        Events::HandleEventResponseJson("{}");
        Run(4);
        EXPECT_EQ(std::to_string(Gems() + 40), engine::Files::Read(notes));
    });
    // The first start must bring the 40 gems. The second has the same answer and must not bring
    // them again.
    for (int start = 0; start < 2; ++start) {
        PlayEarlier([&] {
            OpenCamp();
            Run(8);
            EXPECT_EQ(std::to_string(Gems()), engine::Files::Read(notes));
        });
    }
}

TEST_F(EventRulesTest, APackThatIsPaidAfterTheEventsEndHoldsWhatThePlayerSaw) {
    const auto notes = DataFolder() / "notes";
    const auto count = [] { return std::to_string(Gems()) + " " + std::to_string(Count("Dragon_Star_0")); };
    PlayEarlier([&] {
        OpenCamp([](Json& variables) { variables["data"]["CustomParameters"]["eventOffers"].erase(1); });
        // What the player should have in the end: 40 more gems and one Dragon_Star_0. It is noted
        // before the purchase, while the offer is as the player sees it.
        engine::Files::Write(notes, std::to_string(Gems() + 40) + " 1");
        // The store is told to answer late, and this part ends a second after the press, so the
        // payment is settled only in the next one.
        platform::LocalStore::Next({platform::LocalStore::Behaviour::Late, 100});
        VGEventOfferManager::ShowOffers();
        Run(0.5f);
        Press("Buy");
        Run(1);
    });
    const auto isWithdrawn = [](Json& variables) { variables["data"]["EndDateTimestamp"] = 1000; };
    OpenCamp(isWithdrawn);
    Run(8);
    EXPECT_NE(count(), engine::Files::Read(notes)); // it may come back
    engine::Clock::Advance(engine::TimeSpan::FromDays(15));
    // The event can no longer return after fifteen days. The pack is then given with the contents
    // noted above, although the answer now says the event has ended.
    Run(21);
    EXPECT_EQ(count(), engine::Files::Read(notes));
    EXPECT_EQ(Count("Life_Orb_4_Root"), 1); // it was for the event's level
}

TEST_F(EventRulesTest, DensPlayWithoutThosePlayersWhoHaveNone) {
    // The answer turns the event into a competition of dens, and this player has no den. The event
    // is still known, but the player has no permission, and the dialog opens without a button to
    // play.
    OpenCamp([](Json& variables) {
        variables["data"]["CustomParameters"]["competition"] = {{"pt", 3}, {"rwl", 1000}};
    });
    ASSERT_TRUE(Events::GetCurrentEvent());
    EXPECT_FALSE(Events::HasPermission());
    EXPECT_FALSE(Events::GetEventSaveDataForCurrentEvent()->m_hasEventStartedBeenShown);
    EventPopups::OpenEvent();
    Run(0.5f);
    EXPECT_TRUE(PopupManager::CurrentDialog());
    EXPECT_FALSE(IsSeen("Play"));
}

TEST_F(EventRulesTest, WhatADenHasWonIsClaimedWhenItIsSeenAndOnlyOnce) {
    OpenCamp();
    SaveData_Event& record = *Events::GetEventSaveDataForCurrentEvent();
    // Marks the result as not yet claimed, so that the first showing is the one that pays.
    record.m_hasUserClaimedEndOfCompetitionNotification = false;
    DenResults::Event results;
    // One of the three names is no known kind and must be passed over without stopping the rest,
    // so exactly two chests are expected.
    results.ScoreRewards = {"Chest_1", "Nothing"};
    results.RankRewards = {"Chest_2"};
    const int before = Count("Chest_1") + Count("Chest_2");
    for (int showing = 0; showing < 2; ++showing) {
        // Both showings get the same results. The second must therefore know that they were
        // claimed: it has no button to take them, and the number of chests stays at two more than
        // before.
        PopupManager::Show(std::make_shared<Event_EndOfCompetitionPopupDefinition>(record.m_eventId, results),
                           PopupAdditionMode::STACK);
        Run(1);
        if (showing == 0) Picture("event_den_prizes.png");
        EXPECT_EQ(IsSeen("BT_Okay"), showing == 0);
        PopupManager::CloseAll();
        EXPECT_EQ(Count("Chest_1") + Count("Chest_2"), before + 2);
    }
}

} // namespace
} // namespace game
