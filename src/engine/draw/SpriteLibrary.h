#pragma once

#include "engine/draw/Sprite.h"

#include <filesystem>
#include <functional>
#include <string_view>

// Sprites by name, from atlases. An atlas is NAME.png beside NAME.json:
//
//   { "sprites": { "egg_crimson": { "x": 2, "y": 2, "w": 96, "h": 120, "pivot": [0.5, 0.1], "ppu": 128,
//                                   "border": [left, bottom, right, top], "colors": ["#e5543f"],
//                                   "shape": 16 rows of 16 bits, from the top } } }
//
// x and y count pixels from the top left; the pivot is a share from the lower left.
namespace engine::SpriteLibrary {

// Every atlas below the folder. Pictures are read when first drawn.
void AddFolder(const std::filesystem::path& folder);
void Add(SpritePtr sprite); // replaces one of the same name

// A striped placeholder, and one line in the log, when there is no such sprite. The empty name is no sprite.
SpritePtr Get(std::string_view name);
SpritePtr Find(std::string_view name); // null when there is none

// Is asked once for each sprite that there isn't, and answers whether it will come. Until then nothing is
// seen in its place; all who hold it show it as soon as it is there.
void SetLateSource(std::function<bool(const std::string& name)> source);

} // namespace engine::SpriteLibrary
