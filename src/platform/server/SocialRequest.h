#pragma once

#include "platform/server/ServerFunction.h"

namespace platform {

// Why the social backend refuses a call.
enum SocialFault {
    k_unknownSocially = 5, // whoever is asked for, or one's own account
    k_signInInUse = 6,
    k_sociallyForbidden = 7,
    k_tooManyThere = 8,
    k_badToken = 16,
    k_denIsFull = 400
};
ServerReply RefuseSocially(SocialFault code, const std::string& message);

// A request of /social/. Whoever answers it needn't ask whether the player is signed in there:
//
//   static const SocialRequest s_users("users", TellUsers);
//
// The functions of /social/rpc/ share one, and need theirs only for rules of their own.
class SocialRequest {
public:
    using Answer = ServerReply (*)(ServerCall& call);

    SocialRequest(const char* name, Answer answer, ServerRequest::Rules rules = {},
                  const char* method = "POST");
    // For a function that only reads, or that is sent more than others.
    static SocialRequest ForFunction(const char* name, ServerRequest::Rules rules = {});
    SocialRequest(const SocialRequest&) = delete;

private:
    const ServerRequest m_request;
};

// What such a request gives this player, for other ways to the same: "add_friends", "rpc/send_gift". Nothing
// when it is refused.
std::optional<engine::Json> AskSocially(const ServerCall& call, const std::string& name,
                                        const engine::Json& body);

// The ids in such a list; others in it don't count.
std::vector<std::string> TextsIn(const engine::Json& list, std::size_t most = 100);
// The object that such a text holds; empty when it holds none.
engine::Json ReadJsonText(const std::string& text);

} // namespace platform
