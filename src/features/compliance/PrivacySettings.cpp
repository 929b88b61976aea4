// What players may change, see and delete, whenever they like.
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/json/PlainText.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "features/compliance/ComplianceService.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/services/ServiceLocator.h"
#include "net/HttpAdapter.h"
#include "platform/server/LocalServer.h"
#include "save/engine/VGSyncManager.h"
#include "texts/Localization.h"
#include "ui/settings/Setting.h"
#include "ui/widgets/StateLine.h"

#include <algorithm>

using namespace engine;

namespace game {

using namespace ComplianceKeys;

// The locator is asked for the service only after HasService has confirmed it, so the button does
// nothing while no compliance service is registered.
static void ShowPrivacy() {
    if (ServiceLocator::Instance().HasService<IComplianceService>())
        ServiceLocator::Instance().GetService<IComplianceService>().ShowPrivacyPolicySettings();
}
static const Setting s_privacySetting({.name = "Privacy",
                                       .text = "Settings/Privacy",
                                       .icon = "icon_privacy",
                                       .order = 70,
                                       .pressed = ShowPrivacy});

// Nothing else can be pressed while an answer is on its way.
class LegalWait {
public:
    LegalWait() : m_screen(Template::Create("Compliance_Wait")) {
        // An answer can take longer than the scene lasts. Kept across loads, the screen goes on
        // holding off other presses until the destructor takes it away.
        Scene::KeepAcrossLoads(m_screen);
        Object* line = m_screen->Find("Line");
        line->Get<StateLine>()->ShowWaiting();
        line->SetActive(false); // until it takes a moment
    }
    ~LegalWait() {
        if (m_screen) Destroy(m_screen.Get());
    }
    // A copy would destroy the same screen a second time. The wait belongs to one scope and ends
    // with it, whether that is left by return or by exception.
    LegalWait(const LegalWait&) = delete;

private:
    Ref<Object> m_screen;
};

static Promise<ComplianceDialog::Answer> SayItFailed() {
    return ComplianceDialog::Ask({.type = DialogType::Error});
}

// Nothing when it failed, which the player then knows.
Task<std::optional<Json>> ComplianceService::AskLegalService(std::string path, Json members) {
    // Stays empty unless Tell goes through, and so carries the failure out of the handler, where
    // C++ allows no co_await.
    std::optional<Json> answer;
    {
        // The inner block ends the wait before the failure is shown; otherwise the waiting screen
        // would still be there beside the error dialog.
        const LegalWait wait;
        try {
            answer = co_await m_legal->Tell(m_userService->GetUserId(), path, members);
        } catch (const Error& error) {
            Log().Warn("{0} failed: {1}", path, error.what());
        }
    }
    if (!answer) co_await SayItFailed();
    co_return answer;
}

void ComplianceService::ShowPrivacyPolicySettings() {
    // A button's handler can't await, so the task is started here and watched. What the steps
    // below don't catch themselves ends as a rejection and gets the error dialog.
    const Promise<> opened = OpenPrivacySettings();
    opened.OnSettled([opened] { // a full disk, for one, has no room for the copy
        if (opened.IsRejected()) SayItFailed().Forget();
    });
    opened.Forget();
}

// Learns from the service what it can, builds one dialog from the consents as they stand now, and
// goes on to the one task that the pressed button names.
Task<> ComplianceService::OpenPrivacySettings() {
    bool isCalifornian = false;
    if (m_legal->HasServer()) { // when it doesn't answer, all else can still be read and changed
        constexpr float k_longestSeconds = 3;
        const LegalWait wait;
        const Promise<> texts = LearnLegalTexts();
        Promise<std::optional<bool>> known = IsCalifornian();
        // After three seconds the same promise is resolved with an empty value, which value_or
        // turns into "not Californian". The limit concerns this question alone: the texts,
        // requested before it, are awaited without it.
        Delay(k_longestSeconds).OnSettled([known]() mutable { known.Resolve(std::optional<bool>()); });
        isCalifornian = (co_await known).value_or(false);
        co_await texts;
    }
    ComplianceDialog::Question question{.type = DialogType::PrivacySettings};
    // Either sign is enough: a status other than NoResponse, or the mark that the consent was
    // shown once. A player who saw it and never answered can thus still change it here.
    const bool wasAsked =
        GetGDPRConsentStatus() != ConsentStatus::NoResponse || m_persistency->GetBool(k_consentShownOnce);
    if (!wasAsked || SkipsConsent("GDPR")) question.without.push_back("Frame/Body/Consent");
    // For a Californian the part stays whatever the status is. Elsewhere it stays only if CCPA
    // isn't skipped and there is an answer already, so that an earlier choice can be taken back.
    if (!isCalifornian && (SkipsConsent("CCPA") || GetCCPAConsentStatus() == ConsentStatus::NoResponse))
        question.without.push_back("Frame/Body/Ccpa");
    // The two texts work differently: the consent line tells the present state, while the CCPA one
    // names what pressing it leads to. Who has denied therefore reads "Enable".
    question.texts = {{"Frame/Body/Consent/State",
                       GetGDPRConsentStatus() == ConsentStatus::Accept ? "Consent_On" : "Consent_Off"},
                      {"Frame/Body/Ccpa/Text", IsCCPADenied()
                                                   ? "PrivacySettings_EnableLimitedDataSharing"
                                                   : "PrivacySettings_DontSellMyPersonalInformation"}};
    const Answer answer = co_await ComplianceDialog::Ask(std::move(question));
    // The answer names one button, so at most one of these runs. Any other button just closes the
    // settings.
    if (answer.button == "Consent") co_await ChangeGDPRConsent();
    if (answer.button == "Ccpa") co_await ChangeCCPAConsent();
    if (answer.button == "ShowMyData") co_await CopyMyData();
    if (answer.button == "DeleteMyData") co_await DeleteMyData();
}

Task<> ComplianceService::ChangeGDPRConsent() {
    // Read before the dialog, to tell a change from a mere "Ok". NoResponse counts as off: who
    // leaves the switch off and presses "Ok" keeps NoResponse, and only the last event is sent.
    const bool wasOn = GetGDPRConsentStatus() == ConsentStatus::Accept;
    const Answer answer = co_await ComplianceDialog::Ask({.type = DialogType::ChangeConsent, .isOn = wasOn});
    if (answer.button != "Ok") co_return;
    if (answer.isOn != wasOn) {
        SetGDPRConsent(answer.isOn ? ConsentStatus::Accept : ConsentStatus::Deny);
        // The choice is set already, so the player needn't wait for the service to hear of it.
        TellGDPRConsent().Result().Forget();
        SendComplianceEvent("change_consent_status", answer.isOn ? "consent_on" : "consent_off");
    }
    SendComplianceEvent("change_consent_status", "ok");
}

Task<> ComplianceService::ChangeCCPAConsent() {
    // Read once and used to the end: texts, new status and event must all speak of the same
    // direction, even after several rounds of the loop.
    const bool wasDenied = IsCCPADenied();
    const std::string about =
        wasDenied ? "CCPA_EnableLimitedDataSharing" : "CCPA_DontSellMyPersonalInformation";
    std::string pressed = "Back";
    // "Back" as the first value lets the loop begin. Only "Back" in the confirmation repeats it;
    // in the first dialog everything but "Change" leaves at once, a "Back" included.
    while (pressed == "Back") {
        ComplianceDialog::Question question{.type = DialogType::CCPAConsent};
        question.texts = {
            {"Frame/Body/Text", about + "_Body"},
            {"Frame/Buttons/Change", wasDenied ? "CCPA_TurnOnRelevantAds" : "CCPA_TurnOffRelevantAds"}};
        pressed = (co_await ComplianceDialog::Ask(std::move(question))).button;
        if (pressed != "Change") break;
        ComplianceDialog::Question confirmation{.type = DialogType::CCPAConsentConfirmation};
        confirmation.texts = {{"Frame/Body/Text", about + "Confirmation_Body"}};
        pressed = (co_await ComplianceDialog::Ask(std::move(confirmation))).button;
    }
    if (pressed == "Confirm") {
        // Turns the status round: denied becomes Accept, all else becomes Deny. Both parties are
        // told after that, without keeping the player waiting.
        SetCCPAConsent(wasDenied ? ConsentStatus::Accept : ConsentStatus::Deny);
        TellCCPAConsent().Result().Forget();
        TellAttributionPartner().Forget();
        SendComplianceEvent("change_ccpa_consent_status", wasDenied ? "consent_on" : "consent_off");
    }
    // Sent however the notice ended, so a confirmed change gives two events.
    SendComplianceEvent("ccpa_consent_notice", "close");
}

// --- A copy of the player's data ---

static bool IsWordCharacter(char32_t c) {
    // isalnum is defined for small values only, hence the bound of 128. Above it, all from 0xC0 on
    // counts as a letter: "é" (0xE9) passes, "§" (0xA7) doesn't.
    return (c < 128 && std::isalnum(int(c))) || c == '_' || c == '-' || c >= 0xC0;
}
// "name.more@somewhere.org": the last part has two to four letters.
static bool IsValidEmail(const std::string& text) {
    constexpr std::size_t k_longest = 254;
    const std::vector<std::string> halves = Split(text, '@');
    // The length is in bytes, not in characters. "a@b@c" splits into three and is refused, as is
    // "@b.org" with nothing before the sign.
    if (text.size() > k_longest || halves.size() != 2 || halves[0].empty()) return false;
    const auto areWords = [](const std::string& part, bool withDots) {
        return std::ranges::all_of(ToCodePoints(part),
                                   [&](char32_t c) { return IsWordCharacter(c) || (withDots && c == '.'); });
    };
    const std::vector<std::string> parts = Split(halves[1], '.');
    const std::size_t lastLength = ToCodePoints(parts.back()).size();
    return areWords(halves[0], true) && parts.size() > 1 && lastLength >= 2 && lastLength <= 4 &&
           std::ranges::all_of(
               parts, [&](const std::string& part) { return !part.empty() && areWords(part, false); });
}

// What the service wrote to the player since; "" when that comes by e-mail.
static Task<std::string> FetchLetter(std::string kind) {
    const std::string address = platform::LocalServer::AddressOf("LETTERS", "/letters");
    if (address.empty()) co_return "";
    const ResponseData response = co_await HttpAdapter().Get(address);
    const Json letters = ReadableJson(response.Body);
    // An answer that is no list gives no letter. Of several letters of one kind, the first in the
    // list is taken.
    if (letters.is_array())
        for (const Json& letter : letters)
            if (TextMember(letter, "kind") == kind) co_return TextMember(letter, "text");
    co_return "";
}

// The empty text is passed on untranslated, because WithLetter takes it as the sign to leave the
// letter out.
static Task<std::string> FetchCode() {
    const std::string code = co_await FetchLetter("code");
    co_return code.empty() ? "" : Localization::Translate("Legal/Letter_Code_Body", code);
}
// What is known of him elsewhere, and his game, which lies on this machine.
static std::string KeepCopy(Json copy) {
    if (const VGSyncManager* saves = VGSyncManager::Instance())
        for (const std::string& file : saves->GetFilenames()) try {
                // The try stands inside the loop, so a file that can't be parsed costs only
                // itself. The right side is evaluated first, which keeps such a file from leaving
                // an empty entry.
                copy["game"][file] = ParseJson(saves->GetGameState(file).ToString());
            } catch (const Error& error) { // the rest is still his
                Log::Warning("The copy lacks " + file + ": " + error.what());
            }
    const Files::Path file = Files::DataFolder() / "your_data.json";
    // The name is fixed, so a new copy takes the place of the last one. A failure here isn't
    // caught, and the player hears of it through ShowPrivacyPolicySettings.
    Files::WriteSafely(file, copy.dump(2));
    return Localization::Translate("Legal/Letter_Data_Body", file.string());
}
static Task<std::string> FetchCopy() {
    // Without a letter nothing is written to this machine, and the saved games aren't read either.
    const std::string data = co_await FetchLetter("data");
    co_return data.empty() ? "" : KeepCopy(ParseJson(data));
}

static ComplianceDialog::Question WithLetter(DialogType type, const std::string& letter) {
    ComplianceDialog::Question question{.type = type, .texts = {{"Frame/Body/Letter", letter}}};
    if (letter.empty()) question.without = {"Frame/Body/Letter", "Frame/Body/Here"};
    return question;
}

// Who knows of no server is told of the copy alone: nobody else keeps anything of him.
static ComplianceDialog::Question WithCopyOfThisMachine() {
    ComplianceDialog::Question question = WithLetter(DialogType::Success, KeepCopy(Json::object()));
    // Added to the texts, since the letter is among them already; the list of parts to leave out
    // is set as a whole instead.
    question.texts.emplace_back("Frame/HeaderPlace", "ShowMyData_Title");
    question.without = {"Frame/Body/Text", "Frame/Body/Here"};
    return question;
}

// A copy goes only to who has proved that the address is his.
Task<> ComplianceService::CopyMyData() {
    if (!m_legal->HasServer()) {
        co_await ComplianceDialog::Ask(WithCopyOfThisMachine());
        co_return;
    }
    const EmailAddress address = co_await AskForEmail();
    // An empty address means that the player turned back or that the service failed, which he has
    // been told by then.
    if (address.text.empty()) co_return;
    if (!address.isProved && !co_await AskForCode(address.text)) co_return;
    co_await ComplianceDialog::Ask(WithLetter(DialogType::Success, co_await FetchCopy()));
}

Task<ComplianceService::EmailAddress> ComplianceService::AskForEmail() {
    // Each further round shows the field as wrong. It is reached only by "EnterCode" when neither
    // the player nor the service has a usable address.
    for (bool isWrong = false;; isWrong = true) {
        ComplianceDialog::Question question{.type = DialogType::ShowMyData, .isWrong = isWrong};
        question.accepts = IsValidEmail;
        const Answer answer = co_await ComplianceDialog::Ask(std::move(question));
        if (answer.button == "Submit") {
            SendComplianceEvent("show_my_data", "submit_email");
            Json members;
            members["email"] = answer.text;
            // The address is handed on only if the request went through; otherwise no code is on
            // its way that could be asked for.
            const bool isSent = (co_await AskLegalService("/personal-data/show", members)).has_value();
            co_return EmailAddress{.text = isSent ? answer.text : ""};
        }
        if (answer.button != "EnterCode") co_return EmailAddress();

        SendComplianceEvent("show_my_data", "enter_code");
        if (IsValidEmail(answer.text)) co_return EmailAddress{.text = answer.text}; // the code came there
        // The field held no valid address, so the service is asked which one it has for this user.
        const auto known = co_await AskLegalService("/get-user-data", Json::object());
        if (!known) co_return EmailAddress();
        const std::string email = TextMember(*known, "email");
        // Only a JSON true counts as proof. A missing member gives null, which is unequal to it,
        // and the code is then asked for.
        if (!email.empty())
            co_return EmailAddress{.text = email,
                                   .isProved = known->value("emailIsVerified", Json()) == true};
    }
}

Task<bool> ComplianceService::AskForCode(std::string email) {
    // Fetched once, before the loop, so a wrong code leaves the same letter on show.
    const std::string letter = co_await FetchCode();
    for (bool isWrong = false;; isWrong = true) {
        ComplianceDialog::Question question = WithLetter(DialogType::Confirmation, letter);
        question.isWrong = isWrong;
        question.accepts = [](const std::string& code) { return !code.empty(); };
        const Answer answer = co_await ComplianceDialog::Ask(std::move(question));
        if (answer.button == "NewCode") {
            SendComplianceEvent("show_my_data", "request_new_code");
            // The nested run does everything up to handing over the copy. The false afterwards
            // stops the outer one, which would otherwise hand it over again.
            co_await CopyMyData(); // from the start
            co_return false;
        }
        if (answer.button != "Submit") co_return false;

        SendComplianceEvent("show_my_data", "submit_code");
        const std::optional<bool> isRight = co_await CheckCode(email, answer.text);
        // Three outcomes: none means that there was no verdict and the player knows, so it ends
        // here; false asks again with the field marked wrong; true lets the copy go.
        if (!isRight) co_return false;
        if (*isRight) co_return true;
    }
}

Task<std::optional<bool>> ComplianceService::CheckCode(std::string email, std::string code) {
    Json members;
    members["email"] = email;
    members["emailVerificationCode"] = code;
    try {
        // Declared inside the try, so the screen is gone before a handler runs or the error dialog
        // opens.
        const LegalWait wait;
        co_await m_legal->Tell(m_userService->GetUserId(), "/personal-data/verify-email", members);
        co_return true;
    } catch (const RestError& error) {
        // Only a refusal by the service makes the code wrong. A RestError made on this side says
        // nothing about the code and falls through to the error dialog.
        if (!error.IsMadeHere()) co_return false; // the service has answered, and refuses it
    }
    co_await SayItFailed();
    co_return std::nullopt;
}

// --- The end of it ---

Task<> ComplianceService::DeleteMyData() {
    if ((co_await ComplianceDialog::Ask({.type = DialogType::DeleteMyData})).button != "Yes") co_return;
    SendComplianceEvent("delete_my_data", "confirm_first");
    if ((co_await ComplianceDialog::Ask({.type = DialogType::DeleteMyDataConfirmation})).button != "Yes")
        co_return;
    SendComplianceEvent("delete_my_data", "confirm_second"); // later nothing may be told
    if (m_legal->HasServer()) {
        const ConsentStatus gdpr = GetGDPRConsentStatus();
        Json members;
        members["locale"] = ApplicationInfo::CurrentLocale();
        // The last state of the consents goes along. The GDPR one has three values: null for no
        // answer, true for Accept, false for Deny.
        members["tosStatus"] = m_persistency->GetBool(k_terms);
        members["gdprStatus"] =
            gdpr == ConsentStatus::NoResponse ? Json() : Json(gdpr == ConsentStatus::Accept);
        const std::string kvd = m_persistency->GetString(k_kvd);
        members["kvd"] = kvd.empty() ? Json() : Json(kvd);
        // The service comes first: if it fails, nothing on the device is touched and the game goes
        // on, so the player can try again.
        if (!co_await AskLegalService("/personal-data/delete", members)) co_return;
    }
    // From here on there is no way back: the data on the device goes, the dialog is given ten
    // seconds, and then the game quits.
    if (m_onDeleteDataFromDevice) m_onDeleteDataFromDevice();
    constexpr float k_waitTimeBeforeClose = 10;
    co_await ComplianceDialog::Ask({.type = DialogType::DeletedData, .seconds = k_waitTimeBeforeClose});
    App::Quit();
}

} // namespace game
