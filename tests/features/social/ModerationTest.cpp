#include "engine/store/SqliteConnection.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "features/social/moderation/ModerationDialogs.h"
#include "framework/services/ServiceLocator.h"
#include "tests/SocialTest.h"

namespace game {
namespace {

class ModerationTest : public TwoGamesTest {
protected:
    // Whoever runs the server does this by hand.
    std::string AskServer(const std::string& sql) {
        engine::SqliteConnection data((DataFolder() / "server" / "server.db").string());
        const auto rows = data.Read(sql).cells;
        return rows.empty() ? "" : rows[0][0].ToText();
    }
    void TellServer(const std::string& sql) {
        engine::SqliteConnection((DataFolder() / "server" / "server.db").string()).Execute(sql);
    }
    // Of whoever comes first.
    std::string Join(const std::string& name) {
        As(name, [&] { EXPECT_TRUE(Comes([] { return !KestrinReportManager::IsBanned(); })); });
        return AskServer("SELECT social_id FROM players ORDER BY id DESC LIMIT 1");
    }
    void OpenTown() {
        Game::TutorialOn = false;
        EXPECT_TRUE(Comes([] { return Game::GameState() == GameStateID::InLevel; }));
        Run(2);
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
        Press("Frame/Body/Detail");
        Type("He called my dragon a potato");
        Picture("moderation_report.png");
        Press("Buttons/Send");
        EXPECT_TRUE(Comes([&] { return IsSeen("Modal_ReportOkay"); }));
        Run(0.5f);
        Picture("moderation_thanks.png");
        EXPECT_FALSE(KestrinReportManager::CanReport(ReportType::User, ben));
    });
    As("Anna", [&] { // once a day, also after a new start
        EXPECT_FALSE(KestrinReportManager::CanReport(ReportType::User, ben));
        EXPECT_TRUE(KestrinReportManager::CanReport(ReportType::Den, ben));
    });
    EXPECT_EQ(AskServer("SELECT reason || ': ' || words FROM reports"),
              "inappropriate_name: He called my dragon a potato");

    TellServer("INSERT INTO sanctions (target, state, until, reason) "
               "SELECT author, 'BANNED', unixepoch('2024-06-02 14:03:30'), reason FROM reports");
    As("Ben", [&] {
        OpenTown();
        EXPECT_TRUE(Comes([] { return KestrinReportManager::IsBanned(); }));
        EXPECT_TRUE(KestrinReportManager::ShowBan());
        Run(0.5f);
        Picture("moderation_pause.png");
        EXPECT_TRUE(TextOf("Time/Text").starts_with("1d 2h")) << TextOf("Time/Text");
        EXPECT_EQ(TextOf("Body/Reason"), "An unkind name");
        Press("Buttons/Help");
        EXPECT_TRUE(Comes([&] { return IsSeen("ModalHelp"); }));
    });
}

} // namespace
} // namespace game
