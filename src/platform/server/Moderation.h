#pragma once

#include "platform/server/ServerRequest.h"

#include <optional>

// What players report of each other, and who must pause. Whoever runs the server reads the table `reports`
// and writes into `sanctions`: docs/served.md.
namespace platform::Moderation {

struct State {
    std::string name = "CLEAR"; // or WARNED, MUTED, MUTED_PERMANENTLY, BANNED, BANNED_PERMANENTLY
    std::optional<std::int64_t> until;
    std::string reason, incident;
    bool isInformed = false;

    bool IsMuted() const { return name.starts_with("MUTED") || IsBanned(); } // may not write to others
    bool IsBanned() const { return name.starts_with("BANNED"); }             // may not meet them at all
};
// What holds now. Sanctions that are over count no more.
State StateOf(const ServerCall& call, std::int64_t player);
State StateOfDen(const ServerCall& call, const std::string& den);

// A report keeps what was reported as it was then, and whose it is. Whoever has the thing tells that:
//
//   static const Moderation::Evidence s_message("message", [](const ServerCall& call, const std::string& id)
//   { ... });
struct Reported {
    std::string text;
    std::string author; // a social id; "" for a den
};
class Evidence {
public:
    // Finds nothing when there is no such thing.
    using Find = std::optional<Reported> (*)(const ServerCall& call, const std::string& id);
    Evidence(const char* kind, Find find); // of "user", "group" or "message"
};

} // namespace platform::Moderation
