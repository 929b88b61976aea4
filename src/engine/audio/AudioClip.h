#pragma once

#include <nlohmann/json_fwd.hpp>

#include <memory>
#include <string>

namespace engine {

namespace AudioDevice {
class Samples;
}

class AudioClip;
using AudioClipPtr = std::shared_ptr<const AudioClip>;

// A sound or a piece of music from the content folder's "sounds".
class AudioClip {
public:
    // By its path without the ending: "ui/click". Loaded once, as long as somebody holds it. Null, and a line
    // in the log, when there is none.
    static AudioClipPtr Load(const std::string& name);

    ~AudioClip();
    const std::string& Name() const { return m_name; }
    float Seconds() const { return m_seconds; }

private:
    friend class AudioSource;
    AudioClip(std::string name, std::unique_ptr<AudioDevice::Samples> samples);

    std::string m_name;
    std::unique_ptr<AudioDevice::Samples> m_samples;
    float m_seconds;
};

void FromTemplate(const nlohmann::ordered_json& json, AudioClipPtr& clip);

} // namespace engine
