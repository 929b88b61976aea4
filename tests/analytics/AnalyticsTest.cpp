/*
 * Checks the way of statistics from the game to a server that may not answer. Event records go
 * through a buffer backed by a file, which has to survive a kill, a torn line and a full disk
 * without losing or repeating a record. Session tests read that same kind of file back and judge
 * by the order of its records. The rest covers consent, common fields, retry pauses, frame rates,
 * milestones and the load breadcrumbs, mostly by comparing one string that gathers all that was
 * told, so that a repeated or misplaced entry fails as well.
 */
#include "analytics/AppsFlyerEvents.h"
#include "analytics/LoadFunnel.h"
#include "analytics/PerformanceReportingService.h"
#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "analytics/adapters/FrameControlledTaskManager.h"
#include "analytics/sdk/GAnalytics.h"
#include "assembly/StartUp.h"
#include "data/InnerMetrics.h"
#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/store/Files.h"
#include "features/events/LiveEventDocument.h"
#include "persistence/keyvalue/PersistencyService.h"
#include "persistence/keyvalue/PlayerPrefsAdapter.h"
#include "save/engine/PlayerFile.h"
#include "tests/GameTest.h"
#include "tests/HeardEvents.h"

#include <fstream>

using namespace game;
using engine::Json;
using engine::TimeSpan;

