#pragma once

#include <optional>
#include <string>

// A file of the data folder that only this user may read: whoever has what it holds is the player.
namespace platform::SecretFile {

std::optional<std::string> Read(const std::string& name);
bool Write(const std::string& name, const std::string& secret); // false, and logged, when it can't be kept
void Delete(const std::string& name);

} // namespace platform::SecretFile
