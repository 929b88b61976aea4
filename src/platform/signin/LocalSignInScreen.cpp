#include "platform/signin/LocalSignInScreen.h"

#include "engine/base/MainThread.h"
#include "engine/base/Text.h"
#include "engine/json/Json.h"
#include "engine/net/WebRequest.h"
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

static std::string LastNameKey(const std::string& service) {
    return "signin_" + ToLower(service) + "_name";
}

void LocalSignInScreen::Ask(const std::string& service, Done done) {
    Object* screen = s_openSignIn ? nullptr : Template::Create("LocalSignInScreen");
    s_openSignIn = screen ? screen->Get<LocalSignInScreen>() : s_openSignIn.Get();
    if (!screen) return MainThread::Post([done] { done(nullptr); }); // one question at a time
    Scene::KeepAcrossLoads(screen);
    s_openSignIn->Open(service, std::move(done));
}

void LocalSignInScreen::Open(const std::string& service, Done done) {
    m_service = service;
    m_done = std::move(done);
    Title->SetText(service);
    Show(nullptr);
    Name->changed += {this, &LocalSignInScreen::OnTyped};
    Password->changed += {this, &LocalSignInScreen::OnTyped};
    Password->ended += {this, &LocalSignInScreen::OnPasswordEnded};
    Name->SetText(Preferences::GetText(LastNameKey(service)));
    OnTyped();
    (Name->Text().empty() ? Name : Password)->Focus();
}

void LocalSignInScreen::OnTyped(const std::string&) {
    Okay->SetInteractable(!m_isAsking && !Trim(Name->Text()).empty() && !Password->Text().empty());
}

void LocalSignInScreen::OnPasswordEnded(const std::string&) {
    if (Password->EndedByReturn()) LogIn();
}

void LocalSignInScreen::LogIn() {
    if (!Okay->IsInteractable()) return;
    m_isAsking = true;
    OnTyped();
    Show(nullptr);
    const std::string name(Trim(Name->Text()));
    Preferences::SetText(LastNameKey(m_service), name);
    const std::string path = "/signin/" + ToLower(m_service);
    WebRequest request{.url = LocalServer::AddressOf("SIGNIN", path), .method = "POST", .timeout = 15};
    request.body = JsonText({{"name", name}, {"password", Password->Text()}});
    SendWebRequest(std::move(request), [self = Ref(this)](const WebResponse& answer) {
        if (self) self->OnAnswer(answer.status, answer.body);
    });
}

void LocalSignInScreen::OnAnswer(int status, const std::string& body) {
    constexpr int kWrongPassword = 403, kTooOften = 429;
    const Json told = Json::parse(body, nullptr, false);
    if (status == 200 && told.is_object()) {
        const LocalAccount account{told.value("user_id", ""), std::string(Trim(Name->Text())),
                                   told.value("token", "")};
        return Close(&account);
    }
    m_isAsking = false;
    OnTyped();
    Show(status == kWrongPassword ? WrongPassword : status == kTooOften ? TooOften : NoAnswer);
}

void LocalSignInScreen::Show(const Ref<Label>& problem) {
    for (const Ref<Label>& label : {WrongPassword, TooOften, NoAnswer})
        label->Owner()->SetActive(label == problem);
}

void LocalSignInScreen::Cancel() {
    Close(nullptr);
}

void LocalSignInScreen::Close(const LocalAccount* account) {
    Destroy(Owner());
    s_openSignIn = nullptr;
    if (const Done done = std::exchange(m_done, nullptr)) done(account);
}

} // namespace platform
