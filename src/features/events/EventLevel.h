#pragma once

namespace game {

// The player where a live event is played.
namespace EventLevel {

// Each frame. What the event changes there comes when it begins for the player. When it ends under him, or
// nobody knows its time any more, he is told, and leaves.
void Update();

} // namespace EventLevel
} // namespace game
