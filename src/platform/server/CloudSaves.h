#pragma once

#include "platform/server/ServerRequest.h"

// Copies of the players' games. One device writes a player's copy; it changes when another joins or takes
// over.
namespace platform::CloudSaves {

// The account by which this device was handed another player's game within the last hour, or its own
// player's: the game hasn't said yet what shall become of the two.
struct Handed {
    std::int64_t player = 0; // 0: nothing was
    std::string account;
    bool isReplaced = false; // by the next whole game that this device sends
};
Handed HandedTo(const ServerCall& call);
void ReplaceHanded(ServerCall& call); // Apple players needn't say so: their next whole game does

// What a game wants to have stored is a text. In its place come the texts that it holds as JSON, by their
// names; a text of another kind has the name ""; null: an empty one.
void ReadSentValue(ServerCall& call);
inline constexpr std::size_t k_mostBytes = 4 << 20; // of a player's whole game, which has about a fortieth

// This device goes on with the game that it was handed. It changes to that player; who was on it before goes,
// when no device and no sign-in leads to him. False when nothing was handed.
bool Join(ServerCall& call);

} // namespace platform::CloudSaves
