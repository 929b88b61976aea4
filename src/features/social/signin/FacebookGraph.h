#pragma once

#include "engine/json/PlainText.h"

#include <functional>
#include <string>
#include <vector>

// What Facebook tells of the player who is logged in, and of his friends. Every question is answered once, on
// a later frame.
namespace game::FacebookGraph {

using Answer = std::function<void(const engine::Json& reply)>; // an object
using Failure = std::function<void(const std::string& error)>;
void Get(const std::string& path, Answer onAnswer, Failure onFailure); // "me/friends"
void Post(const std::string& path, const engine::Json& fields, Answer onAnswer, Failure onFailure);

// The entries of its "data" list that are objects.
std::vector<engine::Json> DataOf(const engine::Json& reply);

// That player's picture, as its file's bytes.
void GetPicture(const std::string& userId, int size, std::function<void(const std::string& bytes)> onPicture,
                Failure onFailure);

} // namespace game::FacebookGraph
