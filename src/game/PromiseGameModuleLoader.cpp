#include "game/PromiseGameModuleLoader.h"

#include "engine/base/Log.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "presentation/Localization.h"
#include "ui/UIPanelManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <numeric>

namespace game {

void PromiseGameModuleLoader::ReportResult(const GameLoadModule& module, const std::string& failure) {
    m_report += fmt::format("Step: {} Optional: {}  Result: {}\n", module.name, module.IsOptionalModule ? "True" : "False",
                            failure.empty() ? "Success" : "Failure Reason " + failure);
}

void PromiseGameModuleLoader::ReportEarlyEnd(const GameLoadModule& module, const std::exception& error) {
    m_report = fmt::format("Loading exited early due to failure in [{}]\n", module.name);
    ReportResult(module, error.what());
    engine::Log::Error(m_report);
    ErrorReporting::RecordException("LoadingFunnelFail", m_report);
    ErrorReporting::RecordException(error);
}

static void TellPlayer(const GameLoadModule& module, const std::exception& error) {
    if (module.failureTexts) return Game::Instance()->ShowFatalFailurePopup(module.failureTexts);
    const std::string title = Localization::Translate("GameLoader/Failed");
    Game::Instance()->ShowFatalFailurePopup(fmt::format(fmt::runtime(title), module.name), error.what());
}

engine::Routine PromiseGameModuleLoader::Run(std::function<void()> whenLoaded) {
    m_report = "[LOADING FUNNEL] Game module processing result...:\n";
    const float allWeights = std::accumulate(m_modules.begin(), m_modules.end(), 0.0f,
                                             [](float sum, const GameLoadModule& module) { return sum + module.weight; });
    float loaded = 0;
    for (const GameLoadModule& module : m_modules) {
        try {
            if (module.work.OverFrames)
                co_await module.work.OverFrames();
            else
                module.work.Once();
            ReportResult(module, "");
        } catch (const std::exception& error) {
            ReportEarlyEnd(module, error);
            if (!module.IsOptionalModule) {
                TellPlayer(module, error);
                co_return;
            }
        }
        UIPanelManager::SetLoadProgress(std::min((loaded += module.weight) / allWeights, 1.0f), "");
        if (module.WaitOneFrameOnCompletion) co_await engine::NextFrame{};
    }
    ErrorReporting::RecordLog(m_report);
    whenLoaded();
}

} // namespace game
