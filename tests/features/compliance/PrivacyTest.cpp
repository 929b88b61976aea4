/*
 * Checks what the game asks about privacy, what it then tells the legal service, and that a
 * refusal or deletion really takes effect. The tests drive the dialogs by their buttons and judge
 * the outcome by the local server's list of calls, the database and the files on disk. PlayEarlier
 * runs an earlier session whose saved data the next start finds, so the order of sessions in a
 * test matters. Environment variables that set country, region or server must be set before the
 * game starts.
 */
#include "analytics/Track.h"
#include "assembly/PlayerData.h"
#include "assembly/VGApp.h"
#include "engine/input/Input.h"
#include "engine/object/Frame.h"
#include "engine/object/Scene.h"
#include "engine/store/Preferences.h"
#include "features/compliance/ComplianceService.h"
#include "features/compliance/IOFACIntegrationService.h"
#include "features/compliance/LinkTaps.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "levels/Level.h"
#include "platform/attribution/InstallAttribution.h"
#include "platform/device/Device.h"
#include "tests/SocialTest.h"
#include "tests/features/shop/FittingTexts.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {
namespace {

// Only StartInAustria turns on the questions at the start; the other tests come to the dialogs
// through the settings.
class PrivacyTest : public SocialTest {
protected:
    // As a player does, who has just got the game.
    void StartInAustria() {
        // The country comes from the locale and the language from the next line: he is asked as an
        // Austrian, in English, which the expected texts rely on.
        setenv("LC_ALL", "de_AT.UTF-8", 1);
        Localization::SetCurrentLanguageCode("en");
        ComplianceService::AsksAtStart = true;
        StartUp();
    }
    // The whole entry must match, so "ccpa/deny" finds only "POST /legal/v2/ccpa/deny". A call is
    // listed when it arrives, even if its answer never comes.
    static bool WasAsked(const std::string& call) {
        const std::vector<std::string> calls = platform::LocalServer::Calls();
        return std::ranges::count(calls, "POST /legal/v2/" + call) > 0;
    }
    static IComplianceService& Compliance() {
        return ServiceLocator::Instance().GetService<IComplianceService>();
    }
    // The door is the name of a button in the body of the settings, such as "Terms" or "Ccpa".
    void OpenPrivacy(const std::string& door) {
        Compliance().ShowPrivacyPolicySettings();
        EXPECT_TRUE(Comes([&] { return IsSeen("Compliance_PrivacySettings"); }));
        Run(0.3f);
        Press("Frame/Body/" + door);
    }
    // Takes the dialog's name without its prefix: "Notice" waits for "Compliance_Notice".
    void WaitFor(const std::string& dialog) {
        const auto isThere = [&] {
            AwaitAnswers(); // the game waits for them a few seconds only
            return IsSeen("Compliance_" + dialog);
        };
        EXPECT_TRUE(Comes(isThere)) << dialog;
        Run(1.2f); // red buttons wake late
    }
    // Tries a grid of points 8 apart, 160 by 90 on a screen of 1280 by 720, and taps the first
    // that lies on the link. A link smaller than 8 in either direction could slip through. A
    // dialog with links must be open, as the text is used unchecked.
    void TapLink(const std::string& id) {
        const auto* text = engine::Scene::FindFirst<LinkTaps>()->Get<engine::Label>();
        for (engine::Vec2 at; at.y < 720; at.y += 8)
            for (at.x = 0; at.x < 1280; at.x += 8)
                if (text->LinkAt(at).first == id) return Tap(at);
        ADD_FAILURE() << "There is no link " << id;
    }
    // Each name is followed by a space. The order of a folder's entries is not fixed, so the
    // result can only be compared as a whole when at most one file is left.
    std::string FilesLeft() const {
        std::string names;
        for (const auto& entry : std::filesystem::directory_iterator(DataFolder()))
            names += entry.path().filename().string() + " ";
        return names;
    }
};

// Which laws hold for him depends on it.
TEST(Device, KnowsThePlayersCountry) {
    // An encoding after the dot or a variant after the @ must not get into the country.
    for (const char* locale : {"de_AT", "de_AT.UTF-8", "de_AT@euro"}) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(platform::Device::Locale(), "de_AT");
    }
}

