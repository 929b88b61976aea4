/*
 * Plays dens, their chest and the wishing well through the running game against its local server,
 * with a player whose den has no other member. A test first changes what the server serves, then
 * opens the camp and gets a den, and earns points by creating dragons or by reporting merges.
 * Points go from the save's share still to be told to its share already told, and several tests
 * cut answers or move the clock between those two steps to see that the sum stays right. Served
 * changes are made before the camp is opened, and Comes waits for what the server brings about.
 */
#include "board/GameActionHandler.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "engine/object/Object.h"
#include "features/events/EventPopups.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/VGNakamaCompetition.h"
#include "features/events/offers/EventEnd.h"
#include "features/events/well/Component_WishingWell.h"
#include "features/events/well/VGEventWishingWell.h"
#include "features/social/dens/DenResults.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/Leaderboard.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestConfigManager.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "features/social/dens/chest/DenChestState.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/server/LocalServer.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/ServedGame.h"
#include "tests/features/CountThings.h"
#include "texts/Localization.h"

namespace game {
namespace {

using DenService = VGNakamaGroupService;
using Points = DenChestPointSystem;
using engine::Json;
using engine::TimeSpan;
using engine::Clock::Advance;
using platform::LocalServer::Next;

// On the game's own server, where nobody else is.
class DenOfOneTest : public ServedGameTest {
protected:
    // Turns a promise into a plain value for a test: it waits through Comes until the promise is
    // settled and only then reads the value. T follows from the promise, or is named by the
    // caller.
    template <class T> T Ask(const engine::Promise<T>& question) {
        EXPECT_TRUE(Comes([&] { return question.IsSettled(); }));
        return question.Value();
    }
    // Brings the game to where most tests begin: camp open, group service initialized, a den of
    // his own and the chest's config loaded. The last wait matters because tests ask for the time
    // left or the threshold right afterwards.
    void OpenWithDen() {
        OpenCamp();
        // Creating the instance is part of the condition, so it is asked for again at each check
        // until the group service reports that it is initialized.
        EXPECT_TRUE(Comes([] {
            DensUI::CreateInstanceIfNotExists();
            return DenService::IsInitialized();
        }));
        // In a second session the den of the first is still there, and founding is skipped. That
        // lets a test call this both inside PlayEarlier and after it without losing the den or its
        // points.
        if (!DenService::MyGroup()) {
            EXPECT_TRUE(Ask(VGServices::GetFriendService()->SetProfileInfo("Moon", "Profile_picture_3")));
            EXPECT_EQ(Ask<RpcResponseCode>(DenService::CreateGroupAsync(
                          {.Name = "Moonmeadow", .Desc = "Quiet", .Language = "en"})),
                      RpcResponseCode::Success);
        }
        EXPECT_TRUE(Comes(DenChestConfigManager::IsConfigLoaded));
    }
    // Lowers the dragon power that dens ask for to 1, so a test that opens the panel can do with a
    // small dragon and needn't earn many chest points on the way.
    void UnlockDensEarly() {
        Serve("hc_dens", [](Json& dens) { dens["variables"]["dp_threshold"] = 1; });
    }
    // Makes the wishing well the event that runs, from now on for 28 days. Tests that move the
    // clock by 28 days count on this length.
    void ServeWell() {
        Serve("hc_event_1_wishing_well", [](Json& event) {
            event["days"] = {0, 28};
            // Dragon power is asked for in two places, the condition for being served and the
            // event's own parameters. Both are lifted, since either could keep a new camp out.
            event["when"].erase("dragon_power");
            Json& data = event["variables"]["data"];
            // Teaser and start fall on the same moment, so the event can be entered at once
            // instead of only being announced.
            for (const char* time : {"TeaserStartDateTimestamp", "StartDateTimestamp"}) data[time] = "+0d";
            data["EndDateTimestamp"] = "+28d";
            data["CustomParameters"]["dragonPowerThreshold"] = 0;
        });
        // The other events now ask for a million dragon power, which no test reaches, so neither
        // can take the place of the well as the current event.
        for (const char* other : {"hc_event_2_camp_fire", "hc_event_3_lanterns"})
            Serve(other, [](Json& event) { event["when"]["dragon_power"] = 1'000'000; });
    }
    // Puts dragons straight into free cells, which earns chest points without any merging. Tests
    // that want to stay below the chest's eligibility pass Dragon_Crimson_2 instead of the default
    // kind.
    static void Hatch(int dragons, const std::string& kind = "Dragon_Crimson_4") {
        for (int i = 0; i < dragons; ++i) DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
    }
    // Waits until no points are left to tell. Zero also holds before anything was earned, so a
    // test that must know that points have arrived looks at the score as well.
    bool IsAllTold() {
        return Comes([] { return DenChestState::Saved.m_pointsToTell == 0; });
    }
    // Reads the save's own account of what the server has confirmed; it doesn't ask the server.
    static int PointsOnServer() { return DenChestState::Saved.m_pointsTold; }
    void OpenDens(DensPanelType panel) {
        Run(1);
        // Closing one popup can let the next one come up, and a cinematic ends only as time
        // passes. So the loop goes on until neither is there, or the panel would open beneath
        // them.
        while (PopupManager::CurrentDialog() ||
               VGCinematicController::IsInCinematic()) { // the day's other news
            PopupManager::CloseAll();
            Run(1);
        }
        DensUI::OpenMainPanel(panel);
        Run(1);
    }
};

// Two sessions share one save. The first ends after the server took the second dragon's points but
// before the game learned of it, so the second session must neither drop them nor add them again.
TEST_F(DenOfOneTest, PointsAreNeitherLostNorCountedTwiceWhateverIsCutOrKilled) {
    int earned = 0;
    PlayEarlier([&] { // the server has heard, but the game doesn't know
        OpenWithDen();
        Hatch(1);
        EXPECT_TRUE(Comes([] { return Points::GetMyChestScore() > 0; }));
        EXPECT_TRUE(IsAllTold());
        // With cutAfter 0 the server still carries out the call, but its answer is lost. It stays
        // so for the rest of this session, so the points remain marked as untold in the save.
        Next("/social/write_record", {.cutAfter = 0, .times = platform::LocalServer::k_always});
        Hatch(1);
        const auto hasAsked = [] {
            const auto calls = platform::LocalServer::Calls();
            // The first dragon's points took at least one call, so the second dragon's are waited
            // for by the number of calls; the game's own state can't show that they arrived.
            return std::ranges::count(calls, "POST /social/write_record") >= 2;
        };
        EXPECT_TRUE(Comes(hasAsked));
    });
    Next("/social/group_users", {.cutAfter = 0, .times = platform::LocalServer::k_always});
    OpenWithDen(); // and the list of its members never comes
    EXPECT_TRUE(IsAllTold());
    earned = int(Points::GetMyChestScore());
    // Both dragons are of one kind and bring the same points, so the sum must be even and half of
    // it is one dragon.
    EXPECT_EQ(earned % 2, 0);
    EXPECT_EQ(PointsOnServer(), earned);
    Hatch(1);
    EXPECT_TRUE(Comes([&] { return Points::GetMyChestScore() > earned; }));
    // With 10 points a dragon, earned is 20 and the third makes it 20 / 2 * 3 = 30. Had one been
    // counted twice, earned would be 30 and the score 40, not the 45 expected here; had one been
    // lost, 10 would lead to 20, not 15.
    EXPECT_EQ(Points::GetMyChestScore(), earned / 2 * 3);
}

// Follows one chest through its stages: awaited, not yet eligible, filling, ready, taken into the
// camp and opened. Taking makes it a thing on the board, and opening uses that thing up.
TEST_F(DenOfOneTest, ItsChestLiesInTheCampAndOpensOnce) {
    UnlockDensEarly();
    OpenWithDen();
    Hatch(2, "Dragon_Crimson_2");
    // As long as the result of an earlier event is expected, the page says that a chest is
    // awaited.
    DenChestState::ExpectedEndId = "the last one";
    OpenDens(DensPanelType::Chest);
    EXPECT_EQ(TextOf("Words"), Localization::Translate("Dens/Chest_Awaited"));
    Pictures("dens_chest_eligibility");
    DensUI::CloseMainPanel();
    Hatch(3);
    Run(1);
    Picture("dens_points.png");
    EXPECT_TRUE(Comes(Points::DidUserPassEligibility));
    OpenDens(DensPanelType::Chest);
    Pictures("dens_chest_progress");
    Press("Top/Info");
    Run(1);
    Pictures("dens_chest_info");
    PopupManager::CloseAll();
    DensUI::CloseMainPanel();
    Run(1);
    Hatch(9);
    // Nothing is left to tell before the clock jumps, so this chest doesn't hang on a late report.
    // PointsOfTheLastMomentCountForTheChest covers that case.
    EXPECT_TRUE(IsAllTold());
    Advance(TimeSpan::FromDays(7));
    EXPECT_TRUE(Comes(VGDenUtils::DoesUserHaveClaimableDenChest));
    // The name is worked out before Take is pressed, because afterwards there is no claimable
    // level left to derive it from.
    const std::string kind = VGDenUtils::GetDenChestPrefabName(DenChestState::ClaimableLevel, false);
    OpenDens(DensPanelType::Chest);
    Pictures("dens_chest_ready");
    DenService::OnRemovedFromGroup(DenService::MyGroup()->Id); // it is his all the same
    OpenDens(DensPanelType::Chest);
    Press("Take");
    Run(1);
    PopupManager::CloseAll();
    DensUI::CloseMainPanel();
    Run(1);
    EXPECT_EQ(CountThings(kind), 1);
    EXPECT_FALSE(VGDenUtils::DoesUserHaveClaimableDenChest());
    DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind)).front()->Tapped();
    Run(1);
    Pictures("dens_chest_open");
    Game::NoPurchaseModeOn = true; // takes no prize away
    Press("Normal/Open");
    Run(1);
    EXPECT_EQ(CountThings(kind), 0);
}

