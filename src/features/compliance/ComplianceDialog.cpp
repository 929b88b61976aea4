/*
 * Puts the legal questions on the screen and hands back what was pressed. Ask makes a dialog from
 * its template, lays it on a stack that all of them share and returns a promise; Open fills in the
 * texts and hooks up the switch and the input. Press, which Close also uses when the time is up,
 * takes the dialog off the stack, shows the one below and settles the promise last.
 */
#include "features/compliance/ComplianceDialog.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "features/compliance/ComplianceService.h"
#include "game/GameLoader.h"
#include "texts/Localization.h"
#include "texts/ReplacedTexts.h"
#include "ui/UIUtils.h"
#include "ui/popups/GenericDialogs.h"

#include <cmath>

using namespace engine;

namespace game {

REGISTER_COMPONENT(ComplianceDialog)

static std::vector<Ref<ComplianceDialog>> s_openLegalDialogs; // the last is seen

static void ShowLastLegalDialog() {
    // Empty references go first, since each one that stays is dereferenced below. Of A, B and C
    // only C is active; once C is erased, the same loop brings B back.
    std::erase_if(s_openLegalDialogs, [](const Ref<ComplianceDialog>& dialog) { return !dialog; });
    for (const Ref<ComplianceDialog>& dialog : s_openLegalDialogs)
        dialog->Owner()->SetActive(dialog == s_openLegalDialogs.back());
}

// None: the analytics don't hear of it.
static const char* NameInAnalytics(DialogType type) {
    switch (type) {
    case DialogType::Notice:
        return "tos_notice";
    // Both share a name, so "visible" doesn't tell the question at the start from the one in the
    // settings.
    case DialogType::GDPRConsent:
    case DialogType::ChangeConsent:
        return "consent_notice";
    case DialogType::CCPAConsent:
        return "ccpa_consent_notice";
    case DialogType::CCPAConsentConfirmation:
        return "ccpa_consent_confirmation";
    case DialogType::PrivacySettings:
        return "privacy_settings";
    case DialogType::ShowMyData:
        return "show_my_data";
    case DialogType::DeleteMyData:
        return "delete_my_data";
    default:
        return nullptr;
    }
}

Promise<ComplianceDialog::Answer> ComplianceDialog::Ask(Question question) {
    Object* screen = Template::Create("Compliance_" + EnumName(question.type));
    auto* dialog = screen ? screen->Get<ComplianceDialog>() : nullptr;
    // The promise comes already settled, with an empty button, so the caller doesn't wait for a
    // dialog that nobody sees.
    if (!dialog) return Promise<Answer>::Resolved(Answer());
    Scene::KeepAcrossLoads(screen);
    s_openLegalDialogs.push_back(dialog);
    dialog->Open(std::move(question));
    ShowLastLegalDialog();
    return dialog->m_answer;
}

std::string LegalTexts::OnPaper(const std::string& text) {
    constexpr char k_grey[] = "#91959D", k_ink[] = "#5a3418", k_link[] = "#1078FC",
                   k_linkOnPaper[] = "#14609c";
    const std::string dark = ReplaceAll(ReplaceAll(text, k_grey, k_ink), k_link, k_linkOnPaper);
    // "<link=a>x</link>" becomes "<u><link=a>x</link></u>". A text that went through twice would
    // be underlined twice, so it must come here only once.
    return ReplaceAll(ReplaceAll(dark, "<link=", "<u><link="), "</link>", "</link></u>");
}

void LegalTexts::Replace(const Json& texts) {
    const auto isLegal = [](const std::string& term) { return term.find('/') == std::string::npos; };
    // The order of the checks counts: get is reached only for a string, and a term with a slash is
    // left as it is.
    for (const auto& [term, text] : texts.items())
        if (!isLegal(term) || !text.is_string() || !ReplaceText(term, text.get<std::string>()))
            Log::Warning("Key is not exists in translation: " + term);
}

void ComplianceDialog::Open(Question question) {
    m_question = std::move(question);
    m_openedAt = Time::RealNow();
    // Comes before the loop over the labels, so that the question's own texts get the company name
    // and the paper colours too. A path that the template doesn't have is passed over.
    for (const auto& [path, text] : m_question.texts)
        if (Object* place = Owner()->Find(path))
            UIUtils::SafeSetText(place->GetInChildren<Label>(true), Localization::Translate(text));
    for (const std::string& path : m_question.without) UIUtils::SafeSetActive(Owner()->Find(path), false);
    for (Label* label : Owner()->GetAllInChildren<Label>(true))
        if (label->Text().find('{') != std::string::npos || label->Text().find('<') != std::string::npos)
            label->SetText(LegalTexts::OnPaper(FormatText(label->Text(), LegalTexts::k_company)));
    if (Switch) {
        // The handler is added only after the first state is set, so ShowSwitch is called by hand
        // for the text beside it.
        Switch->ShowOn(m_question.isOn);
        Switch->changed += {this, &ComplianceDialog::ShowSwitch};
        ShowSwitch(m_question.isOn);
    }
    if (Input) Input->changed += {this, &ComplianceDialog::OnTyped};
    UIUtils::SafeSetActive(Fault, m_question.isWrong);
    // A button with this name costs the player something. It gets the look of a loss, and Tick
    // leaves it out of what Return presses.
    if (Object* loses = Owner()->Find("Frame/Buttons/Yes"))
        ShowAnswerLook(loses->GetInChildren<Label>(true), AnswerLook::Lose);
    StandBesideLoader();
    if (const char* name = NameInAnalytics(m_question.type)) SendComplianceEvent(name, "visible");
}

// While the game starts, its name stays in sight.
void ComplianceDialog::StandBesideLoader() {
    constexpr Vec2 k_atRight{300, 0}, k_below{0, -290};
    if (!GameLoader::Instance() || m_question.type == DialogType::Page) return;
    // The room stays until Press has closed the last dialog of the stack.
    GameLoader::MakeRoom(true);
    UIUtils::SafeSetActive(Owner()->Find("Cover"), false);
    // A wide screen moves the frame 300 to the right, a tall or square one 290 down.
    if (auto* frame = RectTransform::Of(Owner()->Find("Frame")))
        frame->SetAnchoredPosition(Screen::Width() > Screen::Height() ? k_atRight : k_below);
}

void ComplianceDialog::ShowSwitch(bool isOn) {
    UIUtils::SafeSetText(SwitchText, Localization::Translate(isOn ? "Consent_On" : "Consent_Off"));
}
void ComplianceDialog::OnTyped(const std::string&) {
    UIUtils::SafeSetActive(Fault, false);
}

void ComplianceDialog::OpenLink(const std::string& id) {
    OpenLegalLink(id);
}

void ComplianceDialog::Tick() {
    // Return presses the first of the three that this dialog has, then leaves Tick, because Press
    // may have destroyed the owner.
    if (engine::Input::WentDown(Key::Return))
        for (const char* green : {"Accept", "Submit", "Ok"}) // never what costs something
            if (Owner()->Find(std::string("Frame/Buttons/") + green)) return Press(green);
    if (m_question.seconds <= 0) return;
    const double left = m_question.seconds - (Time::RealNow() - m_openedAt);
    // Rounded up, so 0 shows only when the time is over: of 5 seconds with 1.2 gone, 3.8 are left
    // and 4 is shown. The maximum keeps a late frame from showing a negative number.
    UIUtils::SafeSetText(Countdown, std::to_string(std::max(0, int(std::ceil(left)))));
    if (left <= 0) Close();
}

void ComplianceDialog::Press(const std::string& button) {
    const Answer answer{button, Input ? Input->Text() : "", Switch && Switch->IsOn()};
    // Only "Submit" is checked. A refused text leaves the dialog open and the promise unsettled;
    // the other buttons get through whatever was typed.
    if (button == "Submit" && m_question.accepts && !m_question.accepts(answer.text))
        return UIUtils::SafeSetActive(Fault, true);
    if (m_answer.IsSettled()) return; // a second press in the same frame
    std::erase(s_openLegalDialogs, this);
    Destroy(Owner());
    ShowLastLegalDialog();
    if (s_openLegalDialogs.empty()) GameLoader::MakeRoom(false);
    if (button == "Close" && m_question.type == DialogType::PrivacySettings)
        SendComplianceEvent("privacy_settings", "close");
    if (m_question.type == DialogType::Error) SendComplianceEvent("error", "close");
    // Last, because whoever waits may ask the next question right away and should find the stack
    // and the loader in order.
    m_answer.Resolve(answer);
}

} // namespace game
