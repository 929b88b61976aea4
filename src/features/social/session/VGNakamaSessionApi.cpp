/*
 * Keeps the player signed in to the social backend and lends that session to calls. A login
 * restores the stored token or signs in with the device, then loads the account, sets the ombrevia
 * id and raises OnAuthenticate. SendRpc and Call go through Ask, which signs in again when the
 * server answers Unauthenticated. The session and the account are shared by all these coroutines,
 * and Invalidate may clear them during a co_await, so they are tested again after a wait.
 */
#include "features/social/session/VGNakamaSessionApi.h"

#include "config/HalcyraAppConfig.h"
#include "engine/base/MainThread.h"
#include "engine/base/NumberText.h"
#include "engine/object/Task.h"
#include "engine/store/Preferences.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "platform/device/Device.h"

#include <limits>

using namespace engine;

namespace game {

static constexpr char k_storedToken[] = "__nakama_session_token";

Promise<RpcResponseCode> VGNakamaSessionApi::Authenticate() {
    // A settled login is replaced by a new one, so that an earlier failure isn't handed to those
    // who ask later.
    if (!m_login || m_login->IsSettled()) m_login = GetAuthenticationTask();
    return *m_login;
}

Promise<RpcResponseCode> VGNakamaSessionApi::AuthenticateSessionAsync(VGNakamaSessionApi* sessionApi) {
    using Code = Promise<RpcResponseCode>;
    // SendRpcAsync relies on this: a null pointer ends there as an empty response with
    // InvalidSession, before the pointer is used.
    if (!sessionApi) return Code::Resolved(RpcResponseCode::InvalidSession);
    return sessionApi->isAuthenticated() ? Code::Resolved(RpcResponseCode::Success)
                                         : sessionApi->Authenticate();
}

void VGNakamaSessionApi::Invalidate() {
    ErrorReporting::RecordLog(std::string("[Nakama] invalidate session.  (session is ") +
                              (session ? "not null)" : "null)"));
    // Ask compares this number before and after its call, to learn whether somebody signed out
    // meanwhile.
    ++m_timesInvalidated;
    session.reset();
    account.reset();
    // If the token stayed in the preferences, RestoreSession would bring the same session back at
    // the next login.
    Preferences::Delete(k_storedToken);
    Preferences::Save();
}

// The device may have changed to another account since: then it signs in anew, and asks once more.
Promise<std::string> VGNakamaSessionApi::Ask(Question question) {
    // The coroutine takes what it needs as parameters, because these are copied into its frame.
    // Captures would die with the lambda, while the coroutine still waits. The other tasks below
    // do the same.
    const auto ask = [](VGNakamaSessionApi* self, Question question) -> Task<std::string> {
        if (!self->session) throw SocialUnreachable("Nobody is signed in");
        const int before = self->m_timesInvalidated;
        try {
            const std::string answer = co_await question(*self->session);
            co_return answer;
        } catch (const SocialApiError& error) {
            // Other refusals go to the caller. Signing in again happens after the handler, because
            // co_await isn't allowed inside a catch.
            if (error.GrpcStatusCode != SocialApiError::Unauthenticated) throw;
        }
        // Say two calls start while the number is 3, and both are refused. The first makes it 4
        // and begins a login; the second finds 4 instead of 3, leaves the new session alone and
        // goes on with it.
        if (before == self->m_timesInvalidated) self->Invalidate(); // else somebody has begun a new one
        const RpcResponseCode code = co_await AuthenticateSessionAsync(self);
        if (code != RpcResponseCode::Success || !self->session)
            throw SocialUnreachable("Signing in again didn't work");
        // A second refusal isn't caught, so a question is asked twice at most.
        const std::string answer = co_await question(*self->session);
        co_return answer;
    };
    return ask(this, std::move(question));
}

Promise<std::string> VGNakamaSessionApi::SendRpc(const std::string& rpcName, const std::string& payload) {
    // Name and payload are captured by value, since the question may be asked again long after the
    // caller's references are gone.
    return Ask([=](const SocialSession& session) { return SocialClient::Rpc(session, rpcName, payload); });
}

Promise<std::string> VGNakamaSessionApi::Call(const std::string& name, const Json& body) {
    return Ask([=](const SocialSession& session) { return SocialClient::Call(session, name, body); });
}

// --- Login ---

void VGNakamaSessionApi::RestoreSession() {
    session = SocialSession::Restore(Preferences::GetText(k_storedToken));
    // An expired token counts as none, which makes GetAuthenticationTask turn to the device.
    if (session && session->IsExpired()) session.reset();
    if (session) ErrorReporting::RecordLog("Session restored");
}

Promise<bool> VGNakamaSessionApi::LogInWithDevice() {
    const std::string id = platform::Device::UniqueId();
    if (id.empty()) {
        ErrorReporting::RecordException("AuthenticateNullDeviceId",
                                        "The device's unique identifier is empty");
        // False instead of a rejection: the login then invalidates the session and answers
        // NotAuthenticated.
        return Promise<bool>::Resolved(false);
    }
    Log::Info("[Nakama] Device authentication to host=" + SocialClient::Host());
    return SocialClient::AuthenticateDevice(id).Then([this](const SocialSession& begun) {
        if (begun.AuthToken.empty()) {
            ErrorReporting::RecordException("AuthenticateNullToken",
                                            "AuthenticateDeviceAsync returned a null token");
            return false;
        }
        session = begun;
        // A token just issued can't be over yet. If it ends at 2000 and the device says 5000, the
        // clock is wrong, and without this isAuthenticated would be false right after the login.
        // An ExpireTime of 0 is left as it is. The stored token keeps its own end, so with such a
        // clock the next login goes through the device again.
        const bool isClockAhead = session->ExpireTime > 0 && session->IsExpired();
        if (isClockAhead) // the server will say when it is over
            session->ExpireTime = std::numeric_limits<std::int64_t>::max();
        Preferences::SetText(k_storedToken, begun.AuthToken);
        Preferences::Save();
        ErrorReporting::RecordLog("New session");
        return true;
    });
}

Promise<RpcResponseCode> VGNakamaSessionApi::GetAuthenticationTask() {
    const auto logIn = [](VGNakamaSessionApi* self) -> Task<RpcResponseCode> {
        self->RestoreSession();
        // Noted before the device login, because afterwards both ways have a session, and
        // OnRefused must tell them apart.
        const bool wasRestored = self->session.has_value();
        try {
            if (!wasRestored) {
                const bool isLoggedIn = co_await self->LogInWithDevice();
                if (!isLoggedIn) {
                    self->Invalidate();
                    co_return RpcResponseCode::NotAuthenticated;
                }
            }
            co_await self->LoadAccount();
            // LoadAccount may come back without an account, when the id couldn't be set or
            // somebody signed out. That falls through to Invalidate.
            if (self->isAuthenticated()) co_return RpcResponseCode::Success;
        } catch (const SocialUnreachable&) {
            // A server out of reach says nothing against the session, so it and its stored token
            // stay for the next login. Without a session this falls through, too.
            if (self->session) co_return RpcResponseCode::NetworkNotReachable; // which is good for later
        } catch (const SocialApiError& error) {
            // The login that OnRefused posts runs after this one has ended and Invalidate has
            // removed the token. Started at once, Authenticate would only return this same
            // unfinished login.
            self->OnRefused(error, wasRestored);
        } catch (const std::exception& error) {
            ErrorReporting::RecordException(error);
        }
        self->Invalidate();
        co_return RpcResponseCode::NotAuthenticated;
    };
    return logIn(this);
}

Promise<> VGNakamaSessionApi::LoadAccount() {
    const auto load = [](VGNakamaSessionApi* self) -> Task<> {
        // Needs a session. It is copied, because the shared one may be reset while the answers are
        // awaited.
        const SocialSession used = *self->session;
        const SocialAccount told = co_await SocialClient::GetAccount(used);
        Log::Info("Nakama Account: " + JsonText(ToJson(told)));
        const std::string id = ServiceLocator::Instance().GetService<IUserService>().GetUserId();
        const bool isSet = co_await SetOmbreviaId(used, id);
        if (!isSet)
            ErrorReporting::RecordException("SetOmbreviaIdFailed", "Couldn't set ombrevia id",
                                            {{"ombrevia_id", id}});
        if (!isSet || !self->session) co_return; // signed out meanwhile
        // Set before the linking and the event below, since LinkFacebook gives up without an
        // account and listeners expect to be signed in.
        self->account = told;
        const IFacebookService* facebook = VGServices::GetFacebookAdapter();
        if (told.facebook_id.empty() && facebook && facebook->IsLoggedIn()) {
            Log::Info("Facebook is logged in but not linked. Will try linking...");
            // Not awaited: the linking goes through Ask, which may itself wait for this login, and
            // neither would end.
            self->LinkFacebook().Forget();
        }
        self->OnAuthenticate(*self);
    };
    return load(this);
}

// The account is gone, or the token isn't good any more: then the device signs in anew.
void VGNakamaSessionApi::OnRefused(const SocialApiError& error, bool wasRestored) {
    const bool isGone = error.GrpcStatusCode == SocialApiError::NotFound ||
                        error.GrpcStatusCode == SocialApiError::Unauthenticated;
    ErrorReporting::RecordException(
        "GetAccountAsyncException",
        isGone ? "Account not found or invalid token. Invalidate session and reauthenticate"
               : "Unknown Api Exception",
        {{"api_status_code", ToText(error.StatusCode)}, {"grpc_status_code", ToText(error.GrpcStatusCode)}});
    if (!isGone) ErrorReporting::RecordException(error);
    // A fresh session that is refused would be refused for ever.
    if (isGone && wasRestored) MainThread::Post([this] { Authenticate().Forget(); });
}

static void ReportUnsetId(const std::exception& error, const std::string& ombreviaId) {
    ErrorReporting::RecordException("SetOmbreviaIdException", "Failed to set ombrevia id",
                                    {{"ombrevia_id", ombreviaId}});
    ErrorReporting::RecordException(error);
}
Promise<bool> VGNakamaSessionApi::SetOmbreviaId(const SocialSession& session, const std::string& ombreviaId) {
    const auto set = [](SocialSession used, std::string id) -> Task<bool> {
        // Without an id the login can't succeed: LoadAccount then leaves the account unset.
        if (id.empty()) co_return false;
        Log::Info("set ombrevia id=" + id);
        const std::string payload = JsonText(Json{{"ombrevia_id", id}});
        try {
            // Sent directly and not through SendRpc. On an Unauthenticated answer Ask would wait
            // for the running login, which is waiting for this call.
            const std::string reply = co_await SocialClient::Rpc(used, "set_ombrevia_id", payload);
            // Success is 1 here, unlike in UnlinkFacebook, which looks for 0.
            co_return RpcResponse<>::Read(reply).status_code == 1;
        } catch (const SocialUnreachable&) {
            throw; // the session is good for later
        } catch (const std::exception& error) {
            ReportUnsetId(error, id);
            co_return false;
        }
    };
    return set(session, ombreviaId);
}

// --- Facebook ---

Promise<LinkResult> VGNakamaSessionApi::LinkFacebook() {
    const auto link = [](VGNakamaSessionApi* self) -> Task<LinkResult> {
        const IFacebookService* facebook = VGServices::GetFacebookAdapter();
        if (!facebook || !facebook->IsBound()) co_return LinkResult::NotConnected;
        const std::string token = facebook->GetCurrentAccessToken(), id = facebook->GetUserId();
        if (token.empty() || id.empty()) co_return LinkResult::Unknown;
        if (!self->account) co_return LinkResult::NotAuthenticated;
        if (self->account->facebook_id == id) co_return LinkResult::Success;
        // Linked to "7" but logged in as "9": "7" is unlinked first. The account is tested again,
        // as it may have gone during the wait.
        if (!self->account->facebook_id.empty()) {
            const bool isUnlinked = co_await self->UnlinkFacebook();
            if (!isUnlinked || !self->account) co_return LinkResult::Unknown;
        }
        try {
            // The token is captured by value, because Ask may put the question twice.
            const Question link = [token](const SocialSession& session) {
                const bool imports = HalcyraAppConfig::Settings.ImportFacebookFriends;
                return SocialClient::Call(session, "link_facebook", {{"token", token}, {"import", imports}});
            };
            co_await self->Ask(link);
            // Kept in step with the server, so that the next LinkFacebook for the same id succeeds
            // without a call.
            if (self->account) self->account->facebook_id = id;
            co_return LinkResult::Success;
        } catch (const SocialApiError& error) {
            if (error.GrpcStatusCode == SocialApiError::AlreadyExists) co_return LinkResult::LinkInUse;
            ErrorReporting::RecordException(error);
        } catch (const std::exception& error) {
            ErrorReporting::RecordException(error);
        }
        co_return LinkResult::Unknown;
    };
    return link(this);
}

Promise<bool> VGNakamaSessionApi::UnlinkFacebook() {
    const auto unlink = [](VGNakamaSessionApi* self) -> Task<bool> {
        try {
            const std::string reply = co_await self->SendRpc("unlink_facebook", "");
            const bool isUnlinked = RpcResponse<>::Read(reply).status_code == 0;
            // Cleared only when the server agreed; LinkFacebook goes by this field to decide
            // whether something must be unlinked.
            if (isUnlinked && self->account) self->account->facebook_id.clear();
            co_return isUnlinked;
        } catch (const std::exception& error) {
            ErrorReporting::RecordException(error);
            co_return false;
        }
    };
    // Without a session SendRpc would be rejected and the error recorded; this answers false
    // quietly.
    return session ? unlink(this).Result() : Promise<bool>::Resolved(false);
}

} // namespace game
