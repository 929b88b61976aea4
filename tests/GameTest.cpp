/*
 * Sets up a repeatable game for each test and drives it through input events, as a player would.
 * The constructor prepares folder, clock, random numbers and log before it opens the content. Each
 * touch or key event is followed by a frame, so the game has reacted when the call returns.
 * Widgets are looked up by name among the active objects, and their place on the screen is then
 * touched, so presses take the same way as real ones.
 */
#include "tests/GameTest.h"

#include "engine/app/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "engine/draw/gpu/Surface.h"
#include "engine/input/Input.h"
#include "engine/json/Json.h"
#include "engine/object/Frame.h"
#include "engine/object/Scene.h"
#include "engine/store/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"
#include "engine/ui/widgets/Label.h"
#include "features/compliance/ComplianceService.h"
#include "platform/store/LocalStore.h"

#include <cmath>
#include <cstdlib>
#include <unistd.h>

using namespace engine;

// What the game downloads when it first needs it is there: the player has been everywhere.
static void BringDeliveredContent(const Files::Path& dataFolder) {
    const Files::Path served = Files::ContentFolder() / "server/assets/Android";
    const Json map = ReadJsonFile(Files::ContentFolder() / "bundles/assetmap_a.json");
    std::filesystem::create_directories(dataFolder / "bundles");
    for (const Json& bundle : map.at("bundles")) {
        const std::string name = bundle.at("name"), version = bundle.at("version").dump();
        // Served files lie in a folder named after the map's version, but the data folder wants
        // the bundle's own version in the name: "x" of version 3 becomes "x-3.bundle". Bundles
        // that aren't served are passed over.
        const Files::Path file = served / map.at("version").dump() / name;
        if (Files::Exists(file))
            std::filesystem::copy_file(file, dataFolder / "bundles" / (name + "-" + version + ".bundle"));
    }
}

GameTest::GameTest() {
    // The process number keeps test programs that run side by side apart; remove_all clears what
    // an earlier process with the same number left.
    m_folder = std::filesystem::temp_directory_path() / ("halcyra-test-" + std::to_string(getpid()));
    std::filesystem::remove_all(m_folder);
    // The data folder must be set and filled before OpenContent below, so that the game starts
    // with the delivered bundles in place.
    Files::SetDataFolder(m_folder);
    BringDeliveredContent(m_folder);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // Its answers take real time: a test that wants them calls unsetenv first.
    setenv("HALCYRA_SERVER", "none", 1);
    game::ComplianceService::AsksAtStart = false; // else each would first have to accept the terms
    platform::LocalStore::TakesMoney = false;     // else each purchase would first have to be paid
    Clock::Set(DateTime(2024, 6, 1, 12, 0, 0, DateKind::Utc));
    Clock::SetLocalOffset({});
    Random::Shared().Seed(1);
    Log::SetPrinted(false);
    Log::AddListener({this, &GameTest::OnLogged});
    App::OpenContent();
}

GameTest::~GameTest() {
    // Comes first, since the listener points to this object and its log, which are about to go.
    Log::RemoveListener({this, &GameTest::OnLogged});
    if (HasFailure() && !m_log.empty()) std::printf("The log of this test:\n%s", m_log.c_str());
    // With an error code, remove_all reports a failure instead of throwing, which in a destructor
    // would end the program.
    std::error_code ignored;
    std::filesystem::remove_all(m_folder, ignored);
}

void GameTest::OnLogged(const Log::Entry& entry) {
    const std::lock_guard lock(m_logLock); // others than the main thread log too
    m_log += entry.message + "\n";
}

// Returns a copy made under the lock, so the caller can read it while other threads go on logging.
std::string GameTest::LogText() const {
    const std::lock_guard lock(m_logLock);
    return m_log;
}

void GameTest::Frames(int count) {
    for (int i = 0; i < count; ++i) {
        // The clock moves before the step, so each frame already sees its own time.
        Clock::Advance(TimeSpan::FromSeconds(Frame::k_seconds));
        Frame::Step();
    }
}

void GameTest::TouchDown(Vec2 point) {
    // The point is remembered because TouchUp takes none and lifts the finger where it last was.
    InputEvents::TouchDown(InputEvents::k_mouse, m_finger = point);
    Frames();
}

void GameTest::TouchMove(Vec2 point) {
    InputEvents::TouchMove(InputEvents::k_mouse, m_finger = point);
    Frames();
}

