/*
 * Plays moderation through whole games against a local server: a report, the pause that follows
 * from it, the word filter and the layout of the dialogs. In the longest part two players take
 * turns and the server's database carries the outcome from one to the other, so joining, reporting
 * and pausing must happen in that order. The parts about a paused player script single server
 * answers and wait for the requests to end before they judge. The last part opens the dialogs one
 * after another and measures their texts.
 */
#include "board/objects/DrawnObject.h"
#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/store/SqliteConnection.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "features/social/moderation/ModerationDialogs.h"
#include "features/social/moderation/ProfanityFilter.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "framework/services/ServiceLocator.h"
#include "tests/SocialTest.h"
#include "tests/features/shop/FittingTexts.h"

namespace game {
namespace {

class ModerationTest : public TwoGamesTest {
protected:
    // Whoever runs the server does this by hand.
    std::string AskServer(const std::string& sql) {
        engine::SqliteConnection data((DataFolder() / "server" / "server.db").string());
        const auto rows = data.Read(sql).cells;
        // Only the first cell of the first row comes back, and no row gives an empty text, so a
        // caller can't tell a missing row from an empty value.
        return rows.empty() ? "" : rows[0][0].ToText();
    }
    void TellServer(const std::string& sql) {
        engine::SqliteConnection((DataFolder() / "server" / "server.db").string()).Execute(sql);
    }
    // The id by which others know him.
    std::string Join(const std::string& name) {
        As(name, [&] { EXPECT_TRUE(Comes([] { return VGServices::nakamaSession->isAuthenticated(); })); });
        // The highest id belongs to the newest player, so this names the right one only straight
        // after he has joined.
        return AskServer("SELECT social_id FROM players ORDER BY id DESC LIMIT 1");
    }
    void OpenTown() {
        EXPECT_TRUE(Comes([] { return Game::GameState() == GameStateID::InLevel; }));
        Game::TutorialOn = false; // the settings have been read by now
        Run(2);
        // What opened during those two seconds would lie over the dialogs that follow, so it is
        // closed before one of them is shown.
        PopupManager::CloseAll();
        Run(0.5f);
    }
};

// The way of a report: one player writes it, whoever runs the server reads it and pauses the other.
TEST_F(ModerationTest, WhoWasReportedPausesAndReadsWhy) {
    const std::string ben = Join("Ben");
    As("Anna", [&] {
        OpenTown();
        VGUserModel user;
        user.OmbreviaId = ben, user.Name = "Ben <b>the</b> Bold";
        PopupManager::Show(std::make_shared<ModalBlockOrReportDefinition>(user, Action()));
        Run(0.5f);
        Picture("moderation_choice.png");
        Press("Buttons/Report");
        Run(0.7f);
        Press("offensive_camp");
        Press("Frame/Body/Detail");
        Type("He called my dragon a potato");
        PopupManager::Show("ModalHelp", PopupAdditionMode::STACK); // something comes between
        Run(0.5f);
        // Escape must take away only the help on top. The report below keeps its chosen reason and
        // typed words, or the row read from the server later would differ.
        PressKey(engine::Key::Escape);
        Run(0.7f);
        Picture("moderation_report.png");
        Press("Buttons/Send");
        EXPECT_TRUE(Comes([&] { return IsSeen("Modal_ReportOkay"); }));
        Run(0.5f);
        Picture("moderation_thanks.png");
        EXPECT_FALSE(KestrinReportManager::CanReport(ReportType::User, ben));
    });
    As("Anna", [&] { // once a day, also after a new start
        EXPECT_FALSE(KestrinReportManager::CanReport(ReportType::User, ben));
        // The limit holds for a kind of report and an id together: the same id can still be
        // reported as a den.
        EXPECT_TRUE(KestrinReportManager::CanReport(ReportType::Den, ben));
        // Seen from 400 days earlier, the stored time of the report lies in the future. Such a
        // time must not block, or a clock once set wrong would forbid reports for as long as it
        // was ahead.
        engine::Clock::Advance(engine::TimeSpan::FromDays(-400)); // it was ahead when he was reported
        EXPECT_TRUE(KestrinReportManager::CanReport(ReportType::User, ben));
        engine::Clock::Advance(engine::TimeSpan::FromDays(400));
    });
    // AskServer hands back one cell, so both columns are joined into one text.
    EXPECT_EQ(AskServer("SELECT reason || ': ' || words FROM reports"),
              "offensive_camp: He called my dragon a potato");

    // The author column of a report names the player it is about, not the one who sent it. It
    // becomes the target here, which is why Ben is the one who has to pause below.
    TellServer("INSERT INTO sanctions (target, state, until, reason) "
               "SELECT author, 'BANNED', unixepoch('2024-06-02 14:03:30'), reason FROM reports");
    As("Ben", [&] {
        OpenTown();
        EXPECT_TRUE(Comes([] { return KestrinReportManager::IsBanned(); }));
        EXPECT_TRUE(KestrinReportManager::ShowBan());
        Run(0.5f);
        Picture("moderation_pause.png");
        // The time left is counted from the game's clock to the end set above: 26 hours before
        // 14:03:30 is 12:03:30 on the day before, so the clock has to stand at about noon for this
        // text.
        EXPECT_TRUE(TextOf("Time/Text").starts_with("1d 2h")) << TextOf("Time/Text");
        EXPECT_EQ(TextOf("Body/Reason"), "Reason: An unkind camp");
        Press("Buttons/Help");
        EXPECT_TRUE(Comes([&] { return IsSeen("ModalHelp"); }));
        Run(0.5f);
        Press("WriteToUs"); // who answers him knows how far he is
        // As long as no case is stored, AskServer gives an empty text in which nothing is found,
        // so the wait goes on.
        EXPECT_TRUE(Comes([&] {
            return AskServer("SELECT facts FROM support_cases").find("engage_total_stars") !=
                   std::string::npos;
        }));
    });
}

// The way to the others leads to the reason, and the camp goes on.
class PausedPlayerTest : public ServedGameTest {};

TEST_F(PausedPlayerTest, WhoMustPauseHearsItAtTheFriendsButton) {
    // Set before the camp opens, so that it is there for whatever starts with it. The number
    // counts minutes: 90 less the little time played leaves 1h 2x, which the label shows below.
    setenv("HALCYRA_PLAYERS_STATE", "BANNED:90", 1);
    OpenCamp();
    DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
    Run(10); // the dragon brings much that is new
    PopupManager::CloseAll();
    Run(1);
    ASSERT_TRUE(Comes([&] { return KestrinReportManager::IsBanned() && IsSeen("People/Friends"); }));
    PopupManager::CloseAll(); // an offer that came meanwhile
    Run(0.5f);
    Press("People/Friends");
    Run(0.6f);
    EXPECT_TRUE(IsSeen("Modal_BanReceived"));
    EXPECT_TRUE(TextOf("Time/Text").starts_with("1h 2")) << TextOf("Time/Text");
}

TEST_F(PausedPlayerTest, AnAnswerThatSaysNothingEndsNoPause) {
    setenv("HALCYRA_PLAYERS_STATE", "BANNED:90", 1);
    OpenCamp();
    ASSERT_TRUE(Comes([] { return KestrinReportManager::IsBanned(); }));
    // An empty object names no state at all. It must not be read as a state without a pause.
    platform::LocalServer::Next("/moderation/user/get-state", {.says = engine::HttpReply{200, "{}"}});
    const auto asked = [] {
        return std::ranges::count(platform::LocalServer::Calls(), "POST /moderation/user/get-state");
    };
    // Counted after the answer was scripted, so the wait below ends only with a request made from
    // here on.
    const auto before = asked();
    EXPECT_TRUE(Comes([&] { return KestrinReportManager::IsBanned() && asked() > before; }));
    // The count above rises when the request reaches the server, not when the game has heard the
    // answer. Without this wait and the half second after it, the check could pass before the
    // empty answer was handled.
    EXPECT_TRUE(Comes([] { return !engine::IsWaitingForWeb(); }));
    Run(0.5f);
    EXPECT_TRUE(KestrinReportManager::IsBanned());

    platform::LocalServer::Next("/moderation/user/informed", {.says = engine::HttpReply{200, "{}"}});
    EXPECT_TRUE(KestrinReportManager::ShowBan()); // now he has seen it
    EXPECT_TRUE(Comes([] {
        return std::ranges::count(platform::LocalServer::Calls(), "POST /moderation/user/informed") > 0 &&
               !engine::IsWaitingForWeb();
    }));
    // A few frames let the game handle the answer, since an empty one to this request must not end
    // the pause either.
    Frames(5);
    EXPECT_TRUE(KestrinReportManager::IsBanned());
}

TEST_F(PausedPlayerTest, AReportThatFailsCanBeSentAgain) {
    Start();
    auto& moderators = ServiceLocator::Instance().GetService<IKestrinService>();
    std::string heard;
    platform::LocalServer::Next("/moderation/user/report",
                                {.says = engine::HttpReply{500, R"({"errorCode": 0})"}});
    // The status 500 alone makes this a failure, though the body's errorCode is 0. The daily limit
    // counts only reports that arrived, so the same player can be reported again.
    moderators.Report({.id = "Ben"}, [&] { heard = "thanks"; }, [&](int) { heard = "sorry"; });
    EXPECT_TRUE(Comes([&] { return !heard.empty(); }));
    EXPECT_EQ(heard, "sorry");
    EXPECT_TRUE(moderators.CanReport(ReportType::User, "Ben"));
}

class ProfanityFilterTest : public ServedGameTest {};

TEST_F(ProfanityFilterTest, WatchesOverWhatOthersRead) {
    Start();
    // An address is masked as a whole, and a mark next to a blocked word goes with it. In the
    // third message the harmless first word is masked too, while a blocked word inside a longer
    // one, as in peacock, is left alone.
    const std::pair<const char*, const char*> messages[]{{"look at nice.com now", "look at *** now"},
                                                         {"You Scheiße & co", "You *** & co"},
                                                         {"my dick!", "*** ***"},
                                                         {"peacock #1", "peacock #1"}};
    for (const auto& [written, read] : messages) {
        const auto filtered = ProfanityFilter::Filter(written);
        // The value is there only once the promise has settled, so a wait that fails has to end
        // the test here.
        ASSERT_TRUE(Comes([&] { return filtered.IsSettled(); }));
        EXPECT_TRUE(filtered.Value().Success);
        EXPECT_EQ(filtered.Value().FilteredText, read);
    }
    const auto name = ProfanityFilter::IsProfaneID("Dicks & Co #1"),
               rudeElsewhere = ProfanityFilter::IsProfaneID("Mongo"),
               address = ProfanityFilter::IsProfaneID("a.com");
    ASSERT_TRUE(Comes([&] { return name.IsSettled() && rudeElsewhere.IsSettled() && address.IsSettled(); }));
    EXPECT_TRUE(name.Value().Success);
    // This doesn't settle whether the name is rude, only that the verdict and the list of words
    // agree.
    EXPECT_EQ(name.Value().IsProfane, !name.Value().ProfaneWords.empty());
    EXPECT_TRUE(rudeElsewhere.Value().IsProfane);
    // A name with an address in it gets no verdict at all, whereas Filter masks an address and
    // succeeds.
    EXPECT_FALSE(address.Value().Success);
}

class ModerationDialogsTest : public RestartTest {};

TEST_F(ModerationDialogsTest, FitEveryLanguageAndScreen) {
    StartUp("Level_Home");
    Game::TutorialOn = false;
    Run(2);
    VGUserModel user;
    // Sixteen characters with the space and the mark, to see whether a long name still fits.
    user.Name = "Sixteen letters!";
    const StateData banned{
        .state = "BANNED", .reasonId = "inappropriate_message", .expireTimestamp = 1'717'400'000};
    // Without an expireTimestamp, unlike the one above, so the dialog is also measured for a pause
    // that has no end.
    const StateData bannedForGood{.state = "BANNED_PERMANENTLY", .reasonId = "inappropriate_message"};
    ForEveryLanguageAndShape([&](const std::string& where) {
        PopupManager::CloseAll();
        Run(0.5f);
        const std::vector<ModalDialogDefinitionPtr> all{
            std::make_shared<ModalBlockOrReportDefinition>(user, Action()),
            std::make_shared<ModalBlockUnBlockDefinition>(true, user, Action()),
            std::make_shared<ModalBlockUnBlockDefinition>(false, user, Action()),
            std::make_shared<ModalReportDefinition>(ReportType::Message, "id", user.Name),
            std::make_shared<ModalBanReceivedDefinition>(banned),
            std::make_shared<ModalBanReceivedDefinition>(bannedForGood),
            std::make_shared<ModalReportReceivedDefinition>(banned),
            std::make_shared<ModalDialogDefinition>("Modal_ReportOkay")};
        for (const ModalDialogDefinitionPtr& definition : all) {
            PopupManager::Show(definition, PopupAdditionMode::REPLACE);
            Run(0.6f);
            // Without this, a dialog that failed to open would go unnoticed and the texts of
            // another one would be measured in its place.
            ASSERT_EQ(PopupManager::CurrentDefinition(), definition);
            ExpectTextsFit(where + definition->PrefabName + " ");
            // The description begins with the language, so pictures are taken for English and
            // German only, while the texts are measured in every language.
            if (where.starts_with("en ") || where.starts_with("de "))
                Picture("moderation_" + where + definition->PrefabName + ".png");
        }
    });
}

} // namespace
} // namespace game