// Points earned before the end but told after it still belong to the event that has ended.
TEST_F(DenOfOneTest, PointsOfTheLastMomentCountForTheChest) {
    OpenWithDen();
    // The dragons hatch with two seconds left, and the jump of four seconds below then lands about
    // two seconds past the end.
    Advance(DenChestEventManager::TimeLeft() - TimeSpan::FromSeconds(2));
    Hatch(3);
    EXPECT_TRUE(Comes([] { return Points::DidUserPassEligibility(); }));
    Advance(TimeSpan::FromSeconds(4)); // it has ended, and the server hears of them only now
    EXPECT_TRUE(IsAllTold());
    // Moves the clock on from the end, so that the event can be settled with the late points in
    // it.
    Advance(TimeSpan::FromMinutes(1));
    EXPECT_TRUE(Comes(VGDenUtils::DoesUserHaveClaimableDenChest));
}

// The result of a full chest can reach the game over the chat line or through the list of
// notifications. Both fail here, so the chest has to come from a later question.
TEST_F(DenOfOneTest, TheChestComesThoughNobodyAnsweredWhenItWasFull) {
    OpenWithDen();
    Hatch(3);
    EXPECT_TRUE(Comes(Points::DidUserPassEligibility));
    EXPECT_TRUE(IsAllTold());
    // The rule is set before the line is dropped; the other way round, a quick reconnect could
    // succeed and bring the result after all.
    Next("/social/listen", {.cutAfter = 0, .times = platform::LocalServer::k_always});
    VGDensChat::DisconnectFromChat();
    Next("/social/notifications", {.cutAfter = 0, .times = 3});        // with its repeats
    Advance(DenChestEventManager::TimeLeft() + TimeSpan::FromDays(2)); // the next one runs
    EXPECT_TRUE(Comes(VGDenUtils::DoesUserHaveClaimableDenChest));
}

