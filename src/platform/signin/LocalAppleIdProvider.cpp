#include "engine/base/MainThread.h"
#include "platform/signin/AppleIdProvider.h"
#include "platform/signin/LocalSignInScreen.h"

using engine::MainThread::Post;

namespace platform {
namespace {

constexpr int k_cancelledCode = 1001, k_failedCode = 1004;

// Accounts on the local server take the place of the real ones.
class LocalAppleIdProvider : public AppleIdProvider {
public:
    bool IsSupported() const override {
        return true;
    } // whether players are offered it, the server's settings say

    // Nothing lies on this device: the player is always asked.
    void QuickLogin(const Question&, Done, Failed failed) override {
        Post([failed] { failed({.code = k_failedCode, .description = "No credentials on this device"}); });
    }
    void Login(const Question& question, Done done, Failed failed) override {
        LocalSignInScreen::Ask("Apple", [this, question, done, failed](const LocalAccount* account) {
            if (!account) return failed({.code = k_cancelledCode, .description = "Cancelled"});
            m_userId = account->userId;
            done({.userId = account->userId,
                  .fullName = {"", account->name},
                  .state = question.state,
                  .identityToken = account->token});
        });
    }

    void GetCredentialState(const std::string& userId,
                            std::function<void(std::optional<AppleCredentialState>)> done) override {
        Post([done, isKnown = userId == m_userId] {
            done(isKnown ? AppleCredentialState::Authorized : AppleCredentialState::NotFound);
        });
    }

private:
    std::string m_userId; // who signed in last
};

std::unique_ptr<AppleIdProvider> s_appleIdProvider;

} // namespace

AppleIdProvider& AppleIdProvider::Instance() {
    if (!s_appleIdProvider) s_appleIdProvider = std::make_unique<LocalAppleIdProvider>();
    return *s_appleIdProvider;
}
void AppleIdProvider::Use(std::unique_ptr<AppleIdProvider> provider) {
    s_appleIdProvider = std::move(provider);
}

} // namespace platform
