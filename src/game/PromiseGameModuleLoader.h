#pragma once

#include "engine/object/Routine.h"

#include <functional>
#include <string>
#include <type_traits>
#include <vector>

namespace game {

// A step of loading the game's data.
struct GameLoadModule {
    // Ends at once, or goes on over several frames as a routine. Throws when it fails.
    class Work {
    public:
        template <class F>
            requires std::is_invocable_v<F&>
        Work(F run) {
            if constexpr (std::is_same_v<std::invoke_result_t<F&>, engine::Routine>)
                OverFrames = std::move(run);
            else
                Once = std::move(run);
        }
        std::function<void()> Once;                  // one of
        std::function<engine::Routine()> OverFrames; // these two
    };

    const char* name;
    float weight; // its share of the loading bar, beside the others'
    Work work;
    bool WaitOneFrameOnCompletion = false; // after long ones, so that the bar moves
    const char* failureTexts = nullptr;    // for the player, when it can't be tried again
    bool IsOptionalModule = false;         // the game can be played without it
};

// Loads the game's data step by step, and moves the loading bar from 0 to 1. When a step fails, the loading
// screen says so, and the player can try again; one with texts of its own ends the game with them.
class PromiseGameModuleLoader {
public:
    explicit PromiseGameModuleLoader(std::vector<GameLoadModule> modules) : m_modules(std::move(modules)) {}

    engine::Routine Run(std::function<void()> whenLoaded);
    static void ShowProgress(float share); // of the step that runs, 0 to 1: for those that may take long

private:
    engine::Routine RunModule(const GameLoadModule& module, std::shared_ptr<std::string> failure); // "": none
    void ReportResult(const GameLoadModule& module, const std::string& failure);
    void ReportEarlyEnd(const GameLoadModule& module, const std::exception& error);

    std::vector<GameLoadModule> m_modules;
    std::string m_report;
};

} // namespace game
