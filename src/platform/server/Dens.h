/*
 * Tells which den a player is in, with what role, and who belongs to a den.
 */
#pragma once

#include "platform/server/ServerRequest.h"

// The players' guilds.
namespace platform::Dens {

// Less means more rights; den_members stores the first three as these numbers.
enum Role { Leader, Admin, Member, Stranger };
struct Membership {
    std::string den; // "": in none
    Role role = Stranger;
};
Membership Of(const ServerCall& call, std::int64_t player);
std::vector<std::int64_t> MembersOf(const ServerCall& call, const std::string& den);

} // namespace platform::Dens
