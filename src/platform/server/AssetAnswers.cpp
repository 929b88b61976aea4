// What the game loads while it runs: the map of all bundles, and those that aren't shipped. They lie in
// content/server/assets, in a folder for each version of the map.
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/store/Files.h"
#include "platform/server/ServerRequest.h"

using namespace engine;

namespace platform {

static bool IsPlainName(const std::string& name) {
    constexpr std::size_t k_longest = 200; // disks know no longer ones
    return !name.empty() && name.size() <= k_longest && name[0] != '.' &&
           name.find_first_of("/\\") == std::string::npos;
}

static std::int64_t LatestVersion(const Files::Path& folder) {
    std::int64_t latest = 0;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        latest = std::max(latest, ParseNumber<std::int64_t>(entry.path().filename().string()).value_or(0));
    return latest;
}

// "bytes=1000-": the rest of a file whose beginning has arrived already.
static HttpReply Send(std::string bytes, const std::string& range) {
    constexpr std::string_view k_start = "bytes=";
    HttpReply reply{.contentType = "application/octet-stream"};
    const auto from =
        range.starts_with(k_start) && range.ends_with('-')
            ? ParseNumber<std::size_t>(range.substr(k_start.size(), range.size() - k_start.size() - 1))
            : std::nullopt;
    if (from && *from >= bytes.size()) return {.status = 416};
    if (from) reply.status = 206, bytes.erase(0, *from);
    reply.body = std::move(bytes);
    return reply;
}

static ServerReply TellAsset(ServerCall& call) {
    const std::vector<std::string> parts = Split(call.path.substr(std::string_view("/assets/").size()), '/');
    if (!std::all_of(parts.begin(), parts.end(), IsPlainName) || parts.size() < 3)
        return {404, Json::object()};
    const Files::Path folder = Files::ContentFolder() / "server/assets" / parts[0];
    if (!Files::Exists(folder)) return {404, Json::object()};
    if (parts[1] == "version")
        return HttpReply{.body = std::to_string(LatestVersion(folder)), .contentType = "text/plain"};
    const auto bytes = Files::ReadIfThere(folder / parts[1] / parts[2]);
    return bytes ? Send(*bytes, call.http.headers.GetOr("range", "")) : HttpReply{.status = 404};
}
static const ServerRequest s_tellAsset("GET", "/assets/", TellAsset, {.isPublic = true, .hasOwnSteps = true});

} // namespace platform