TEST_F(DenOfOneTest, BetweenTwoChestsThePageSaysThatOneWillCome) {
    UnlockDensEarly();
    OpenWithDen();
    Hatch(1, "Dragon_Crimson_2");
    // One minute past the end lies in the gap between two events, where the config is loaded but
    // has no current event. The page has to tell this from a config that hasn't come yet.
    Advance(DenChestEventManager::TimeLeft() + TimeSpan::FromMinutes(1));
    EXPECT_TRUE(Comes([] { return !DenChestConfigManager::GetCurrentEventData(); }));
    OpenDens(DensPanelType::Chest);
    Run(12); // longer than it waits for the server
    EXPECT_EQ(TextOf("Face/Note"), Localization::Translate("Dens/Chest_NoEvent"));
}

TEST_F(DenOfOneTest, TipsOfTheChestComeOnlyWhereItIsSeen) {
    // The cast gives null when no popup is open or when the open one isn't a tip, so both cases
    // count as not shown.
    const auto isShown = [](const char* tip) {
        const auto shown = std::dynamic_pointer_cast<TomeTipDefinition>(PopupManager::CurrentDefinition());
        return shown && shown->Data->ID == tip;
    };
    UnlockDensEarly();
    OpenWithDen();
    Hatch(1, "Dragon_Crimson_2");
    OpenDens(DensPanelType::Members);
    // Tips are turned on only after the Members page is open. So it is the change to the Chest
    // page, not the opening of the panel, that has to bring the tip.
    Game::TutorialOn = true;
    DensUI::ShowMainPanel(DensPanelType::Chest);
    EXPECT_TRUE(Comes([&] { return isShown("Den_Chest_Eligibility"); }));
    PopupManager::CloseAll();
    DensUI::CloseMainPanel();
    Hatch(3);
    EXPECT_TRUE(Comes(Points::DidUserPassEligibility));
    Run(1);
    PopupManager::CloseAll(); // a tip of the camp
    Run(1);
    // Eligibility was passed in the camp, but the tip about it must wait until the chest's page is
    // opened.
    EXPECT_FALSE(isShown("Den_Chest_InProgress"));
    OpenDens(DensPanelType::Chest);
    EXPECT_TRUE(isShown("Den_Chest_InProgress"));
}

