/*
 * Asks for a name and a password in a window and lets the local server judge them. Ask creates the
 * window and Open prepares it; LogIn sends the fields, and OnAnswer either closes the window with
 * an account or shows one problem and leaves the player to try again. While a request is on its
 * way, m_isAsking holds back another. Success and Cancel both end in Close, which hands the result
 * to m_done.
 */
#include "platform/signin/LocalSignInScreen.h"

#include "engine/base/MainThread.h"
#include "engine/base/Text.h"
#include "engine/json/PlainText.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/store/Preferences.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace platform {

REGISTER_COMPONENT(LocalSignInScreen)

static Ref<LocalSignInScreen> s_openSignIn;

// Who signed in on this device, the latest first.
static std::string NamesKey(const std::string& service) {
    return "signin_" + ToLower(service) + "_names";
}
static std::vector<std::string> NamesOn(const std::string& service) {
    std::vector<std::string> names = Split(Preferences::GetText(NamesKey(service)), '\n');
    // Without stored names the list must be empty, not hold one empty name, which ShowKnownNames
    // would pick.
    std::erase(names, "");
    return names;
}
static void NoteName(const std::string& service, const std::string& name) {
    constexpr std::size_t k_mostNames = 3;
    std::string all = name;
    std::vector<std::string> others = NamesOn(service);
    std::erase(others, name);
    // With Ann, Bob and Cid stored, Dan leaves Ann and Bob here and the list becomes Dan, Ann,
    // Bob. The minimum keeps resize from filling a shorter list up with empty names.
    others.resize(std::min(others.size(), k_mostNames - 1));
    for (const std::string& other : others) all += "\n" + other;
    Preferences::SetText(NamesKey(service), all);
    Preferences::Save();
}

void LocalSignInScreen::Ask(const std::string& service, Done done) {
    Object* screen = s_openSignIn ? nullptr : Template::Create("LocalSignInScreen");
    // While a window is open, screen is null and the reference keeps that window. The newcomer
    // hears null, as if the player had cancelled.
    s_openSignIn = screen ? screen->Get<LocalSignInScreen>() : s_openSignIn.Get();
    if (!screen) return MainThread::Post([done] { done(nullptr); }); // one question at a time
    Scene::KeepAcrossLoads(screen);
    s_openSignIn->Open(service, std::move(done));
}

void LocalSignInScreen::Open(const std::string& service, Done done) {
    m_service = service;
    m_done = std::move(done);
    Show(nullptr);
    Name->changed += {this, &LocalSignInScreen::OnTyped};
    Password->changed += {this, &LocalSignInScreen::OnTyped};
    Name->ended += {this, &LocalSignInScreen::OnNameEnded};
    Password->ended += {this, &LocalSignInScreen::OnPasswordEnded};
    ShowKnownNames();
    OnTyped();
}

void LocalSignInScreen::ShowKnownNames() {
    const std::vector<std::string> names = NamesOn(m_service);
    // A single name needs no button, as it already stands in the field.
    KnownNames->SetActive(names.size() > 1);
    if (names.empty()) return Name->Focus();
    Pick(names[0]);
    for (const std::string& name : names) {
        auto* button = Template::Create("LocalSignInName", KnownNames)->Get<Button>();
        button->SetText(name);
        button->clicked += [this, name] { Pick(name); };
    }
}

void LocalSignInScreen::Pick(const std::string& name) {
    Name->SetText(name);
    Password->SetText("");
    Password->Focus();
}

void LocalSignInScreen::OnTyped(const std::string&) {
    Okay->SetInteractable(!m_isAsking);
    // With an empty field the button is only grey and can still be clicked: LogIn then leads the
    // player to that field and shows Missing.
    Okay->SetGrey(EmptyField());
}

InputField* LocalSignInScreen::EmptyField() const {
    // Spaces alone are no name, but they do count as a password, which is sent untrimmed.
    if (Trim(Name->Text()).empty()) return Name;
    return Password->Text().empty() ? Password.Get() : nullptr;
}

void LocalSignInScreen::OnNameEnded(const std::string&) {
    if (Name->EndedByReturn()) Password->Focus();
}

void LocalSignInScreen::OnPasswordEnded(const std::string&) {
    if (Password->EndedByReturn()) LogIn();
}

void LocalSignInScreen::LogIn() {
    if (m_isAsking) return;
    if (InputField* empty = EmptyField()) {
        empty->Focus();
        return Show(Missing);
    }
    m_isAsking = true;
    OnTyped();
    Show(nullptr);
    const std::string name(Trim(Name->Text()));
    const std::string path = "/signin/" + ToLower(m_service);
    WebRequest request{.url = LocalServer::AddressOf("SIGNIN", path), .method = "POST", .timeout = 15};
    request.body = JsonText({{"name", name}, {"password", Password->Text()}});
    // The player may cancel before the answer comes. The reference is then empty and the answer is
    // dropped, since Close has already called done. The name is copied because the field can
    // change in the meantime.
    SendWebRequest(std::move(request), [self = Ref(this), name](const WebResponse& answer) {
        if (self) self->OnAnswer(name, answer);
    });
}

void LocalSignInScreen::OnAnswer(const std::string& name, const WebResponse& answer) {
    constexpr int k_wrongPassword = 403, k_tooShort = 422, k_tooOften = 429;
    const Json told = ReadableJson(answer.body);
    const LocalAccount account{TextMember(told, "user_id"), name, TextMember(told, "token")};
    // A success without an id or a token is no login and ends below as NoAnswer.
    if (answer.IsSuccess() && !account.userId.empty() && !account.token.empty()) {
        NoteName(m_service, name);
        return Close(&account);
    }
    // This comes before OnTyped, which reads it to make the button usable again.
    m_isAsking = false;
    OnTyped();
    if (!InputField::Focused()) Password->Focus();
    Show(answer.status == k_wrongPassword ? WrongPassword
         : answer.status == k_tooShort    ? TooShort
         : answer.status == k_tooOften    ? TooOften
                                          : NoAnswer);
}

void LocalSignInScreen::Show(const Ref<Label>& problem) {
    for (const Ref<Label>& label : {Missing, TooShort, WrongPassword, TooOften, NoAnswer})
        label->Owner()->SetActive(label == problem);
}

void LocalSignInScreen::Cancel() {
    Close(nullptr);
}

void LocalSignInScreen::Close(const LocalAccount* account) {
    Destroy(Owner());
    // Cleared before done is called, so that done can ask anew at once. The account is a local of
    // OnAnswer: done must copy what it wants to keep.
    s_openSignIn = nullptr;
    if (const Done done = std::exchange(m_done, nullptr)) done(account);
}

} // namespace platform