TEST_F(PrivacyTest, AsksOnceAndTellsWhatWasAnswered) {
    // Puts in two texts: one that belongs to the legal dialogs and must be taken over, and one of
    // the game's own that must not.
    Serve("legal", [](engine::Json& legal) {
        legal["amended"] = "1000";
        legal["texts"]["English"] = {{"Consent_Title", "Your choice"}, {"Script/Button_Okay", "Boo"}};
    });
    PlayEarlier([&] {
        // The question must come although this answer never does.
        platform::LocalServer::Next("/legal/v2/get-user-data", {.delay = platform::LocalServer::k_never});
        StartInAustria();
        WaitFor("Notice");
        Picture("privacy_notice.png");
        const auto passesBy = [&] { // only an answer leads on
            Run(0.6f);
            Tap({900, 30});
            PressKey(engine::Key::Escape);
            Run(0.3f);
        };
        passesBy();
        EXPECT_TRUE(IsSeen("Compliance_Notice"));
        // The app waits for the answers: it is initialized only after the last question.
        EXPECT_FALSE(VGApp::Initialized());
        TapLink("tosLink"); // the terms can be read before, also offline
        EXPECT_EQ(TextOf("Compliance_Page/Frame/HeaderPlace"), "Terms of Service");
        Run(0.3f);
        Press("Compliance_Page/Frame/Buttons/Ok");
        Run(0.3f);
        Press("Accept");
        WaitFor("GDPRConsent");
        Picture("privacy_consent.png");
        EXPECT_EQ(TextOf("Compliance_GDPRConsent/Frame/HeaderPlace"), "Your choice")
            << "as the legal service words it";
        EXPECT_EQ(Localization::Translate("Script/Button_Okay"), "Okay") << "that is none of its texts";
        passesBy();
        EXPECT_TRUE(IsSeen("Compliance_GDPRConsent"));
        Press("Decline");
        EXPECT_TRUE(Comes([] { return VGApp::Initialized(); }));
        // The three calls go out without holding up the start, so they are waited for separately.
        EXPECT_TRUE(Comes(
            [] { return WasAsked("accept") && WasAsked("consent/deny") && WasAsked("get-user-data"); }));
        // Writes the answers to disk now, as the session ends right after; otherwise the next one
        // would ask again.
        VGServices::GetDB()->PersistData(); // and is gone before the last answer
    });
    PlayEarlier([&] { // nothing is new
        StartInAustria();
        EXPECT_TRUE(Comes([] { return VGApp::Initialized(); }));
        EXPECT_EQ(Compliance().GetCurrentComplianceConsentStatus(), ConsentStatus::Deny);
        // The list begins anew with each session, so the earlier call doesn't count here.
        EXPECT_FALSE(WasAsked("accept"));
        // The next start can only notice that the terms have changed if this one has noted which
        // version it knows.
        EXPECT_TRUE(Comes([] { return VGServices::GetDB()->GetBool(ComplianceKeys::k_knowsLegalVersion); }));
    });
    // A later version than the 1000 he agreed to, so only the notice is due again.
    Serve("legal", [](engine::Json& legal) { legal["amended"] = "2000"; });
    StartInAustria(); // the terms have changed
    WaitFor("Notice");
    EXPECT_TRUE(TextOf("Body/Text").starts_with("We’ve updated")) << TextOf("Body/Text");
    // The address is given with http, but must be opened with https.
    setenv("HALCYRA_TERMS_URL", "http://localhost/terms", 1);
    TapLink("tosLink");
    EXPECT_NE(LogText().find("Opening https://localhost/terms"), std::string::npos);
    Press("Accept");
    EXPECT_TRUE(Comes([] { return VGApp::Initialized() && WasAsked("accept"); }));
}

TEST_F(PrivacyTest, TheLegalServiceMayWordItsTextsAnew) {
    // Only one title is served. For the other the adapter must reject, which is how a caller
    // learns that the service has no wording of its own.
    Serve("legal", [](engine::Json& legal) { legal["texts"]["English"]["Consent_Title"] = "Your choice"; });
    Start();
    VellGamesComplianceAdapter legal;
    const auto one = legal.GetText("", "Consent_Title");
    const auto unknown = legal.GetText("", "Notice_Title");
    EXPECT_TRUE(Comes([&] { return one.IsSettled() && unknown.IsSettled(); }));
    EXPECT_EQ(one.Value(), "Your choice");
    EXPECT_TRUE(unknown.IsRejected());
}

