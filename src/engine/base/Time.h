#pragma once

// The frame clock. Every value stays the same for the whole frame.
namespace engine::Time {

float Delta();         // seconds since the last frame, scaled
float UnscaledDelta(); // the same at scale 1
double Now();          // game time: the sum of all scaled frames
double RealNow();      // seconds since the start, whatever the scale
int Frame();           // number of the frame

float Scale();
void SetScale(float scale); // 0 stops game time; frames go on

void Advance(float seconds); // called by the frame loop
void Reset();

} // namespace engine::Time
