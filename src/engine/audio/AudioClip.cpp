#include "engine/audio/AudioClip.h"

#include "engine/audio/AudioDevice.h"
#include "engine/base/Log.h"
#include "engine/store/Files.h"

#include <nlohmann/json.hpp>

#include <set>
#include <unordered_map>

namespace engine {
namespace {

std::unique_ptr<AudioDevice::Samples> Read(const std::string& name) {
    for (const char* ending : {".ogg", ".wav", ".mp3"}) {
        const auto file = Files::ContentFolder() / "sounds" / (name + ending);
        if (!Files::Exists(file)) continue;
        try {
            return AudioDevice::Read(file);
        } catch (const FormatError& error) {
            Log::Error(error.what());
            return nullptr;
        }
    }
    Log::Warning("There is no sound \"" + name + "\"");
    return nullptr;
}

} // namespace

AudioClip::AudioClip(std::string name, std::unique_ptr<AudioDevice::Samples> samples)
    : m_name(std::move(name)), m_samples(std::move(samples)), m_seconds(m_samples->Seconds()) {}

AudioClip::~AudioClip() = default;

AudioClipPtr AudioClip::Load(const std::string& name) {
    static std::unordered_map<std::string, std::weak_ptr<const AudioClip>> loaded;
    static std::set<std::string> missing; // each reported once
    if (AudioClipPtr clip = loaded[name].lock()) return clip;
    if (missing.contains(name)) return nullptr;
    auto samples = Read(name);
    if (!samples) {
        missing.insert(name);
        return nullptr;
    }
    const AudioClipPtr clip(new AudioClip(name, std::move(samples)));
    loaded[name] = clip;
    return clip;
}

void FromTemplate(const nlohmann::ordered_json& json, AudioClipPtr& clip) {
    clip = json.is_null() ? nullptr : AudioClip::Load(json.get<std::string>());
}

} // namespace engine
