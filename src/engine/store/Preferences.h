#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

// Small settings that outlive the program: one whole number, float or text for each name. Changes stay in
// memory until Save. Main thread only.
namespace engine {
class Value;
}
namespace engine::Preferences {

// The fallback where the name is missing or holds another kind.
std::int32_t GetInt(const std::string& name, std::int32_t fallback = 0);
float GetFloat(const std::string& name, float fallback = 0);
std::string GetText(const std::string& name, const std::string& fallback = {});

// Replaces what the name held, of whatever kind.
void SetInt(const std::string& name, std::int32_t value);
void SetFloat(const std::string& name, float value);
void SetText(const std::string& name, const std::string& value);

bool Has(const std::string& name);
Value Get(const std::string& name); // of whatever kind is held; none when the name is missing
void Delete(const std::string& name);
void DeleteAll();
// All names with their values as text.
std::vector<std::pair<std::string, std::string>> Entries();

// On return all changes are on the disk; a kill at any moment leaves the old or the new state. What can't be
// written is logged and tried again by the next Save.
void Save();
// Drops what isn't saved and reads the data folder's file anew.
void Reload();

} // namespace engine::Preferences
