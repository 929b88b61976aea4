#pragma once

#include "engine/base/Errors.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct FileError : Error {
    explicit FileError(const std::string& message) : Error("FileError", message) {}
};

// Whole files, as bytes or as UTF-8 text. What can't be done throws FileError, which names the file.
namespace Files {

using Path = std::filesystem::path;

// Where the player's data lives: $HALCYRA_DATA, else "halcyra" in the user's folder for application data.
// Made when first asked for.
const Path& DataFolder();
void SetDataFolder(const Path& folder);
// Keeps other programs from using it until this one ends, however it ends. False when another one was first.
bool ClaimDataFolder();
// Where the content is that ships with the game: $HALCYRA_CONTENT, else "content" beside the program or above
// it.
const Path& ContentFolder();
void SetContentFolder(const Path& folder);
// For content that comes later, such as loaded bundles: it is looked through before the shipped.
void AddContentFolder(const Path& folder);
void RemoveContentFolder(const Path& folder);
// The file of that path below one of these folders; empty when there is none.
Path FindContent(const Path& relative);

std::string Read(const Path& file);
std::optional<std::string> ReadIfThere(const Path& file);
// Without their line ends, which may be LF, CR or both.
std::vector<std::string> ReadLines(const Path& file);

// Makes missing folders.
void Write(const Path& file, std::string_view bytes);
// The same, but a kill or power cut at any moment leaves the old file or the new one, never a part of it; on
// return the new one is on the disk.
void WriteSafely(const Path& file, std::string_view bytes);

bool Exists(const Path& file);
void Delete(const Path& file);               // a missing one counts as deleted
void Move(const Path& from, const Path& to); // never onto an existing file
// Renames a damaged file, so that a new one can be begun and the old one examined. Gives its new name.
Path SetAside(const Path& file);
// The files of a folder, sorted by name, whose names begin and end so.
std::vector<Path> List(const Path& folder, std::string_view nameStart = {}, std::string_view nameEnd = {});

} // namespace Files
} // namespace engine