// Neither a server that never answers nor one that isn't there keeps the player out.
TEST_F(PrivacyTest, StartsWithoutAnAnswer) {
    // The session ends with the notice accepted and the consent still open.
    PlayEarlier([&] {
        StartInAustria();
        WaitFor("Notice");
        Press("Accept");
        WaitFor("GDPRConsent");
    });
    PlayEarlier([&] { // goes on with the question at which the program was killed
        StartInAustria();
        WaitFor("GDPRConsent");
        Press("Agree");
        EXPECT_TRUE(Comes([] { return WasAsked("legal/amended"); }));
        // The call is listed before its answer is in, so the answer gets a second to arrive before
        // everything is written.
        Run(1);
        VGServices::GetDB()->PersistData();
    });
    // The path "/" covers all requests, so from here on the server takes calls but answers none.
    platform::LocalServer::Next(
        "/", {.delay = platform::LocalServer::k_never, .times = platform::LocalServer::k_always});
    StartInAustria();
    EXPECT_TRUE(Comes([] { return VGApp::Initialized(); }));
    OpenPrivacy("Terms"); // what he agreed to can be read again
    EXPECT_TRUE(IsSeen("Compliance_Page"));
}

TEST_F(PrivacyTest, StartsWithDamagedContent) {
    // The target has to be looked up while the link still exists; canonical throws on a missing
    // path.
    const auto data = engine::Files::ContentFolder() / "data", shipped = std::filesystem::canonical(data);
    // Removing a link leaves the folder it points to untouched.
    std::filesystem::remove(data); // a link
    // Legal must be a real folder before the loop runs. Otherwise it would become a link too, and
    // the write below would land in the shipped content.
    std::filesystem::create_directories(data / "Legal");
    // Everything else is linked, and Legal is skipped because it exists. So the damaged list is
    // the only file in it, and the other legal files are missing.
    for (const auto& entry : std::filesystem::directory_iterator(shipped))
        if (const auto link = data / entry.path().filename(); !std::filesystem::exists(link))
            std::filesystem::create_symlink(entry.path(), link);
    engine::Files::Write(data / "Legal/NetworkList.json", "nonsense");
    PlayEarlier([&] {
        Start();
        // An entry without any fields: it must not count as an agreement, so the notice is due.
        VGServices::GetDB()->SetString(ComplianceKeys::k_legalVersions, "[{}]", true);
    });
    StartInAustria();
    WaitFor("Notice");
    Press("Accept");
    WaitFor("GDPRConsent");
    Press("Decline");
    EXPECT_TRUE(Comes([] { return VGApp::Initialized(); }));
}

TEST_F(PrivacyTest, ACaliforniansNoIsToldAndCanBeTakenBack) {
    setenv("HALCYRA_PLAYERS_COUNTRY", "US", 1);
    setenv("HALCYRA_PLAYERS_REGION", "CA", 1);
    OpenCamp();
    // Turns the choice over, whichever it is. "Back" must lead to the first dialog again, which
    // the second round waits for, and only "Confirm" changes anything.
    const auto askToChange = [&] {
        OpenPrivacy("Ccpa");
        for (const char* answer : {"Back", "Confirm"}) {
            WaitFor("CCPAConsent");
            Press("Change");
            WaitFor("CCPAConsentConfirmation");
            Press(answer);
        }
    };
    const auto tellWhoBroughtHim = [] { platform::InstallAttribution::SendEvent("af_login", {}); };
    const auto timesTold = [] {
        return std::ranges::count(platform::LocalServer::Calls(), "POST /attribution/event");
    };
    askToChange();
    EXPECT_TRUE(Compliance().IsCCPADenied());
    EXPECT_TRUE(Comes([] { return WasAsked("ccpa/deny") && WasAsked("ccpa/adjust/delete"); }));
    // Counted before the event is sent, so that one slipping out in spite of the no shows in the
    // comparison below.
    const auto before = timesTold();
    tellWhoBroughtHim();
    // Going through the dialogs also gives a wrongly sent event the time to arrive.
    askToChange();
    EXPECT_FALSE(Compliance().IsCCPADenied());
    EXPECT_EQ(timesTold(), before);
    // The counterpart: after the yes the same event does go out, so the silence before was due to
    // the no.
    tellWhoBroughtHim();
    EXPECT_TRUE(Comes([&] { return timesTold() > before; }));
}