// The server tells them until it hears that they are settled.
TEST_F(DenOfOneTest, EachChestIsGivenOnceAndByItsOwnLevels) {
    OpenWithDen();
    SaveData_DenChest& saved = DenChestState::Saved;
    // A score of 20 reaches all three of these levels, while by the levels of the running event it
    // reaches 2. The level therefore shows which set of thresholds was used.
    saved.m_thresholdsBefore = {5, 5, 5}; // an event that ended before the one that runs began
    DenChestState::FirstDenId = DenService::MyGroup()->Id;
    // A leaderboard's id is the event's id with this ending, so a result can be matched to its
    // event. One that starts with "before" doesn't match the running event and belongs to the
    // earlier one.
    const std::string current = saved.m_eventId + "-pvpg-301";
    // Hands a result to DenResults as the server would send it: the den under "d" and the members'
    // records under "r". The player's own score is always 20; the second record varies.
    const auto hear = [](const std::string& leaderboard, const Json& ofAnother) {
        const Json mine{
            {"score", 20}, {"owner_id", VGDenUtils::GetMyUserId()}, {"leaderboard_id", leaderboard}};
        DenResults::Hear({.code = int(VGNakamaCompetitionApi::NotificationCode::CompetitionEnd_DenChest),
                          .content = engine::JsonText(
                              {{"d", DenService::MyGroup()->Id}, {"r", Json::array({mine, ofAnother})}})});
    };
    // A score that is text instead of a number. Such a record of somebody else must not keep the
    // player from his own chest.
    const Json damaged{{"score", "many"}};
    // Empties both sets of levels and keeps them aside, so the first message arrives while no
    // level can be worked out. It must not be marked as settled, since the same message gives
    // level 3 once the levels are back.
    const auto levels = std::exchange(saved.m_thresholdsBefore, {});
    const auto currentLevels = std::exchange(saved.m_thresholds, {});
    hear("before-pvpg-301", damaged); // a new game on a device that had another doesn't know them yet
    saved.m_thresholdsBefore = levels;
    saved.m_thresholds = currentLevels;
    hear("before-pvpg-301", damaged);
    EXPECT_EQ(DenChestState::ClaimableLevel, 3);
    EXPECT_TRUE(VGDenUtils::ShouldShowLeaveBlockPopup()) << "he plays for the next one already";
    // Both results are heard twice, the older one after the newer. If the older one were taken
    // again, level 3 would become claimable anew and the next message would push a second
    // DenChest_3 into the camp, which the count below would show.
    for (int i = 0; i < 2; ++i) {
        hear(current, {{"score", 20}, {"owner_id", "another"}});
        EXPECT_EQ(DenChestState::ClaimableLevel, 2);
        hear("before-pvpg-301", damaged);
    }
    Run(1);
    EXPECT_EQ(CountThings("DenChest_3"), 1) << "it made room for the next";
}

