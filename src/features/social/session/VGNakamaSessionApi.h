#pragma once

#include "engine/base/Event.h"
#include "features/social/session/RpcResponse.h"
#include "features/social/session/SocialClient.h"

namespace game {

ENUM(LinkResult, int, NotAuthenticated = 0, NotConnected, LinkInUse, Success, Unknown)

// The game's one session with the social backend. Friends, dens and competitions share it, and whoever needs
// it first signs in.
class VGNakamaSessionApi {
public:
    bool isAuthenticated() const { return session && !session->IsExpired() && account; }
    engine::Event<VGNakamaSessionApi&> OnAuthenticate; // after each login, before those who wait for it go on

    // All who ask while a login is under way share it.
    engine::Promise<RpcResponseCode> Authenticate();
    // Nothing to do when there is a session already.
    static engine::Promise<RpcResponseCode> AuthenticateSessionAsync(VGNakamaSessionApi* sessionApi);
    void Invalidate(); // signed out; the next login begins anew

    engine::Promise<LinkResult> LinkFacebook(); // the account that the player is logged in to
    engine::Promise<bool> UnlinkFacebook();

    // Calls one of the game's own functions on the server, and signs in before if need be. Rejected only when
    // the server refuses, or can't be reached.
    template <class T>
    static engine::Promise<RpcResponse<T>> SendRpcAsync(VGNakamaSessionApi* sessionApi,
                                                        const std::string& rpcName,
                                                        const engine::Json& requestPayload);

    // The same without types: the text that the function answers.
    engine::Promise<std::string> SendRpc(const std::string& rpcName, const std::string& payload);
    // One of the social backend's own calls: the text of its answer.
    engine::Promise<std::string> Call(const std::string& name, const engine::Json& body = {});

    std::optional<SocialSession> session;
    std::optional<SocialAccount> account;

private:
    void RestoreSession();
    engine::Promise<RpcResponseCode> GetAuthenticationTask();
    engine::Promise<bool> LogInWithDevice();
    engine::Promise<> LoadAccount();
    static engine::Promise<bool> SetOmbreviaId(const SocialSession& session, const std::string& ombreviaId);
    void OnRefused(const SocialApiError& error, bool wasRestored);
    using Question = std::function<engine::Promise<std::string>(const SocialSession&)>;
    engine::Promise<std::string> Ask(Question question);

    std::optional<engine::Promise<RpcResponseCode>> m_login; // the running one, or the last
    int m_timesInvalidated = 0;
};

template <class T>
engine::Promise<RpcResponse<T>> VGNakamaSessionApi::SendRpcAsync(VGNakamaSessionApi* sessionApi,
                                                                 const std::string& rpcName,
                                                                 const engine::Json& requestPayload) {
    const std::string payload = engine::JsonText(requestPayload);
    return AuthenticateSessionAsync(sessionApi).Then([=](RpcResponseCode code) {
        using Response = RpcResponse<T>;
        if (code != RpcResponseCode::Success)
            return engine::Promise<Response>::Resolved(Response::EmptyResponse(code));
        return sessionApi->SendRpc(rpcName, payload).Then([](const std::string& reply) {
            return Response::Deserialize(reply);
        });
    });
}

} // namespace game
