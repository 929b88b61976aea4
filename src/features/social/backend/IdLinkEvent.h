#pragma once

#include <string>

// Tells the analytics which ids belong to this install. Nothing is told of an empty one, and but for the
// device's each only when it is new here.
namespace game::IdLinkEvent {

void LinkDeviceId(const std::string& id); // at every start
void LinkFacebook(const std::string& id);
void LinkNakama(const std::string& id);
void LinkGameSparks(const std::string& id);
void LinkApple(const std::string& id);

} // namespace game::IdLinkEvent