TEST_F(DenOfOneTest, AnotherGameOnThisDeviceFillsTheChestToo) {
    OpenWithDen();
    Hatch(1);
    EXPECT_TRUE(Comes([] { return Points::GetMyChestScore() > 0; }));
    // Restoring an empty record leaves the chest as in a game that has never had one, while the
    // server still holds what this player told it earlier.
    PlayerFile::All().at(SaveData_DenChest::FileID).Restore({});
    EXPECT_TRUE(Comes(DenChestConfigManager::IsConfigLoaded));
    // Read only after the restore, so the check measures what the new dragon adds and not what the
    // fresh record begins with.
    const std::int64_t before = Points::GetMyChestScore();
    Hatch(1);
    EXPECT_TRUE(Comes([&] { return Points::GetMyChestScore() > before; }));
    EXPECT_TRUE(IsAllTold());
    EXPECT_TRUE(Points::DidUserPassEligibility());
}

// Earlier versions kept the chest in the device's key-value store.
TEST_F(DenOfOneTest, WhoUpdatesDuringAnEventKeepsWhatHeHasWon) {
    OpenWithDen();
    const std::string event = DenChestConfigManager::GetCurrentEventData()->DenChestEventID;
    const std::string prefix = "halcyra_den_chest_event_";
    IPersistencyService& store = *VGServices::GetDB();
    // The old keys have to be written before the record is restored as empty, because it is that
    // restore which makes the game look for them. They name the running event, so the levels and
    // points count for it.
    store.SetString(prefix + "event_complete_communication_last_event_id", event);
    // The levels were kept as a list in text. Its first number, 12, is the one that
    // GetEligibilityThreshold gives back below.
    store.SetString(prefix + "den_chest_thresholds", "[12,25]");
    store.SetString(prefix + "transient_points_event_id", event + ".group");
    store.SetInt(prefix + "transient_points", 7);
    PlayerFile::All().at(SaveData_DenChest::FileID).Restore({}); // there was no such record
    EXPECT_EQ(DenChestConfigManager::GetEligibilityThreshold(), 12);
    Leaderboard told("");
    told.UpdateRecord({.OwnerId = VGDenUtils::GetMyUserId(), .Score = 9});
    Points::OnLeaderboardListed(told); // of which the seven are no part
    // The leaderboard's 9 are points the server knows, and the 7 from the old store were never
    // told. The player sees both, 16 in all.
    EXPECT_EQ(Points::GetMyChestScore(), 9 + 7);
}

// Points that could not be confirmed before the event ended are added to the player's own progress
// at the end, so that his prizes don't depend on the server.
TEST_F(DenOfOneTest, PrizesOfAnEventAreWonThoughItsServerNeverHeard) {
    ServeWell();
    UnlockDensEarly();
    OpenWithDen();
    EXPECT_TRUE(Comes([] { return VGEventManager::HasPermission(); }));
    VGEventManager::EnterEvent();
    EXPECT_TRUE(Comes(VGEventManager::IsPlayerInEventLevelAndEventIsPlayable));
    VGEventManager::RaiseScoreTo(60); // from here on the server counts
    Next("/social/write_record", {.cutAfter = 0, .times = platform::LocalServer::k_always});
    DrawnObject* made = DrawnObject::CreateInFreeCell("Grass_5", ItemSource::Untracked, {});
    Run(1);
    // The id is kept because after 28 days the event is no longer the current one, and EventEnd
    // finds its record by this id.
    const std::string event = VGEventManager::GetCurrentEvent()->EventId();
    GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, made, 5);
    Run(5);
    const SaveData_Event* record = EventEnd::Find(event);
    // Copied as a number, since the record itself is set back to zero when the event ends. Until
    // then progress stays at 60 and the new points wait apart from it.
    const int untold = record->m_pointsToTell;
    EXPECT_GT(untold, 0);
    EXPECT_EQ(record->m_eventProgress, 60);
    Advance(TimeSpan::FromDays(28));
    EXPECT_TRUE(Comes([&] { return EventEnd::Find(event)->m_eventProgress == 60 + untold; }));
    EXPECT_EQ(EventEnd::Find(event)->m_pointsToTell, 0);
}

