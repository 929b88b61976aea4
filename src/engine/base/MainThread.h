#pragma once

#include <functional>

// Work handed to the main thread from others.
namespace engine::MainThread {

// Runs at the start of the next frame, in the order of posting. Safe from any thread.
void Post(std::function<void()> work);

bool IsCurrent();
void RunPosted(); // called by the frame loop
void Reset();     // forgets what was posted, and takes the calling thread as the main one

} // namespace engine::MainThread
