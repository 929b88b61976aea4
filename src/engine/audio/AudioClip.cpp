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
        const auto file = Files::FindContent("sounds/" + name + ending);
        if (file.empty()) continue;
        try {
            return AudioDevice::Read(file);
        } catch (const FormatError& error) {
            Log::Error(error.what());
            return nullptr;
        }
    }
    static std::set<std::string> missing; // each reported once; it may still come with a bundle
    if (missing.insert(name).second) Log::Warning("There is no sound \"" + name + "\"");
    return nullptr;
}

} // namespace

AudioClip::AudioClip(std::string name, std::unique_ptr<AudioDevice::Samples> samples)
    : m_name(std::move(name)), m_samples(std::move(samples)), m_seconds(m_samples->Seconds()) {}

AudioClip::~AudioClip() = default;

AudioClipPtr AudioClip::Load(const std::string& name) {
    static std::unordered_map<std::string, std::weak_ptr<const AudioClip>> loaded;
    if (AudioClipPtr clip = loaded[name].lock()) return clip;
    auto samples = Read(name);
    if (!samples) return nullptr;
    const AudioClipPtr clip(new AudioClip(name, std::move(samples)));
    loaded[name] = clip;
    return clip;
}

void FromTemplate(const nlohmann::ordered_json& json, AudioClipPtr& clip) {
    clip = json.is_null() ? nullptr : AudioClip::Load(json.get<std::string>());
}

} // namespace engine
