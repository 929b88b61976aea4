#pragma once

// What few ask of the machine. See Device.h for the rest.
namespace platform::Device {

int GraphicsMemoryInMegabytes(); // 0 where pictures share the memory of all else, or nobody tells
int ProcessorMegahertz();        // at most; 0 when nobody tells

} // namespace platform::Device
