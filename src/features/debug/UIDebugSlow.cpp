// How the game does on lesser machines: fewer frames, less memory, other screens, and how long places load.

#include "board/objects/discovery/HUD_Button_Discovery.h"
#include "engine/base/Time.h"
#include "engine/draw/Screen.h"
#include "engine/draw/gpu/Surface.h"
#include "engine/object/Frame.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"
#include "engine/store/Files.h"
#include "features/debug/DebugMainPanel.h"
#include "features/debug/DebugPanelBase.h"
#include "features/debug/LowFramerateSimulator.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "ui/hud/HUD_UpdatePoints.h"

#include <fmt/format.h>

namespace game {
namespace {

// What tells how far this game is: it isn't on the pictures.
std::vector<engine::Ref<engine::Object>> SeenMarks() {
    if (!Game::InLevelOrHome()) return {};
    std::vector<engine::Ref<engine::Object>> marks{HUD_Button_Discovery::DiscoveryButtonObj(),
                                                   HUD_UpdatePoints::Place()};
    std::erase_if(marks, [](const auto& mark) { return !mark || !mark->IsActive(); });
    return marks;
}

// Pictures of the same moment on screens of all shapes.
engine::Routine CaptureScreenshotSet() {
    constexpr std::pair<int, int> k_sizes[]{
        {1280, 720}, {720, 1280}, {1920, 1080}, {2436, 1125}, {2048, 1536}};
    const engine::Vec2 before = engine::Screen::Size();
    const float scale = engine::Time::Scale();
    DebugMainPanel::SetSeen(false);
    engine::Time::SetScale(0);
    for (const auto& [width, height] : k_sizes) {
        const engine::Delegate<void()> save = [width, height] {
            const auto surface = engine::Surface::Offscreen(width, height);
            const auto marks = SeenMarks();
            for (const auto& mark : marks) mark->SetActive(false);
            surface->DrawScene();
            for (const auto& mark : marks) mark->SetActive(true);
            const auto folder = engine::Files::DataFolder() / "screenshots";
            std::filesystem::create_directories(folder);
            surface->Read().SavePng(folder / fmt::format("{}x{}.png", width, height));
        };
        engine::Screen::SetSize(width, height); // the layout of this frame is for it
        engine::Frame::On(engine::FramePhase::Draw, save);
        co_await engine::NextFrame{};
        engine::Frame::Off(engine::FramePhase::Draw, save);
    }
    engine::Screen::SetSize(int(before.x), int(before.y));
    engine::Time::SetScale(scale);
    DebugMainPanel::SetSeen(true);
}

class UIDebugSlow : public DebugPanelBase {
    void Fill() override {
        Number("Frames", int(m_slow.targetFPS), [this](int rate) { m_slow.targetFPS = float(rate); });
        Number("Spike every", int(m_slow.lagSpikeEveryNSeconds),
               [this](int seconds) { m_slow.lagSpikeEveryNSeconds = float(seconds); });
        Line([this] { return m_slow.State(); });
        Button([this] { return fmt::format("Take 16 MB more: {} MB", m_memory.size() * k_megabytes); },
               [this] { m_memory.emplace_back(std::size_t(k_megabytes) << 20, 1); });
        Button("Give it back", [this] { m_memory = {}; });
        Button([this] { return m_loaded.empty() ? "Time how the next place loads" : m_loaded; },
               [this] { LoadNext(); });
        Button(
            "Pictures of all sizes", [] { engine::Routines::StartPersistent(CaptureScreenshotSet()); },
            "into screenshots/ of the data folder");
    }

    void Tick() override {
        const double now = engine::Time::RealNow();
        m_slow.Update(float(now - std::exchange(m_lastFrame, now)));
        const Level* level = Game::GameState() == GameStateID::InLevel ? Game::CurrentLevel() : nullptr;
        if (m_loadingSince && level && level->ID == m_place) {
            m_loaded = fmt::format("Time to load {}: {:.0f} ms", m_place, (now - *m_loadingSince) * 1000);
            m_loadingSince.reset();
        }
    }

    void LoadNext() {
        const auto& levels = LevelDataManager::All();
        if (levels.empty() || m_loadingSince) return;
        m_place = levels[m_next++ % levels.size()]->LevelID;
        m_loadingSince = engine::Time::RealNow();
        Game::LoadLevel(m_place);
    }

    static constexpr int k_megabytes = 16;
    LowFramerateSimulator m_slow;
    double m_lastFrame = engine::Time::RealNow();
    std::vector<std::vector<char>> m_memory;
    std::optional<double> m_loadingSince;
    std::size_t m_next = 0;
    std::string m_place, m_loaded;
};
const DebugPanelBase::Entry<UIDebugSlow> s_slowEntry(10, "Slow");

} // namespace
} // namespace game