TEST_F(PrivacyTest, ANoHoldsAlsoWhenTheServerTellsLateThatHeIsCalifornian) {
    setenv("HALCYRA_PLAYERS_COUNTRY", "US", 1);
    setenv("HALCYRA_PLAYERS_REGION", "CA", 1);
    engine::Promise<> answer;
    // The answer about his whereabouts is held back until the promise is resolved.
    HoldAnswers("/ipAndLocation", answer);
    OpenCamp();
    EXPECT_TRUE(
        Comes([] { return std::ranges::count(platform::LocalServer::Calls(), "GET /ipAndLocation") > 0; }));
    // He says no while the game doesn't know yet that he is Californian.
    VGServices::GetDB()->SetInt(ComplianceKeys::k_ccpa, int(ConsentStatus::Deny), true);
    answer.Resolve();
    // Waits for either call, so that a wrong yes is caught by the next line and not by running out
    // of time.
    EXPECT_TRUE(Comes([] { return WasAsked("ccpa/deny") || WasAsked("ccpa/accept"); }));
    EXPECT_TRUE(Compliance().IsCCPADenied());
}

TEST_F(PrivacyTest, PlayersGetACopyOfTheirData) {
    OpenCamp();
    SignInToFacebook("anna");
    OpenPrivacy("ShowMyData");
    WaitFor("ShowMyData");
    Press("Frame/Body/Field");
    // An address without a dot after the @ is refused.
    Type("anna@home");
    Press("Submit");
    EXPECT_TRUE(IsSeen("Frame/Body/Fault"));
    Picture("privacy_email.png");
    Press("Frame/Body/Field");
    Type(".org");
    EXPECT_FALSE(IsSeen("Frame/Body/Fault"));
    // Slow enough for the waiting dialog to appear and be looked at.
    platform::LocalServer::Next("/legal/v2/personal-data/show", {.delay = 1.5f});
    PressKey(engine::Key::Return);
    EXPECT_TRUE(Comes([&] { return IsSeen("Compliance_Wait/Line"); }));
    EXPECT_EQ(TextOf("Line/Text"), Localization::Translate("Events/Waiting_Title"));
    Picture("privacy_wait.png");
    WaitFor("Confirmation");
    Press("Frame/Body/Field");
    // Too short to be the code, so the same dialog must come back with a fault.
    Type("123");
    Press("Submit");
    WaitFor("Confirmation");
    EXPECT_TRUE(IsSeen("Frame/Body/Fault")); // it was wrong
    Picture("privacy_code.png");
    const std::string letter = TextOf("Body/Letter");
    Press("Frame/Body/Field");
    // The code is the last six characters of the letter. With a shorter letter the subtraction
    // would wrap around and substr would throw.
    Type(letter.substr(letter.size() - 6));
    Press("Submit");
    WaitFor("Success");
    Picture("privacy_copy.png");
    Press("Frame/Buttons/Ok");
    Run(0.3f);
    EXPECT_FALSE(IsSeen("Compliance_Success"));
    const auto file = DataFolder() / "your_data.json";
    const engine::Json copy = engine::ReadJsonFile(file);
    EXPECT_EQ(copy["consents"][0]["email"], "anna@home.org");
    EXPECT_EQ(copy["sign_ins"][0]["name"], "anna");
    // The copy holds what is known of the player, but nothing that could be used to act as him.
    EXPECT_FALSE(copy["devices"][0].contains("secret_hash"));
    for (const engine::Json& id : copy["ids"]) EXPECT_NE(id["kind"], "push_token");
    EXPECT_FALSE(copy["game"].empty());

    // Otherwise the first copy could pass for the second.
    std::filesystem::remove(file);
    OpenPrivacy("ShowMyData");
    WaitFor("ShowMyData");
    Press("EnterCode"); // nobody needs to prove his address twice
    WaitFor("Success");
    EXPECT_TRUE(engine::ReadJsonFile(file).contains("consents"));
}

TEST_F(PrivacyTest, WithoutAServerTheCopyIsTheGameItself) {
    setenv("HALCYRA_SERVER", "none", 1);
    OpenCamp();
    OpenPrivacy("ShowMyData");
    // Neither address nor code is asked for, as there is nobody to send a letter.
    WaitFor("Success");
    Picture("privacy_copy_alone.png");
    EXPECT_FALSE(engine::ReadJsonFile(DataFolder() / "your_data.json")["game"].empty());
}

