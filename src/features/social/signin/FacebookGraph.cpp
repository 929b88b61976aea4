/*
 * Sends questions to the Graph server in the name of the player who is logged in and sorts the
 * answers into success and failure. Get and Post go through SendForJson, which insists on an
 * object, while GetPicture uses Send directly because its body is raw bytes. The login is shared
 * state: each request takes its token from there, and a refusal can end it.
 */
#include "features/social/signin/FacebookGraph.h"

#include "engine/crypto/Encoding.h"
#include "engine/net/WebRequest.h"
#include "features/social/ReadJsonObject.h"
#include "platform/server/LocalServer.h"
#include "platform/signin/FacebookSdk.h"

using namespace engine;

namespace game::FacebookGraph {

// Ends in a slash, so paths are given without one in front: "me/friends".
static std::string GraphAddress() {
    return platform::LocalServer::AddressOf("GRAPH", "/graph") + "/";
}
static std::string GraphToken() {
    const platform::FacebookLogin* login = platform::FacebookSdk::Instance().Current();
    // A limited login's token isn't used for the Graph; such requests go out with an empty one.
    return login && !login->isLimited ? login->token : "";
}

// A token that isn't good any more ends the login; the next start asks the player again.
static void Send(WebRequest request, std::function<void(const std::string& body)> onBody, Failure onFailure) {
    constexpr int k_refused = 403;
    const std::string token = GraphToken();
    request.timeout = 15;
    request.headers.Set("Authorization", "Bearer " + token);
    SendWebRequest(std::move(request), [=](const WebResponse& response) {
        // The login may have changed while the request was under way. A refusal of an old token
        // mustn't log out the player who is in now, and an empty token has no login to end.
        const bool isCurrent = !token.empty() && token == GraphToken();
        // Done before the callback, so onFailure already finds the player logged out.
        if (response.status == k_refused && isCurrent) platform::FacebookSdk::Instance().LogOut();
        response.IsSuccess() ? onBody(response.body) : onFailure(response.error);
    });
}
static void SendForJson(WebRequest request, Answer onAnswer, Failure onFailure) {
    Send(
        std::move(request),
        [onAnswer, onFailure](const std::string& body) {
            const Json reply = ReadJsonObject(body);
            // A request can succeed and still bring something other than an object; the caller
            // gets that as a failure.
            reply.is_object() ? onAnswer(reply) : onFailure("The answer can't be read");
        },
        onFailure);
}
// The path is put into the address as it is, so a caller must escape what needs it.
void Get(const std::string& path, Answer onAnswer, Failure onFailure) {
    SendForJson({.url = GraphAddress() + path}, std::move(onAnswer), std::move(onFailure));
}
void Post(const std::string& path, const Json& fields, Answer onAnswer, Failure onFailure) {
    SendForJson({.url = GraphAddress() + path, .method = "POST", .body = JsonText(fields)},
                std::move(onAnswer), std::move(onFailure));
}

std::vector<Json> DataOf(const Json& reply) {
    std::vector<Json> entries;
    // A missing "data", or one that isn't a list, gives no entries rather than an error. {"data":
    // [{"id": "1"}, 7]} gives one.
    if (const auto data = reply.find("data"); data != reply.end() && data->is_array())
        for (const Json& entry : *data)
            if (entry.is_object()) entries.push_back(entry);
    return entries;
}

void GetPicture(const std::string& userId, int size, std::function<void(const std::string& bytes)> onPicture,
                Failure onFailure) {
    const std::string sides = "width=" + std::to_string(size) + "&height=" + std::to_string(size);
    Send({.url = GraphAddress() + EscapeUrl(userId) + "/picture?" + sides}, std::move(onPicture),
         std::move(onFailure));
}

} // namespace game::FacebookGraph
