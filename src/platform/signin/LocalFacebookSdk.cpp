/*
 * Answers the game's Facebook calls with accounts on the local server. LogIn gets one from
 * LocalSignInScreen, holds it in m_login and writes the same to a secret file, from which the
 * first Initialize of a later run takes it back. Until Initialize has read that file or LogIn has
 * succeeded, Current gives null and AskFriends finds nobody.
 */
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/json/JsonMapping.h"
#include "engine/json/PlainText.h"
#include "engine/net/WebRequest.h"
#include "platform/server/LocalServer.h"
#include "platform/server/SecretFile.h"
#include "platform/signin/FacebookSdk.h"
#include "platform/signin/LocalSignInScreen.h"

using engine::MainThread::Post;

namespace platform {
namespace {

constexpr char k_loginFile[] = "facebook_login";

// Accounts on the local server take the place of the real ones.
class LocalFacebookSdk : public FacebookSdk {
public:
    void Initialize(std::function<void()> done) override {
        Post([this, done] {
            // The exchange gives the old value, so only the first call reads the file. A later one
            // must not put the stored login over the one in memory, but its done is called all the
            // same.
            if (!std::exchange(m_isInitialized, true)) ReadLogin();
            done();
        });
    }
    bool IsInitialized() const override { return m_isInitialized; }

    void LogIn(const Question& question, std::function<void(const Outcome&)> done) override {
        LocalSignInScreen::Ask("Facebook", [this, question, done](const LocalAccount* account) {
            // An earlier login stays as it was, in memory and in the file.
            if (!account) return done({.isCancelled = true});
            m_login = FacebookLogin{account->token,       account->userId,    account->name, "",
                                    question.permissions, question.isLimited, question.nonce};
            SecretFile::Write(k_loginFile, engine::JsonText(engine::ToJson(*m_login)));
            done({});
        });
    }
    void LogOut() override {
        m_login.reset();
        SecretFile::Delete(k_loginFile);
    }
    const FacebookLogin* Current() const override { return m_login ? &*m_login : nullptr; }

    // All friends who also signed in here: there is no window in which to choose some.
    void AskFriends(const std::string&, std::function<void(const std::vector<std::string>&)> done) override {
        if (!m_login) return Post([done] { done({}); });
        engine::WebRequest request{.url = LocalServer::AddressOf("GRAPH", "/graph") + "/me/friends",
                                   .timeout = 15};
        request.headers.Set("Authorization", "Bearer " + m_login->token);
        engine::SendWebRequest(std::move(request), [done](const engine::WebResponse& answer) {
            std::vector<std::string> ids;
            const engine::Json told = engine::ReadableJson(answer.body);
            // A failed request ends like an empty list of friends: done is called either way.
            if (answer.IsSuccess() && told.is_object())
                for (const engine::Json& user : told.value("data", engine::Json::array()))
                    ids.push_back(engine::TextMember(user, "id"));
            done(ids);
        });
    }
    void SetDataProcessingOptions(const std::vector<std::string>&, int, int) override {
    } // nothing is passed on here

private:
    void ReadLogin() {
        const auto text = SecretFile::Read(k_loginFile);
        if (!text) return;
        try {
            // When this throws, nothing is assigned and nobody is signed in. The file stays until
            // the next LogIn or LogOut.
            m_login = engine::FromJson<FacebookLogin>(engine::ParseJson(*text, k_loginFile));
        } catch (const engine::JsonError&) { // the player is asked again
            engine::Log::Warning("The login can't be read");
        }
    }

    bool m_isInitialized = false;
    std::optional<FacebookLogin> m_login;
};

std::unique_ptr<FacebookSdk> s_facebookSdk;

} // namespace

FacebookSdk& FacebookSdk::Instance() {
    if (!s_facebookSdk) s_facebookSdk = std::make_unique<LocalFacebookSdk>();
    return *s_facebookSdk;
}
// This destroys the provider before it, so references that Instance gave out earlier must not be
// used any more. After null, Instance makes a local one again.
void FacebookSdk::Use(std::unique_ptr<FacebookSdk> sdk) {
    s_facebookSdk = std::move(sdk);
}

} // namespace platform
