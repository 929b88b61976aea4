/*
 * Keeps the list of requests that the server answers, finds the one for a method and path, and
 * reads bodies and headers for the functions that answer. Requests enter the list as they are
 * constructed, and Find goes through it each time.
 */
#include "platform/server/ServerRequest.h"

namespace platform {

static std::vector<const ServerRequest*>& AllServerRequests() {
    // Made at first use, since requests in other files may be constructed before this file's own
    // statics.
    static std::vector<const ServerRequest*> all;
    return all;
}

ServerRequest::ServerRequest(const char* method, const char* path, Answer answer)
    : ServerRequest(method, path, answer, Rules()) {}
ServerRequest::ServerRequest(const char* itsMethod, const char* itsPath, Answer itsAnswer, Rules itsRules)
    : method(itsMethod), path(itsPath), answer(itsAnswer), rules(itsRules) {
    // Only the pointer is kept, so a request must live as long as anybody searches.
    AllServerRequests().push_back(this);
}

const ServerRequest* ServerRequest::Find(const std::string& method, const std::string& path) {
    const ServerRequest* best = nullptr;
    for (const ServerRequest* request : AllServerRequests()) {
        const bool fits =
            request->path.ends_with('/') ? path.starts_with(request->path) : path == request->path;
        // With "/a/" and "/a/b/" registered, "/a/b/c" goes to the second. Of equal ones the first
        // registered stays.
        if (fits && request->method == method && (!best || request->path.size() > best->path.size()))
            best = request;
    }
    return best;
}

std::string ServerCall::Text(const char* name, const std::string& fallback) const {
    const auto member = body.is_object() ? body.find(name) : body.end();
    return member != body.end() && member->is_string() ? member->get<std::string>() : fallback;
}
std::int64_t ServerCall::Number(const char* name, std::int64_t fallback) const {
    const auto member = body.is_object() ? body.find(name) : body.end();
    return member != body.end() && member->is_number_integer() ? member->get<std::int64_t>() : fallback;
}
bool ServerCall::HasRoomToReplace(double before, double bytes) const {
    constexpr double k_game = 1 << 20;
    // A game of 900 KB may replace one of 100 KB even when room is short; a first one needs room.
    return bytes <= before || (before > 0 && bytes <= k_game) || HasRoom();
}
std::string ServerCall::BearerToken() const {
    constexpr std::string_view k_start = "Bearer ";
    const std::string proof = http.headers.GetOr("authorization", "");
    return proof.starts_with(k_start) ? proof.substr(k_start.size()) : "";
}

} // namespace platform
