#pragma once

#include "engine/net/HttpServer.h"

#include <limits>
#include <optional>
#include <string>

// Answers, on this machine, all that the game reaches over HTTP. What it answers is registered where it is
// written: ServerRequest.h.
namespace platform::LocalServer {

// Where the game finds its services, without a slash at its end: $HALCYRA_SERVER, else a server that this
// program starts now. Empty when that is "none": the game plays without any.
std::string Address();
// For one service that has an address of its own: $HALCYRA_<name>_URL, else the path at that server. Empty:
// there is none.
std::string AddressOf(const std::string& service, const std::string& path);
// This game's own, which nobody else can reach.
bool IsOwn();
// By which other computers may find it; empty for one's own.
std::string AddressForOthers();

// Serves until the program ends. Other machines can reach it when it is open to the network.
void Serve(int port, bool isOpenToNetwork);
// Whether that ever happened from this data folder: then the server's data there are others', too.
bool HasServedOthers();

// What may go wrong with the next answer to a path that begins so.
struct Fault {
    float delay = 0; // seconds
    std::optional<engine::HttpReply> says = {};
    // Bytes of the whole answer; 0: it was done, and nobody hears of it.
    std::size_t cutAfter = std::string::npos;
    bool twice = false; // done twice, as if the game had asked again
    int times = 1;
};
inline constexpr float k_never = std::numeric_limits<float>::infinity(); // as a delay
inline constexpr int k_always = std::numeric_limits<int>::max();
void Next(const std::string& pathStart, Fault fault);
void MoveClock(std::int64_t seconds); // of all that is served, but not of proofs

// What came in so far, in its order: "POST /device". For tests.
std::vector<std::string> Calls();

} // namespace platform::LocalServer
