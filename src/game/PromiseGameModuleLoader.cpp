#include "game/PromiseGameModuleLoader.h"

#include "data/Globals.h"
#include "engine/base/Log.h"
#include "engine/draw/gpu/GlContext.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "game/GameLoader.h"
#include "ui/UIPanelManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <exception>
#include <numeric>

namespace game {

void PromiseGameModuleLoader::ReportResult(const GameLoadModule& module, const std::string& failure) {
    m_report += fmt::format(
        "Step: {} Optional: {}  Result: {}\n", module.name, module.IsOptionalModule ? "True" : "False",
        failure.empty() ? "<color=green>Success</color>"
                        : "<color=red>Failure</color> Reason <color=red>" + failure + "</color>");
}

void PromiseGameModuleLoader::ReportEarlyEnd(const GameLoadModule& module, const std::exception& error) {
    m_report = fmt::format("Loading exited early due to failure in [{}]\n", module.name);
    ReportResult(module, error.what());
    engine::Log::Error(m_report);
    ErrorReporting::RecordException("LoadingFunnelFail", m_report);
    ErrorReporting::RecordException(error);
}

engine::Routine PromiseGameModuleLoader::RunModule(const GameLoadModule& module,
                                                   std::shared_ptr<std::string> failure) {
    failure->clear();
    Globals::LogEngineMessage(fmt::format("[LOADINGMODULE] Starting {}", module.name));
    try {
        if (module.work.OverFrames)
            co_await module.work.OverFrames();
        else
            module.work.Once();
        Globals::LogEngineMessage(fmt::format("[LOADINGMODULE] {} isdone", module.name));
        ReportResult(module, "");
    } catch (const std::exception& error) {
        ReportEarlyEnd(module, error);
        *failure = error.what();
    }
}

// The bar only moves evenly when pictures come between the steps. Where nobody looks, none is waited for.
static bool IsPictureDue() {
    using Clock = std::chrono::steady_clock;
    constexpr auto k_longest = std::chrono::milliseconds(30);
    static Clock::time_point s_last = Clock::now();
    if (!engine::GlContext::Exists() || Clock::now() - s_last < k_longest) return false;
    s_last = Clock::now();
    return true;
}

static struct {
    float begin = 0, length = 0;
} s_barOfStep;

void PromiseGameModuleLoader::ShowProgress(float share) {
    UIPanelManager::SetLoadProgress(s_barOfStep.begin + s_barOfStep.length * share, "");
}

engine::Routine PromiseGameModuleLoader::Run(std::function<void()> whenLoaded) {
    m_report = "[LOADING FUNNEL] Game module processing result...:\n";
    const float allWeights =
        std::accumulate(m_modules.begin(), m_modules.end(), 0.0f,
                        [](float sum, const GameLoadModule& module) { return sum + module.weight; });
    float loaded = 0;
    for (const GameLoadModule& module : m_modules) {
        s_barOfStep = {loaded / allWeights, module.weight / allWeights};
        const auto failure = std::make_shared<std::string>();
        co_await RunModule(module, failure);
        while (!failure->empty() && !module.IsOptionalModule) {
            GameLoader* screen = GameLoader::Instance();
            if (module.failureTexts || !screen) {
                Game::Instance()->ShowFatalFailurePopup(module.failureTexts ? module.failureTexts
                                                                            : "Dialogs/SavesUnreadable");
                co_return;
            }
            screen->ShowFailure(module.name, *failure);
            const engine::Until triesAgain{
                [] { return !GameLoader::Instance() || !GameLoader::Instance()->IsFailing(); }};
            co_await triesAgain;
            co_await RunModule(module, failure);
        }
        UIPanelManager::SetLoadProgress(std::min((loaded += module.weight) / allWeights, 1.0f), "");
        if (module.WaitOneFrameOnCompletion || IsPictureDue()) co_await engine::NextFrame{};
    }
    ErrorReporting::RecordLog(m_report);
    whenLoaded();
}

} // namespace game
