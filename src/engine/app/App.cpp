#include "engine/app/App.h"

#include "engine/app/FrameClock.h"
#include "engine/app/Window.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/gpu/GlContext.h"
#include "engine/draw/gpu/Image.h"
#include "engine/draw/text/Font.h"
#include "engine/net/WebRequest.h"
#include "engine/object/Frame.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"

#include <chrono>
#include <cmath>
#include <malloc.h>
#include <thread>
#include <unistd.h>

namespace engine::App {
namespace {

Window* s_window = nullptr; // while one is open
bool s_quit = false, s_startsAgain = false;
int s_stepsForPicture = 1;

// Lies in the data folder while another start asks for the window of the game that runs.
Files::Path CallForWindow() {
    return Files::DataFolder() / "show_window";
}

void ShowIcon(Window& window) {
    const Files::Path icon = Files::FindContent("icon.png");
    try {
        if (!icon.empty()) window.SetIcon(Image::Load(icon));
    } catch (const std::exception& error) {
        Log::Error(icon.string() + ": " + error.what());
    }
}

void RunInWindow(const Options& options, const std::function<void()>& start) {
    Window window(options.title, options.width, options.height);
    ShowIcon(window);
    s_window = &window;
    start();

    bool isLastStep = true, isPaused = false;
    const Delegate<void()> draw = [&] {
        if (isLastStep && Time::Frame() % s_stepsForPicture == 0)
            window.Draw(); // a slow machine shows fewer pictures, not a slower game
    };
    Frame::On(FramePhase::Draw, draw);
    FrameClock clock;
    while (!s_quit && !window.IsClosed()) {
        window.HandleEvents();
        if (Files::Exists(CallForWindow())) {
            Files::Delete(CallForWindow());
            window.Raise();
        }
        if (window.IsPaused() != isPaused) {
            isPaused = !isPaused;
            Frame::AnnouncePause(isPaused);
            if (isPaused) Preferences::Save(); // the system may end a paused program without a word
            clock.Restart();
        }
        if (isPaused) {
            window.WaitForEvent();
            continue;
        }
        for (int steps = clock.WaitForSteps(); steps > 0 && !s_quit; --steps) {
            isLastStep = steps == 1;
            Frame::Step();
        }
    }
    Frame::Off(FramePhase::Draw, draw);
    s_window = nullptr;
}

void TakePicture(const Options& options, const std::function<void()>& start) {
    Screen::SetSize(options.width, options.height);
    start();
    for (int i = 0; i < options.frames && !s_quit; ++i) {
        Frame::Step();
        if (IsWaitingForWeb()) std::this_thread::sleep_for(std::chrono::duration<double>(Frame::k_seconds));
    }
    const auto surface = Surface::Offscreen(options.width, options.height);
    surface->DrawScene();
    surface->Read().SavePng(options.picture);
}

int Number(std::string_view text, int least) {
    const auto number = ParseNumber<int>(text);
    if (!number || *number < least)
        throw ArgumentError("\"" + std::string(text) + "\" isn't a fitting number");
    return *number;
}

} // namespace

void Options::Read(int count, const char* const* arguments) {
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
        if (name == "--develop") {
            isDevelopment = true;
            --i; // it has no value
            continue;
        }
        if (name == "--picture") {
            picture = value;
        } else if (name == "--frames") {
            frames = Number(value, 1);
        } else if (name == "--size") {
            const std::size_t x = std::min(value.find('x'), value.size() - 1);
            width = Number(value.substr(0, x), 1);
            height = Number(value.substr(x + 1), 1);
        } else if (name == "--open") {
            place = value;
        } else {
            throw ArgumentError("There is no option \"" + std::string(name) + "\"");
        }
        if (value.empty()) throw ArgumentError(std::string(name) + " needs a value");
    }
}

void OpenContent() {
    Template::AddFolder(Files::ContentFolder() / "templates");
    SpriteLibrary::AddFolder(Files::ContentFolder() / "atlases");
    Font::AddFolder(Files::ContentFolder() / "fonts");
}

// Pictures that were read give their room back at once; else the allocator learns from them to keep it. And
// the driver's many threads, which do little, share their room.
static void SaveMemory() {
    constexpr int k_bytes = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, k_bytes);
    mallopt(M_ARENA_MAX, 2);
}

// Takes the place of this program, with its options.
static void BecomeNewProgram() {
    std::vector<std::string> options = Split(Files::Read("/proc/self/cmdline"), '\0');
    options.pop_back(); // each ends with a zero
    std::vector<char*> pointers;
    for (std::string& option : options) pointers.push_back(option.data());
    pointers.push_back(nullptr);
    execv("/proc/self/exe", pointers.data());
    throw InvalidOperation("The game can't start again by itself: please start it");
}

void Run(const Options& options, const std::function<void()>& start) {
    SaveMemory();
    if (!options.picture.empty()) GlContext::PrepareWithoutWindow(); // meanwhile content is read
    OpenContent();
    if (options.picture.empty())
        RunInWindow(options, start);
    else
        TakePicture(options, start);
    Frame::AnnounceQuit();
    Preferences::Save();
    if (s_startsAgain) BecomeNewProgram();
}

void SetPicturesPerSecond(int pictures) {
    s_stepsForPicture = std::max(1, int(std::lround(1 / (Frame::k_seconds * float(std::max(pictures, 1))))));
}

void Quit() {
    s_quit = true;
}
void StartAgain() {
    s_quit = s_startsAgain = true;
}

bool ShowRunning() {
    constexpr int k_tries = 40; // for two seconds
    Files::Write(CallForWindow(), "");
    for (int i = 0; i < k_tries && Files::Exists(CallForWindow()); ++i) usleep(50'000);
    const bool isHeard = !Files::Exists(CallForWindow());
    Files::Delete(CallForWindow());
    return isHeard;
}

} // namespace engine::App