TEST_F(PrivacyTest, DeletingLeavesNothing) {
    PlayEarlier([&] {
        OpenCamp();
        SignInToFacebook("anna");
        Run(2);
        // Makes sure there is a saved game to be deleted.
        Game::CurrentLevel()->Save();
        OpenPrivacy("DeleteMyData");
        WaitFor("DeleteMyData");
        Picture("privacy_delete.png");
        Press("Yes");
        WaitFor("DeleteMyDataConfirmation");
        // The answer to the deletion is cut off, and the player must still get to the end.
        platform::LocalServer::Next("/legal/v2/personal-data/delete", {.cutAfter = 0});
        Press("Yes");
        WaitFor("DeletedData");
        Picture("privacy_deleted.png");
        // Neither a save nor three seconds of play may reach the server any more.
        const std::size_t calls = platform::LocalServer::Calls().size();
        Game::CurrentLevel()->Save();
        Run(3);
        EXPECT_EQ(platform::LocalServer::Calls().size(), calls); // the next request would make a new player
        // What is written on quitting comes first and FinishDeletion last, or files would be left
        // behind that were written after the deletion.
        engine::Frame::AnnounceQuit();
        engine::Preferences::Save();
        PlayerData::FinishDeletion();
    });
    EXPECT_EQ(FilesLeft(), "in_use ");
}

TEST_F(PrivacyTest, ARequestThatComesTooLateMakesNoNewPlayer) {
    OpenCamp();
    // The deletion is done at once but answered a second later, which leaves time for another
    // request while the game still waits.
    platform::LocalServer::Next("/legal/v2/personal-data/delete", {.delay = 1});
    const auto goodbye = VellGamesComplianceAdapter().Tell("", "/personal-data/delete");
    const auto isForgotten = [] { return ReadServerData("SELECT 1 FROM players").empty(); };
    EXPECT_TRUE(Comes(isForgotten));
    const auto late = engine::FetchWeb({.url = platform::LocalServer::Address() + "/letters"});
    // Both must be settled before the second look, as the late request could still create a player
    // until then.
    EXPECT_TRUE(Comes([&] { return late.IsSettled() && goodbye.IsSettled(); }));
    EXPECT_TRUE(isForgotten());
}

// Who leaves, and has run a server for others from the same folder, takes nobody with him.
TEST_F(TwoGamesTest, TheServersOtherPlayersStay) {
    // This device's folder holds both its own preferences and the database of the server it has
    // run, and only the former may go.
    As("server", [&] {
        PlayerData::DeleteFromDevice();
        PlayerData::FinishDeletion();
        EXPECT_FALSE(std::filesystem::exists(engine::Files::DataFolder() / "preferences.json"));
        EXPECT_TRUE(std::filesystem::exists(engine::Files::DataFolder() / "server.db"));
    });
}

TEST_F(TwoGamesTest, OnlyTheOwnNameGoesWithWhoLeaves) {
    // Tells only the server; the files on the device stay as they are.
    const auto leave = [&] {
        VellGamesComplianceAdapter legal;
        const auto goodbye = legal.Tell("", "/personal-data/delete");
        EXPECT_TRUE(Comes([&] { return goodbye.IsSettled(); }));
        EXPECT_FALSE(goodbye.IsRejected());
    };
    As("Anna's phone", [&] { SignInToFacebook("anna", "mellow"); });
    As("Bert's phone", [&] { // Anna has shown him her camp there
        SignInToFacebook("anna", "mellow");
        leave();
    });
    // Searches the raw bytes of the files, so a name that no query would return any more is found
    // as well.
    const auto isKnown = [&](const std::string& name) { // by whoever reads the server's files
        for (const auto& file : std::filesystem::directory_iterator(DataFolder() / "server"))
            if (engine::Files::Read(file.path()).find(name) != std::string::npos) return true;
        return false;
    };
    As("Anna's phone", [&] {
        SignInToFacebook("anna", "mellow");
        // Bert's leaving must not have taken Anna's account along, though he had been signed in to
        // it.
        EXPECT_TRUE(Comes([&] { return isKnown("anna"); }));
        leave();
        EXPECT_FALSE(isKnown("anna"));
    });
    // Her name is free again: this password would not fit the old account.
    As("another phone", [&] { SignInToFacebook("anna", "another password"); });
}

TEST_F(PrivacyTest, OnlyAddressesAreJudged) {
    OpenCamp();
    // Tells whether the risk service was called for this text. The callback must also allow the
    // player, or the wait fails; that holds for a text that is not judged too.
    const auto isJudged = [&](const std::string& ip) {
        const auto count = [] {
            return std::ranges::count(platform::LocalServer::Calls(), "GET /risk/riskservice/riskservice");
        };
        const auto before = count();
        bool isAnswered = false;
        ServiceLocator::Instance().GetService<IOFACIntegrationService>().CheckIp(
            ip, [&](bool isAllowed) { isAnswered = isAllowed; });
        EXPECT_TRUE(Comes([&] { return isAnswered; }));
        return count() > before;
    };
    EXPECT_TRUE(isJudged("1.2.3.4"));
    EXPECT_TRUE(isJudged("::1"));
    // Put into a request as it stands, this text would end its own JSON string and add a field. It
    // must not be sent at all.
    EXPECT_FALSE(isJudged(R"(1.2.3.4", "is_friend": "yes)"));
}