void GameTest::TouchUp() {
    InputEvents::TouchUp(InputEvents::k_mouse, m_finger);
    Frames();
}

void GameTest::Tap(Vec2 point) {
    TouchDown(point);
    TouchUp();
}

// With frames of a sixtieth, 0.3 seconds make 18 moves, and 20 frames with the touch and the
// release. There is at least one move, so even a drag of no length in time ends at `to`.
void GameTest::Drag(Vec2 from, Vec2 to, float seconds) {
    TouchDown(from);
    const int steps = std::max(1, int(std::lround(seconds / Frame::k_seconds)));
    for (int i = 1; i <= steps; ++i) TouchMove(Lerp(from, to, float(i) / float(steps)));
    TouchUp();
}

void GameTest::Picture(const std::string& file) {
    const auto surface = Surface::Offscreen(Screen::Width(), Screen::Height());
    surface->DrawScene();
    // The link leads to the running program, so the folder doesn't depend on where the test was
    // started from.
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    surface->Read().SavePng(folder / file);
}

void GameTest::Run(float seconds) {
    // Rounds to whole frames: half a second gives 30, and less than half a frame gives none.
    Frames(int(std::lround(seconds / Frame::k_seconds)));
}

// Searches depth first for an active object with the path's first name, then follows the rest from
// there. For "Popup/Okay", a Popup without an active Okay doesn't end the search; it goes on among
// its children and then elsewhere.
static Object* FindActive(Object& from, std::string_view path) {
    if (!from.IsActiveInScene()) return nullptr;
    if (const auto slash = path.find('/'); from.Name() == path.substr(0, slash)) {
        Object* found = slash == path.npos ? &from : from.Find(path.substr(slash + 1));
        if (found && found->IsActiveInScene()) return found;
    }
    // The latest is in front.
    for (std::size_t i = from.Children().size(); i-- > 0;)
        if (Object* found = FindActive(*from.Children()[i], path)) return found;
    return nullptr;
}

Object* GameTest::Find(const std::string& widget) const {
    // Roots are tried from the last to the first, like the children in FindActive.
    const std::vector<Object*> roots = Scene::Roots();
    for (std::size_t i = roots.size(); i-- > 0;)
        if (Object* found = FindActive(*roots[i], widget)) return found;
    return nullptr;
}

bool GameTest::IsSeen(const std::string& widget) const {
    return Find(widget);
}

std::string GameTest::TextOf(const std::string& widget) const {
    const Object* object = Find(widget);
    const Label* label = object ? object->GetInChildren<Label>() : nullptr;
    // ADD_FAILURE marks the test as failed but lets it run on, so an empty text is returned.
    if (!label) ADD_FAILURE() << "There is no text \"" << widget << "\" on the screen";
    return label ? label->PlainText() : "";
}

Vec2 GameTest::PlaceOf(const std::string& widget) const {
    const Object* object = Find(widget);
    const RectTransform* rect = object ? RectTransform::Of(object) : nullptr;
    const Canvas* canvas = object ? object->GetInParents<Canvas>() : nullptr;
    if (!rect || !canvas || !canvas->GetCamera()) {
        ADD_FAILURE() << "There is no widget \"" << widget << "\" on the screen";
        return {};
    }
    // The middle of the widget's own area goes through its world transform and then through the
    // canvas camera to become pixels.
    return canvas->GetCamera()->WorldToScreen(object->World().Point(Vec3(rect->Area().Center())));
}

// Whatever a touch would hit must be the widget or lie inside it. The walk goes up through the
// parents, so a label on a button counts as the button, while a popup in front leads past the top
// and fails the test.
void GameTest::Press(const std::string& widget) {
    const Vec2 place = PlaceOf(widget);
    const Object* at = WidgetTouches::At(place);
    // Kept for the message, because the walk below changes `at`.
    const std::string hit = at ? at->Name() : "the world";
    while (at && at != Find(widget)) at = at->Parent();
    if (at)
        Tap(place);
    else
        ADD_FAILURE() << "\"" << widget << "\" can't be pressed: " << hit << " is in front of it";
}

void GameTest::Type(const std::string& text) {
    InputEvents::Text(text);
    Frames();
}
// Press and release get a frame each, so the game sees the key held down for one.
void GameTest::PressKey(Key key) {
    InputEvents::KeyDown({key});
    Frames();
    InputEvents::KeyUp(key);
    Frames();
}