namespace {

// --- Records wait until they were accepted ---

struct EventBufferTest : GameTest {
    // Each Open() of a test works on this one path, so a second buffer stands for the next start
    // of the game.
    std::filesystem::path file = engine::Files::DataFolder() / "records";
    std::string sent;
    // Read at the moment of sending, so a test can change it while a buffer is open. While it is
    // false, a record is answered with a no and leaves no trace in sent.
    bool isOnline = true;
    EventBuffer Open() {
        return EventBuffer(file, [this](const std::string& record, const EventBuffer::Answer& answer) {
            if (isOnline) sent += Json::parse(record)["n"].dump();
            answer(isOnline);
        });
    }
    static std::string Record(int number) { return Json{{"n", number}}.dump(); }
};

// Record 1 is accepted at once, 2 to 4 are refused and stay in the file. The half line with 5 has
// to be dropped without harm to those before it, so the second buffer sends 2, 3 and 4, and a
// third finds nothing left.
TEST_F(EventBufferTest, KeepsWhatWasntAcceptedOverAKillAndSendsItOnceInItsOrder) {
    EventBuffer before = Open();
    before.Send(Record(1));
    isOnline = false;
    for (int number : {2, 3, 4}) before.Send(Record(number));
    std::ofstream(file, std::ios::app) << R"({"n":5,"d":{"the":"power went"})"; // in the middle of a line

    EventBuffer after = Open(); // the first was never closed
    EXPECT_TRUE(after.HasPendingEvents());
    isOnline = true;
    after.PostFirst();
    EXPECT_EQ(sent, "1234");
    EXPECT_FALSE(Open().HasPendingEvents());
}

TEST_F(EventBufferTest, KeepsAllWhenTheLastLineLacksItsEndOrTheDiskWasFull) {
    isOnline = false;
    Open().Send(Record(1));
    // Cuts off the last byte of the file. Record 2 is then appended by a new buffer and must not
    // run together with record 1 into one unreadable line.
    std::filesystem::resize_file(file, std::filesystem::file_size(file) - 1);
    Open().Send(Record(2));

    EventBuffer onFullDisk = Open();
    std::filesystem::remove(file);
    // Writes to /dev/full fail for lack of space. Records 3 and 4 must still reach the buffer that
    // is opened later on the same path.
    std::filesystem::create_symlink("/dev/full", file);
    onFullDisk.Send(Record(3));
    onFullDisk.Send(Record(4));

    EventBuffer after = Open();
    isOnline = true;
    after.PostFirst();
    EXPECT_EQ(sent, "1234");
}

TEST_F(EventBufferTest, ADamagedLineTakesNoOtherAway) {
    // Each "-" line counts as one acceptance, from the front. The two here cover record 1 and the
    // damaged line, which keeps its place in the count. Were it skipped, the second "-" would fall
    // on record 3 and nothing would be sent.
    engine::Files::Write(file, Record(1) + "\nnonsense\n" + Record(3) + "\n-\n-\n"); // two were accepted
    Open().PostFirst();
    EXPECT_EQ(sent, "3");
}

TEST_F(EventBufferTest, SendsAlsoWithoutAFile) {
    // A directory at the file's path makes it impossible to open a file there, so sending has to
    // work without one.
    std::filesystem::create_directories(file / "in its place");
    EventBuffer buffer = Open();
    buffer.Send(Record(1));
    buffer.Send(Record(2));
    EXPECT_EQ(sent, "12");
}

// --- Sessions ---

TEST_F(GameTest, AShortPauseGoesOnWithTheSessionAndALongOneBeginsAnother) {
    PersistencyService store(std::make_shared<PlayerPrefsAdapter>());
    store.Awake();
    GAConfig config;
    config.ApplicationId = "halcyraa";
    config.Endpoint = "http://127.0.0.1:1"; // nobody answers there, so all records wait in the file
    GAnalytics analytics(config, store);
    // The limit lies between the two pauses. After 200 seconds session 1 goes on and adds no
    // record, after 400 seconds session 2 begins with a login of its own.
    for (const int pause : {200, 400}) {
        analytics.EndSession();
        engine::Clock::Advance(TimeSpan::FromSeconds(pause));
        analytics.BeginSession();
    }
    analytics.TrackEvent("merge", {{"count", "3"}, {"nothing", std::nullopt}});

    std::string told;
    Json last;
    for (const std::string& line :
         engine::Files::ReadLines(engine::Files::DataFolder() / "vell_analytics_buffer")) {
        last = Json::parse(line);
        // One word for each record, its type and then its session's number: "l2" is the login of
        // session 2. After the loop, last holds the merge event.
        told += last["e"].get<std::string>() + last["s"]["i"].get<std::string>() + " ";
    }
    EXPECT_EQ(told, "i1 l1 c1 l2 c2 c2 "); // c: the login's details, then the merge
    EXPECT_EQ(last["d"]["ev"], "merge");
    EXPECT_EQ(last["p"]["count"], "3");
    // A parameter without a value is kept as a JSON null and not left out.
    EXPECT_TRUE(last["p"]["nothing"].is_null());
}

TEST_F(GameTest, AnInstallationIsToldOfOnceThereIsAService) {
    PersistencyService store(std::make_shared<PlayerPrefsAdapter>());
    store.Awake();
    // Starts analytics anew on the same store and gives the type of the first record, or "nothing"
    // if it doesn't record. Pending records are dropped before it returns, otherwise the next call
    // would read this one's first line.
    const auto first = [&](const char* endpoint) {
        GAConfig config;
        config.Endpoint = endpoint;
        GAnalytics analytics(config, store);
        if (!analytics.IsRecording()) return std::string("nothing");
        const auto file = engine::Files::DataFolder() / "vell_analytics_buffer";
        const std::string type = Json::parse(engine::Files::ReadLines(file).front())["e"];
        analytics.DropPendingEvents();
        return type;
    };
    // A start without an endpoint must not use up the installation: the first start with one still
    // tells "i", and the one after it a plain login.
    EXPECT_EQ(first(""), "nothing");
    EXPECT_EQ(first("http://127.0.0.1:1"), "i");
    EXPECT_EQ(first("http://127.0.0.1:1"), "l");
}

// --- Smaller things ---

TEST_F(GameTest, ANoToStatisticsHoldsOnThePlayersNextDevice) {
    SaveData_InnerMetrics saved;
    saved.MetricsOn = false;
    PlayerFile::All().at(SaveData_InnerMetrics::FileID).Restore(Export(saved));
    // Clears memory after the restore, so that a no which Restore may have left there can't be
    // what makes the check pass.
    InnerMetrics::Data() = {}; // the next start has yet to read its saves
    EXPECT_FALSE(Track::IsAllowed());
}

TEST_F(GameTest, AFieldThatFailsTakesNoOtherFromAnEvent) {
    // Constructing a field is enough for AddAll to find it. The failing one is made first, and its
    // exception must not keep the second from being added.
    static const CommonEventField s_bad("bad", []() -> std::string { throw engine::Error("no"); }, "a test");
    static const CommonEventField s_good("good", [] { return "yes"; }, "a test");
    StartUp("Level_Home");
    Run(2);
    VGAnalyticsHelper::EventFields fields;
    CommonEventField::AddAll("a test", fields);
    EXPECT_EQ(fields.GetOr("good", ""), "yes");
}

TEST(FrameControlledTaskManagerTest, TriesAfterLongerAndLongerPauses) {
    FrameControlledTaskManager tasks;
    std::string ticks;
    int tick = 0;
    // The comma makes the task note its tick and then return false, which asks for another try.
    tasks.Push("never done", [&] { return ticks += std::to_string(tick) + " ", false; });
    tasks.Push("done at once", [] { return true; });
    for (tick = 1; tick <= 200; ++tick) tasks.Update();
    // The gaps grow from 30 to 45 to 75 updates. The next is longer than 49, as no further try
    // falls within the 200.
    EXPECT_EQ(ticks, "1 31 76 151 ");
    EXPECT_EQ(tasks.Count(), 1u);
}

TEST(PerformanceReportingTest, GivesTheSecondsBeforeTheNewest) {
    PerformanceReportingService performance;
    EXPECT_EQ(performance.GetAverageFPS(2), ".00,.00");
    // Plays 25 seconds at 50 to 74 frames each. The tiny extra makes the frames of a second add up
    // to just over 1.0, so rounding can't push its end into the next one.
    for (int rate = 50; rate < 75; ++rate)
        for (int frame = 0; frame < rate; ++frame) performance.Update(1.0 / rate + 1e-12);
    // The newest second, at 74, is left to GetCurrentFPS, so three averages are those of 71, 72
    // and 73.
    EXPECT_EQ(performance.GetAverageFPS(3), "71.00,72.00,73.00");
    EXPECT_EQ(performance.GetCurrentFPS(), "74.000000");
}

TEST_F(GameTest, MilestonesAreToldOnceInAPlayersLife) {
    HeardEvents heard;
    AppsFlyerEvents::OnDragonPowerIncrease(31);
    // 31 already passed 15 and 30, so 71 adds just the milestone for 70.
    AppsFlyerEvents::OnDragonPowerIncrease(71);
    AppsFlyerEvents::OnLevelComplete("Level_Start_1");
    AppsFlyerEvents::OnLevelComplete("Level_Start_1");
    for (int chest = 0; chest < 5; ++chest) AppsFlyerEvents::OnChestOpenedWithGem();
    AppsFlyerEvents::OnSeasonBeaconIncrease(2);
    // The second Grinding entry has the same event name as the first and tells nothing. DenChest
    // is a new event, so the general attendance is told again, without a word about grinding.
    for (const auto type : {VGEventType::Grinding, VGEventType::Grinding, VGEventType::DenChest})
        AppsFlyerEvents::OnEventEntered(type, "event of " + engine::EnumName(type));
    EXPECT_EQ(heard.With(""), "event_15_dragon_power event_30_dragon_power event_70_dragon_power "
                              "event_level_1_complete event_chest_open5plus "
                              "season_beacon_1_completed season_beacon_2_completed "
                              "event_live_event_attendance event_grinding_event_attendance "
                              "event_live_event_attendance ");
    EXPECT_EQ(AppsFlyerEvents::AllNames().Size(), 63u);
}

TEST_F(GameTest, AStartTellsHowFarItCame) {
    HeardEvents heard;
    VGAnalyticsHelper::SendLoadEvent(LoadEventType::core_services_init);
    VGAnalyticsHelper::SendLoadEvent(LoadEventType::game_services_init);
    // Each step sets its own digit and keeps those set before. The 0 between the two ones belongs
    // to a step that wasn't reported.
    EXPECT_EQ(heard.With("breadcrumbs"), "load:0000000000000001 load:0000000000000101 ");
}

} // namespace
