#pragma once

#include "presentation/effects/FXConfig.h"

#include <optional>

namespace game {

class FloatingText;
class FXPoolObject;

// Plays what a live event shows for its points. The event names a list of effects in content/data; it goes
// with the scene.
class FXFactory {
public:
    // False, and a line in the log, when there is no such list, or one is loaded already.
    static void LoadConfigAsync(const std::string& name, const std::function<void(bool)>& onLoaded);
    static void UnloadConfig();
    static bool IsConfigLoaded();
    static std::vector<FXConfig> FindScoreResultFX(const EventScoreResult& result);

    struct Played {
        FXPoolObject* effect = nullptr; // one of them at most
        FloatingText* text = nullptr;
    };
    using Score = std::optional<EventScoreResult>;
    // Returns the last one that came at once.
    static Played PlayFXSequence(const std::vector<FXConfig>& effects, engine::Vec3 place,
                                 const Score& score = {});
    static Played PlayFXImmediately(const FXConfig& effect, engine::Vec3 place, const Score& score = {});
    static void PlayFXDelayed(const FXConfig& effect, engine::Vec3 place, float delay,
                              const Score& score = {});
};

} // namespace game