TEST_F(PrivacyTest, WithoutStatisticsNothingIsNoted) {
    // Switched off in an earlier session, so that the choice must also survive a restart.
    PlayEarlier([&] {
        OpenCamp();
        Track::Disable();
    });
    Start();
    Run(2);
    const std::vector<std::string> calls = platform::LocalServer::Calls();
    // Guards the next check, which would pass as well if the game had called nobody.
    EXPECT_FALSE(calls.empty());
    EXPECT_EQ(std::ranges::count_if(
                  calls, [](const std::string& call) { return call.find("/analytics") != call.npos; }),
              0);
    const auto reports = DataFolder() / "crash_reports.jsonl";
    std::filesystem::remove(reports); // of the time before
    ErrorReporting::RecordException("Fault", "something went wrong");
    EXPECT_FALSE(std::filesystem::exists(reports));
}

TEST_F(PrivacyTest, EveryDialogFitsInEveryLanguage) {
    OpenCamp();
    // One question for each type, so a new type is measured without being added here. None and
    // Page are left out.
    std::vector<ComplianceDialog::Question> all;
    for (const DialogType type : engine::EnumValues<DialogType>())
        if (type != DialogType::None && type != DialogType::Page) all.push_back({.type = type});
    // Gives a dialog the texts that otherwise come from whoever asks, as a path to a label and the
    // term to put there.
    const auto say = [&](DialogType type, const std::string& path, const std::string& term) {
        for (ComplianceDialog::Question& question : all)
            if (question.type == type) question.texts.emplace_back(path, term);
    };
    say(DialogType::Notice, "Frame/Body/Text", "Notice_BodyForNewPlayers");
    say(DialogType::CCPAConsent, "Frame/Body/Text", "CCPA_DontSellMyPersonalInformation_Body");
    say(DialogType::CCPAConsent, "Frame/Buttons/Change", "CCPA_TurnOffRelevantAds");
    say(DialogType::CCPAConsentConfirmation, "Frame/Body/Text",
        "CCPA_DontSellMyPersonalInformationConfirmation_Body");
    say(DialogType::PrivacySettings, "Frame/Body/Ccpa/Text", "PrivacySettings_DontSellMyPersonalInformation");
    say(DialogType::PrivacySettings, "Frame/Body/Consent/State", "Consent_Off");
    say(DialogType::Tracking, "Frame/HeaderPlace", "Privacy/IOS14_First_Trigger_Title");
    say(DialogType::Tracking, "Frame/Body/Text", "Privacy/IOS14_First_Trigger_Desc");
    ForEveryLanguageAndShape([&](const std::string& where) {
        for (const ComplianceDialog::Question& question : all) {
            // Nobody answers here: the dialog is measured and closed, so its result is dropped.
            ComplianceDialog::Ask(question).Forget();
            Run(0.25f);
            auto* dialog = engine::Scene::FindFirst<ComplianceDialog>();
            const std::string name = where + engine::EnumName(question.type);
            ExpectTextsFit(*dialog->Owner(), name + " ");
            if (where.starts_with("de ")) Picture("privacy_" + name + ".png");
            dialog->Close();
            // Lets the closed dialog go, or FindFirst could return it again for the next question.
            Frames(2);
        }
    });
}

TEST(LegalSignatureTest, IsOverTheTextsInTheirOrder) {
    const engine::Json request{{"appId", "a"},          {"appVersion", "1"},       {"language", "English"},
                               {"platform", "android"}, {"requestTimestamp", 100}, {"sdkVersion", "4.3.0"},
                               {"userId", "u"}};
    // Request and key are fixed, so any change in which values are signed, or in how they are
    // joined, changes the result. The timestamp is a number among texts and is part of the request
    // too.
    EXPECT_EQ(VellGamesComplianceAdapter::Sign(request, "0123456789abcdef0123456789abcdef"),
              "OTA3MGUyMmJkOTU2OGEyY2JkMGZjOWNmZmRlMzU0ZmY=");
}

} // namespace
} // namespace game
