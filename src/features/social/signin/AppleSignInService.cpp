/*
 * Signs the player in with Apple and remembers in a stored flag whether he is bound. Login tries
 * the quick way first and, unless the player cancelled it, goes on to the full question. Both ways
 * end in OnCredential, which keeps the user in memory and sets the flag, or in Fail, which clears
 * it. On the way to OnError, platform error numbers become the game's own enum and a text.
 */
#include "features/social/signin/AppleSignInService.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"

using platform::AppleCredential;
using platform::AppleError;
using platform::AppleIdProvider;

namespace game {

static constexpr int k_appleCancelled = 1001, k_appleInvalidResponse = 1002;

// The enum's values are the platform's codes less 1000, so 1001 becomes 1. The cast alone would
// let through numbers that belong to no enumerator; EnumIsDefined catches those, and they become
// Unknown.
AppleSignInErrors AppleSignInErrorsExtension::ToInternalError(int platformCode) {
    const auto error = AppleSignInErrors(platformCode - 1000);
    if (engine::EnumIsDefined(error)) return error;
    engine::Log::Warning("Unhandled Adapter enum property for AppleSignIn.");
    return AppleSignInErrors::Unknown;
}

std::string AppleSignInErrorsExtension::GetDescription(AppleSignInErrors error) {
    switch (error) {
    case AppleSignInErrors::Canceled:
        return "The user canceled the authorization attempt";
    case AppleSignInErrors::InvalidResponse:
        return "The authorization request received an invalid response";
    case AppleSignInErrors::NotHandled:
        return "The authorization request wasn't handled";
    case AppleSignInErrors::Failed:
        return "The authorization attempt failed";
    default:
        return "The authorization attempt failed for an unknown reason";
    }
}

// Joins the five parts with blanks and trims the ends, so that empty parts there leave no trace:
// {"", "Ann", "Lee", "", ""} is first " Ann Lee  " and then "Ann Lee". Five empty parts give only
// blanks, which trim to nothing, hence no name.
std::optional<std::string> ConcatenatedName(const std::array<std::string, 5>& fullName) {
    std::string all;
    for (const std::string& part : fullName) all += (&part == &fullName[0] ? "" : " ") + part;
    const std::string trimmed(engine::Trim(all));
    return trimmed.empty() ? std::nullopt : std::optional(trimmed);
}

void AppleSignInService::Initialize() {
    Log().Debug("Initialising...");
    // Where Apple sign-in isn't supported there is nothing to listen to, but OnInitComplete is
    // still raised, so whoever waits for it goes on.
    if (IsSupported())
        AppleIdProvider::Instance().CredentialsRevoked += {this, &AppleSignInService::OnRevoked};
    Log().Debug("Init Complete");
    OnInitComplete();
}

void AppleSignInService::OnRevoked() {
    Log().Error("Credentials have been revoked, login again");
    m_persistency->SetBool(k_boundKey, false, true);
    OnCredentialsRevoked();
}

// Nobody can guess them, so an answer that has them was meant for this question.
static AppleIdProvider::Question GetNonceAndState() {
    const std::string random = engine::ToHex(engine::RandomBytes(16));
    return {"VG_SNS_NONCE_" + random, "VG_SNS_STATE_" + random};
}

void AppleSignInService::Login(Done success, std::function<void(bool)> failure) {
    Log().Debug("Quick Login Started");
    // Both callbacks of the quick login hold a copy, because they may run after this call has
    // returned and the failing one may hand the pair on to LoginWithQuestion.
    const Attempt attempt{std::move(success), std::move(failure)};
    const AppleIdProvider::Question question = GetNonceAndState();
    AppleIdProvider::Instance().QuickLogin(
        question,
        [this, attempt, question](const AppleCredential& credential) {
            OnCredential(credential, question.state, attempt);
        },
        [this, attempt](const AppleError& error) {
            Log().Debug("Quick Login Error: {0} {1} {2} {3}", error.description, error.code, error.domain,
                        error.failureReason);
            // Code 1001 alone doesn't count as a cancel: the domain must match and the failure
            // reason must be empty. Anything else leads to the full login, and the caller hears
            // nothing until that one ends.
            const bool isCancelled = error.code == k_appleCancelled && error.failureReason.empty() &&
                                     error.domain == "com.apple.AuthenticationServices.AuthorizationError";
            isCancelled ? Fail(error.code, attempt) : LoginWithQuestion(attempt);
        });
}

void AppleSignInService::LoginWithQuestion(const Attempt& attempt) {
    Log().Debug("Login Started");
    // The second question gets a pair of its own, and its answer is compared with this state, not
    // with the one of the quick login.
    const AppleIdProvider::Question question = GetNonceAndState();
    AppleIdProvider::Instance().Login(
        question,
        [this, attempt, question](const AppleCredential& credential) {
            OnCredential(credential, question.state, attempt);
        },
        [this, attempt](const AppleError& error) {
            Log().Debug("Login Error: {0} {1} {2} {3}", error.description, error.code, error.domain,
                        error.failureReason);
            Fail(error.code, attempt);
        });
}

void AppleSignInService::OnCredential(const AppleCredential& credential, const std::string& sentState,
                                      const Attempt& attempt) {
    // An answer with another state belongs to another question. It is treated as error 1002, so
    // the caller's failure gets false for cancelled.
    if (credential.state != sentState) {
        Log().Debug("State is not valid that received by Login. State: {0}", credential.state);
        return Fail(k_appleInvalidResponse, attempt);
    }
    // Set before the success callback, so that GetMe already answers inside it.
    m_self = AppleUser{credential.userId, ConcatenatedName(credential.fullName), credential.email,
                       credential.identityToken};
    if (attempt.success) attempt.success();
    Log().Debug("Login Complete");
    m_persistency->SetBool(k_boundKey, true, true);
    OnLoggedIn(credential);
}

// The common end of both login ways. A failed or cancelled attempt also unbinds the player who was
// bound before. The caller's own callback runs first, the OnError event last.
void AppleSignInService::Fail(int platformCode, const Attempt& attempt) {
    if (attempt.failure) attempt.failure(platformCode == k_appleCancelled);
    Log().Error("There was an error in Apple Adapter Service");
    m_persistency->SetBool(k_boundKey, false, true);
    const AppleSignInErrors error = AppleSignInErrorsExtension::ToInternalError(platformCode);
    OnError({error, AppleSignInErrorsExtension::GetDescription(error)});
}

void AppleSignInService::Logout(Done success) {
    Log().Debug("Logout");
    m_persistency->SetBool(k_boundKey, false, true);
    OnLoggedOut();
    if (success) success();
}

void AppleSignInService::GetIdCredentialState(std::function<void(platform::AppleCredentialState)> success,
                                              Done failure) {
    // Apple is asked by user id, and that is known only after a login in this run, so until then
    // the failure comes at once, inside the call.
    if (!m_self || m_self->UserId.empty()) {
        if (failure) failure();
        return;
    }
    AppleIdProvider::Instance().GetCredentialState(m_self->UserId, [success, failure](const auto& state) {
        if (state && success) success(*state);
        if (!state && failure) failure();
    });
}

} // namespace game
