#pragma once

#include "engine/base/Enum.h"
#include "engine/json/Json.h"
#include "engine/object/Component.h"
#include "engine/object/Promise.h"
#include "engine/object/Ref.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Toggle.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

ENUM(DialogType, int, None = 0, Notice, CCPAConsent, CCPAConsentConfirmation, GDPRConsent, PrivacySettings,
     ShowMyData, Confirmation, Success, DeleteMyData, DeleteMyDataConfirmation, DeletedData, Error,
     ChangeConsent, // the GDPR consent as the settings show it: with a switch
     Page,          // a legal text
     Tracking)      // before the system asks whether the player may be followed

// The legal dialogs. They stand above all else on the screen, also before the game has loaded, and bring
// their own texts. Each is a template, "Compliance_Notice"; what is pressed there answers the question:
//
//   const ComplianceDialog::Answer answer = co_await ComplianceDialog::Ask({.type =
//   DialogType::DeleteMyData}); if (answer.button == "Yes") ...
//
// One is seen at a time. Who asks over another has it back afterwards.
class ComplianceDialog : public engine::Component {
    COMPONENT(ComplianceDialog, engine::Component)
public:
    struct Question {
        DialogType type;
        // Texts that aren't those of the template, by path: terms, or as they stand.
        std::vector<std::pair<std::string, std::string>> texts = {};
        std::vector<std::string> without = {};                // parts that go, by path
        bool isOn = false;                                    // the switch
        bool isWrong = false;                                 // what was typed before
        std::function<bool(const std::string&)> accepts = {}; // what is typed, before "Submit" counts
        float seconds = 0;                                    // after which it closes by itself; 0: never
    };
    struct Answer {
        std::string button; // its name; "Close" also for Escape; "" when there is no such dialog
        std::string text;   // that was typed
        bool isOn = false;
    };
    static engine::Promise<Answer> Ask(Question question);

    engine::Ref<engine::InputField> Input;
    engine::Ref<engine::Object> Fault; // says that the input won't do, until the next key
    engine::Ref<engine::Toggle> Switch;
    engine::Ref<engine::Label> SwitchText, Countdown;
    FIELDS(ComplianceDialog, Input, Fault, Switch, SwitchText, Countdown)

    void Press(const std::string& button);
    void Close() { Press("Close"); }
    void OpenLink(const std::string& id); // above this dialog
    METHODS(ComplianceDialog, Press, Close, OpenLink)

    void Tick() override;

private:
    void Open(Question question);
    void OnTyped(const std::string&);
    void ShowSwitch(bool isOn);
    void StandBesideLoader();

    Question m_question;
    engine::Promise<Answer> m_answer;
    double m_openedAt = 0; // real seconds
};

// The company that the legal texts speak of, and how they look on paper: they are made for white.
namespace LegalTexts {
inline constexpr char k_company[] = "Ovrin";
std::string OnPaper(const std::string& text);
void Replace(const engine::Json& texts); // those of the current language that the legal service has changed
} // namespace LegalTexts

// A link of the legal texts: "tosLink", "privacyPolicyLink", "legalAds". It opens the game's own page, or in
// the browser the one that a setting names.
void OpenLegalLink(const std::string& id);

} // namespace game
