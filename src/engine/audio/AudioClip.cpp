#include "engine/audio/AudioClip.h"

#include "engine/audio/AudioDevice.h"
#include "engine/base/Log.h"
#include "engine/store/Files.h"

#include <SDL_mixer.h>
#include <nlohmann/json.hpp>

#include <set>
#include <unordered_map>

namespace engine {
namespace {

Mix_Chunk* Read(const std::string& name) {
    for (const char* ending : {".ogg", ".wav", ".mp3"}) {
        const auto file = Files::ContentFolder() / "sounds" / (name + ending);
        if (!std::filesystem::exists(file)) continue;
        AudioDevice::EnsureOpen();
        if (Mix_Chunk* samples = Mix_LoadWAV(file.c_str())) return samples;
        Log::Error(file.string() + ": " + Mix_GetError());
        return nullptr;
    }
    Log::Warning("There is no sound \"" + name + "\"");
    return nullptr;
}

} // namespace

AudioClip::AudioClip(std::string name, Mix_Chunk* samples)
    : m_name(std::move(name)), m_samples(samples), m_seconds(AudioDevice::SecondsOf(*samples)) {}

AudioClip::~AudioClip() {
    Mix_FreeChunk(m_samples);
}

AudioClipPtr AudioClip::Load(const std::string& name) {
    static std::unordered_map<std::string, std::weak_ptr<const AudioClip>> loaded;
    static std::set<std::string> missing; // each reported once
    if (AudioClipPtr clip = loaded[name].lock()) return clip;
    if (missing.contains(name)) return nullptr;
    Mix_Chunk* samples = Read(name);
    if (!samples) {
        missing.insert(name);
        return nullptr;
    }
    const AudioClipPtr clip(new AudioClip(name, samples));
    loaded[name] = clip;
    return clip;
}

void FromTemplate(const nlohmann::ordered_json& json, AudioClipPtr& clip) {
    clip = json.is_null() ? nullptr : AudioClip::Load(json.get<std::string>());
}

} // namespace engine
