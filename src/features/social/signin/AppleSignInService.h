/*
 * Declares the Apple sign-in service, which holds a stored bound flag and, apart from it, the user
 * of the present run, along with the helpers for names and errors.
 */
#pragma once

#include "features/social/signin/IAppleSignInService.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

class AppleSignInService : public AbstractService, public IAppleSignInService {
public:
    void Initialize() override;
    void Login(Done success, std::function<void(bool isCancelled)> failure) override;
    void Logout(Done success) override;
    void GetIdCredentialState(std::function<void(platform::AppleCredentialState)> success,
                              Done failure) override;
    // Read from storage, so after a restart it can be true while GetMe is still null: m_self is
    // filled only by a login in this run.
    bool IsBound() const override { return m_persistency->GetBool(k_boundKey); }
    bool IsSupported() const override { return platform::AppleIdProvider::Instance().IsSupported(); }
    // Points into m_self: null until a login has succeeded, and what it points to changes with the
    // next one.
    const AppleUser* GetMe() const override { return m_self ? &*m_self : nullptr; }

private:
    // The caller's two callbacks, carried together through both stages of a login. Either may be
    // empty.
    struct Attempt {
        Done success;
        std::function<void(bool)> failure;
    };
    void LoginWithQuestion(const Attempt& attempt);
    void OnCredential(const platform::AppleCredential& credential, const std::string& sentState,
                      const Attempt& attempt);
    void Fail(int platformCode, const Attempt& attempt);
    void OnRevoked();

    static constexpr char k_boundKey[] = "appleBound";
    ServiceDependency<IPersistencyService> m_persistency{this};
    std::optional<AppleUser> m_self;
};

// What the player's Apple ID says, as one text; none when it says nothing.
std::optional<std::string> ConcatenatedName(const std::array<std::string, 5>& fullName);

namespace AppleSignInErrorsExtension {
AppleSignInErrors ToInternalError(int platformCode); // 1000 and up
std::string GetDescription(AppleSignInErrors error);
} // namespace AppleSignInErrorsExtension

} // namespace game