// The game is killed after a wish was paid for with gems but before it was granted. The debt is in
// the save, so the next session must fulfil it without charging again.
TEST_F(DenOfOneTest, AWishIsPaidForOnceAndComesThoughTheGameIsKilled) {
    ServeWell();
    UnlockDensEarly();
    const auto enter = [&] {
        OpenWithDen();
        EXPECT_TRUE(Comes([] { return VGEventManager::HasPermission(); }));
        VGEventManager::EnterEvent();
        EXPECT_TRUE(Comes(VGEventManager::IsPlayerInEventLevelAndEventIsPlayable));
    };
    PlayEarlier([&] {
        enter();
        VGEventManager::RaiseScoreTo(60); // so the server grants the wishes
        Next("/social/write_record", {.cutAfter = 0, .times = platform::LocalServer::k_always});
        EXPECT_EQ(Gems(), 200);
        // The callback says how many coins are handed over. Two are not enough for a wish, so they
        // are kept and the gems that follow pay for a whole wish by themselves.
        EXPECT_TRUE(VGEventWishingWell::PayCoins([] { return 2; }));
        EXPECT_TRUE(VGEventWishingWell::PayGems());
        // While one wish is owed a second payment is refused, so two quick presses cost only once.
        EXPECT_FALSE(VGEventWishingWell::PayGems());
        Run(5);
        EXPECT_TRUE(VGEventWishingWell::IsWishOwed());
    });
    enter();
    EXPECT_TRUE(Comes([] { return VGEventWishingWell::ActiveGoal() && !VGEventWishingWell::IsWishOwed(); }));
    // If a wish cost 50 gems, 150 would be left of the 200; a second charge after the restart
    // would leave 100.
    EXPECT_EQ(Gems(), 200 - VGEventWishingWell::CurrentConfig()->WishCostGems);
    EXPECT_EQ(VGEventWishingWell::CoinsPaid(), 2); // for the next one
    EXPECT_EQ(VGEventManager::GetCurrentEventCurrency(), 60);
    DenService::OnRemovedFromGroup(DenService::MyGroup()->Id);
    EXPECT_FALSE(VGEventWishingWell::PayGems()); // nobody would grant it
    EXPECT_TRUE(Comes([] { return Game::OnAWorldMap(); }));
}

