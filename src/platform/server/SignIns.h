#pragma once

#include "platform/server/ServerRequest.h"

// The accounts that stand in for those of outside services: a name and a password, by which a player proves
// on another device who he is.
namespace platform::SignIns {

// The account that the token proves. It is good only on the device that got it; "" when it proves nothing.
std::string AccountOf(const ServerCall& call, const std::string& token);
std::string NameOf(const ServerCall& call, const std::string& account);

} // namespace platform::SignIns
