#pragma once

#include "engine/base/Delegate.h"

namespace engine {

// Where a module's own work stands in the frame.
enum class FramePhase {
    Input,  // before everything: touches and keys are read, and stay fixed for the frame
    Tweens, // after all Ticks and routines
    Late,   // after all AfterTicks: the game's last word
    Layout, // after destroyed things went
    Draw,
};

// The main loop's single step. The order of a frame: posted work and input; a pending scene change;
// first-frame hooks; Ticks; routines; tweens and animations; AfterTicks, then Late; destroyed things go;
// layout; drawing.
namespace Frame {

constexpr float k_seconds = 1 / 60.f; // some rules move a share per frame, so the step is fixed

void Step(float seconds = k_seconds);
void On(FramePhase phase, Delegate<void()> work);
void Off(FramePhase phase, const Delegate<void()>& work);

// Tells every component, disabled ones too.
void AnnouncePause(bool paused);
void AnnounceQuit();
bool IsQuitting();

} // namespace Frame
} // namespace engine