// Goes through the whole well in one game: wishes for coins, gems and a frog, points for fitting
// merges, the plinth's offer, and the den's score after the last prize.
TEST_F(DenOfOneTest, ItsWellGrantsWishesAndTheServerCountsTheirPoints) {
    ServeWell();
    UnlockDensEarly();
    OpenWithDen();
    EXPECT_TRUE(Comes([] { return VGEventManager::HasPermission(); }));
    Hatch(1, "Dragon_Crimson_2");
    OpenDens(DensPanelType::Events);
    Pictures("dens_events");
    DensUI::CloseMainPanel();
    Run(2);
    Picture("dens_camp.png");
    Press("People/Dens");
    Run(1);
    EXPECT_TRUE(DensUI::IsPanelOpen());
    DensUI::CloseMainPanel();
    Run(1);
    EventPopups::OpenEvent();
    Run(1);
    Pictures("den_event");
    Press("Den");
    Run(1);
    Pictures("den_event_info");
    PopupManager::CloseAll();
    VGEventManager::EnterEvent();
    EXPECT_TRUE(Comes(VGEventManager::IsPlayerInEventLevelAndEventIsPlayable));
    Run(2);
    PopupManager::CloseAll();
    Run(1);
    Pictures("well_no_coin");
    for (int i = 0; i < 4; ++i) DrawnObject::CreateInFreeCell("Event_WW_Coin", ItemSource::Untracked, {});
    Run(1);
    Picture("well_coins.png");
    Press("Pay/Give");
    EXPECT_TRUE(Comes([] { return VGEventWishingWell::ActiveGoal() != nullptr; }));
    EXPECT_EQ(CountThings("Event_WW_Coin"), 1); // it costs three
    Run(3);
    Pictures("well_wish");
    Press("Goals/WishingWell"); // the card beside the board
    Run(1);
    Pictures("well_popup");
    PopupManager::CloseAll();
    Run(1);
    // The mark at the well stands for a wish that hasn't been looked at. Opening its card above
    // has cleared it, and the next wish must bring it back.
    const auto isNew = [] { return Component_WishingWell::Instance()->exclamation->IsActive(); };
    EXPECT_FALSE(isNew());
    Press("Pay/Gems"); // another one, at once
    Run(1);
    Press("Confirm");
    Run(3);
    EXPECT_TRUE(isNew());

    // What fits the wish brings more; the server counts from 50 points on.
    const std::string wished = VGEventWishingWell::ActiveGoal()->ActionIcon;
    DrawnObject* made = DrawnObject::CreateInFreeCell(wished, ItemSource::Untracked, {});
    Run(0.5f);
    const int level = made->Definition->ItemLevel;
    // The expected sum is worked out from the same config that the game uses, by level and goal.
    // With 20 points a merge, three rounds would reach 60, which lies beyond the 50 from which the
    // server counts.
    const auto well = VGEventWishingWell::CurrentConfig();
    int points = 0;
    while (points < 60) {
        GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, made, 5);
        points += well->TryGetPoints(level, VGEventWishingWell::Config::Merge5Goal);
    }
    EXPECT_TRUE(Comes([&] { return VGEventManager::GetCurrentEventCurrency() == points; }));
    // He is alone in the den, so its score must equal his own, including the points earned before
    // the server began to count.
    EXPECT_TRUE(Comes([&] { return VGNakamaCompetition::MyGroupScore() == points; }));

    // A frog lets the player choose, and only then it is gone. The server grants this wish.
    const std::string before = VGEventWishingWell::ActiveGoal()->GoalId;
    DrawnObject::CreateInFreeCell("Event_WW_Frog", ItemSource::Untracked, {});
    Run(1);
    PopupManager::CloseAll();
    Run(1);
    Press("Pay/Give");
    Run(1);
    Pictures("well_choice");
    Press("Cancel");
    Run(1);
    EXPECT_EQ(CountThings("Event_WW_Frog"), 1);
    Press("Pay/Give");
    Run(1);
    Press("Choose");
    EXPECT_TRUE(Comes([&] {
        const auto wish = VGEventWishingWell::ActiveGoal();
        return wish && wish->GoalId != before;
    }));
    EXPECT_EQ(CountThings("Event_WW_Frog"), 0);
    // A wish that is chosen must leave the score alone; only merges raise it.
    EXPECT_EQ(VGNakamaCompetition::MyGroupScore(), points);
    Run(3);
    Picture("well_second_wish.png");

    // The plinth sells what fits the wish, once there is enough land.
    const Board::Cells land = Board::Instance()->DeadCells();
    for (Cell* cell : land) cell->TryInstantHeal();
    Run(2);
    PopupManager::CloseAll();
    Run(2);
    Pictures("well_boon");
    DrawnObject* plinth = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("BoonPlinth")).front();
    // Name, number and gems are taken down now, because the wish ends while the question is still
    // open. What was offered must be delivered all the same.
    const std::string boon = VGEventWishingWell::ActiveGoal()->ShoppableItem;
    const int had = CountThings(boon), gems = Gems();
    plinth->Tapped();
    Run(1);
    Pictures("well_boon_question");
    VGEventWishingWell::Begin(*VGEventManager::GetEventSaveDataForCurrentEvent(), "", 0); // the wish is over
    Run(1);
    Press("Confirm");
    Run(1);
    EXPECT_EQ(CountThings(boon), had + 1);
    EXPECT_LT(Gems(), gems);

    // The den counts on when the player has won all prizes of his own.
    DrawnObject* merged = DrawnObject::CreateInFreeCell(wished, ItemSource::Untracked, {});
    const VGEventDefinition& event = *VGEventManager::GetCurrentEvent();
    while (event.GetEventProgress(points).level < event.GetMaxLevel()) points += 100;
    // By now points has grown in steps of 100 until it stands for the last level, so the player
    // himself has nothing more to win.
    VGEventManager::RaiseScoreTo(points);
    GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, merged, 5);
    EXPECT_TRUE(Comes([&] { return VGNakamaCompetition::MyGroupScore() > points; }));
    const auto counted = VGNakamaCompetition::MyGroupScore();
    GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, merged, 5);
    EXPECT_TRUE(Comes([&] { return VGNakamaCompetition::MyGroupScore() > counted; }));
}

