#pragma once

#include "platform/server/ServerRequest.h"

// What dens win together: live events and their chest.
namespace platform::Competitions {

// Tells points that nobody has heard of yet, and gives the prizes of what is over. Nothing needs a timer: it
// is called before each answer to whoever might see it, and once a second while somebody listens.
void Settle(ServerCall& call);

} // namespace platform::Competitions
