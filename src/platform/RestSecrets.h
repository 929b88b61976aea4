#pragma once

#include <string>

namespace platform {

// By which the game and a service of its makers prove to each other what they say. Never log one.
std::string RestSecret();
std::string LegalSecret(); // of the legal service, which may have one of its own

} // namespace platform