// A failed answer is not a refusal. The permission he already has must outlast it, also when a
// second question is asked while the first is still open.
TEST_F(DenOfOneTest, AnAnswerThatNeverCameTakesNoPermissionAway) {
    ServeWell();
    UnlockDensEarly();
    OpenWithDen();
    EXPECT_TRUE(Comes([] { return VGEventManager::HasPermission(); }));
    const auto asked = [] {
        const auto calls = platform::LocalServer::Calls();
        return std::ranges::count(calls, "POST /social/rpc/comp_reg2");
    };
    const auto before = asked();
    Next("/social/rpc/comp_reg2", {.delay = 0.5f, .says = engine::HttpReply{500, ""}});
    VGEventManager::AskForPermission();
    // Waits until the first question has reached the server, so that the failing answer belongs to
    // it and not to the second one.
    EXPECT_TRUE(Comes([&] { return asked() > before; }));
    VGEventManager::AskForPermission();
    AwaitAnswers(1000);
    Run(0.1f);
    EXPECT_TRUE(VGEventManager::HasPermission());
}

// An unconfirmed report belongs to the save it was earned in. After another save has taken its
// place, repeats or late answers must not credit it there.
TEST_F(DenOfOneTest, PointsOfASaveThatWasReplacedStayWithIt) {
    ServeWell();
    UnlockDensEarly();
    OpenWithDen();
    EXPECT_TRUE(Comes([] { return VGEventManager::HasPermission(); }));
    VGEventManager::EnterEvent();
    EXPECT_TRUE(Comes(VGEventManager::IsPlayerInEventLevelAndEventIsPlayable));
    VGEventManager::RaiseScoreTo(60); // from here on the server counts
    Next("/social/write_record",
         {.says = engine::HttpReply{500, ""}, .times = platform::LocalServer::k_always});
    DrawnObject* made = DrawnObject::CreateInFreeCell("Grass_5", ItemSource::Untracked, {});
    Run(1);
    GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, made, 5);
    Run(2);
    SaveData_Event& record = *VGEventManager::GetEventSaveDataForCurrentEvent();
    // Takes the waiting points out of the record and checks that there were some. What is saved
    // next is therefore a game without them, which serves as the other save.
    EXPECT_GT(std::exchange(record.m_pointsToTell, 0), 0);
    VGSaveLoad::SavePlayerData(); // the other one knows nothing of them
    SaveEvents::Replaced();
    EXPECT_TRUE(Comes([] { return Game::OnAWorldMap(); }));
    // Zero times takes the failing rule away, so from here on a repeated report would succeed and
    // would show in the score.
    Next("/social/write_record", {.times = 0});
    for (int i = 0; i < 10; ++i) Run(1), AwaitAnswers(50);
    EXPECT_EQ(VGEventManager::GetCurrentEventCurrency(), 60);
}

} // namespace
} // namespace game
