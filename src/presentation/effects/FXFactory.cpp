#include "presentation/effects/FXFactory.h"

#include "data/Globals.h"
#include "engine/base/Log.h"
#include "engine/content/DataAsset.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Scene.h"
#include "presentation/FloatingText.h"
#include "presentation/effects/FXPool.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

namespace game {

static std::shared_ptr<const FXConfigAsset> s_eventEffects;
[[maybe_unused]] static const bool s_effectsGoWithTheScene =
    (engine::Scene::Loaded() += [](const std::string&) { FXFactory::UnloadConfig(); }, true);

// The name comes from a server.
static bool IsPlainName(const std::string& name) {
    return !name.empty() && name.find_first_of("/\\.") == std::string::npos;
}

void FXFactory::LoadConfigAsync(const std::string& name, const std::function<void(bool)>& onLoaded) {
    if (IsConfigLoaded()) {
        engine::Log::Error("FXConfig already loaded! Unload it first before loading a new config.");
        return onLoaded(false);
    }
    if (IsPlainName(name)) s_eventEffects = engine::LoadDataAsset<FXConfigAsset>(name);
    onLoaded(IsConfigLoaded());
}
void FXFactory::UnloadConfig() {
    s_eventEffects.reset();
}
bool FXFactory::IsConfigLoaded() {
    return s_eventEffects != nullptr;
}

std::vector<FXConfig> FXFactory::FindScoreResultFX(const EventScoreResult& result) {
    std::vector<FXConfig> found;
    if (s_eventEffects)
        for (const FXConfig& effect : s_eventEffects->FXConfigs)
            if (effect.SwitchConfig.IsMatch(result)) found.push_back(effect);
    return found;
}

FXFactory::Played FXFactory::PlayFXSequence(const std::vector<FXConfig>& effects, engine::Vec3 place,
                                            const Score& score) {
    Played last;
    for (const FXConfig& effect : effects) {
        if (effect.Delay <= 0)
            last = PlayFXImmediately(effect, place, score);
        else
            PlayFXDelayed(effect, place, effect.Delay, score);
        for (int trail = 1; trail < effect.NumTrails; ++trail)
            PlayFXDelayed(effect, place, effect.Delay + effect.TrailsInterval * float(trail));
    }
    return last;
}

void FXFactory::PlayFXDelayed(const FXConfig& effect, engine::Vec3 place, float delay, const Score& score) {
    Globals::WaitThenDo(delay, [=] { PlayFXImmediately(effect, place, score); }, true);
}

static std::string MessageOf(const FXConfig& effect, const FXFactory::Score& score) {
    if (effect.Message == "POINTS") return score ? fmt::format("+{}", score->score) : "+";
    return effect.Message.find('/') == std::string::npos ? effect.Message
                                                         : Localization::Translate(effect.Message);
}

static void Write(const std::string& message, const FXPoolObject& effect) {
    if (auto* text = effect.Owner()->GetInChildren<engine::TextRenderer>())
        text->text = message;
    else
        GuiManager::ErrorMessage("The effect " + effect.Name() + " has no place for the text " + message);
}

FXFactory::Played FXFactory::PlayFXImmediately(const FXConfig& effect, engine::Vec3 place,
                                               const Score& score) {
    const std::string message = MessageOf(effect, score);
    if (FXPoolObject* played =
            effect.FxPrefabName.empty() ? nullptr : FXPool::Request(effect.FxPrefabName, place)) {
        if (!message.empty()) Write(message, *played);
        played->Init(&effect);
        return {.effect = played};
    }
    if (effect.FloatingTextPrefabName.empty()) return {};
    FloatingText* text = FloatingText::Create(message, effect.FloatingTextPrefabName, place,
                                              {.rise = effect.MoveY,
                                               .drift = effect.MoveX,
                                               .driftsEitherWay = false,
                                               .growTo = effect.Scale,
                                               .lifetime = effect.Duration});
    if (text && effect.FxTargetType == FXTargetType::POINTS_HUD)
        text->FlyTo(FXTarget::Of(effect.FxTargetType), 0.5f);
    return {.text = text};
}

} // namespace game
