#pragma once

#include <filesystem>
#include <functional>
#include <string>

// The program: its window, its main loop and its end.
namespace engine::App {

struct Options {
    std::string title;
    int width = 1280, height = 720;
    std::filesystem::path picture; // when set, no window opens: this file shows what a player would see
    int frames = 120;              // until the picture is taken
    std::string place;             // where to begin; empty: where players do
    bool isDevelopment = false;

    // Reads --picture FILE, --frames N, --size WIDTHxHEIGHT, --open PLACE and --develop. Throws ArgumentError
    // for all else.
    void Read(int count, const char* const* arguments);
};

// Makes the content known, calls start, and runs until the end of the program.
void Run(const Options& options, const std::function<void()>& start);

void SetPicturesPerSecond(int pictures); // up to 60; fewer save the battery, and the game runs as fast

void Quit();       // after this frame
void StartAgain(); // the same, and then the program begins anew
// Asks the game that runs with the same data to show its window. False when none answers.
bool ShowRunning();

// Makes templates, sprites and the like known by name. Run does it; so do tests.
void OpenContent();

} // namespace engine::App
