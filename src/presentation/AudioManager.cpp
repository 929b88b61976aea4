/*
 * Turns sound ids into clips and plays them. The public calls all end in PlaySound, which looks
 * the id up in a table read once, picks one of its clips by mode, and hands it to PlayClip, where
 * a fixed ring of audio sources takes turns. An enumerator's name is the key, so it has to equal
 * the id in the table's first column.
 */
#include "presentation/AudioManager.h"

#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

using engine::AudioClipPtr;
using engine::Object;

namespace {

struct Sound {
    std::vector<AudioClipPtr> clips;
    std::size_t next = 0; // of those played one after the other
};

std::unordered_map<std::string, Sound>& Sounds() {
    static std::unordered_map<std::string, Sound> sounds = [] {
        std::unordered_map<std::string, Sound> read;
        // Read at the first sound that is played while sound is on. The table must be loaded by
        // then, as an empty result would be kept too. An id gets its entry only with its first
        // clip that loads, so no entry is without clips.
        if (const ExcelTextDataObject* table = ExcelTextDataObject::Find("Sounds"))
            for (const ExcelRowData& row : table->Rows)
                for (const std::string& file : row[1].StringArray())
                    if (AudioClipPtr clip = engine::AudioClip::Load(file)) read[row[0].String()].clips.push_back(clip);
        return read;
    }();
    return sounds;
}

// A few players take turns, so that a chain of merges can sound together.
void PlayClip(const AudioClipPtr& clip) {
    constexpr std::size_t k_voices = 12;
    static std::vector<engine::Ref<engine::AudioSource>> voices;
    static std::size_t next = 0;
    voices.resize(k_voices);
    // The thirteenth sound takes the first voice again, even if that one is still playing. A voice
    // whose object is gone is made anew.
    engine::Ref<engine::AudioSource>& voice = voices[next++ % k_voices];
    if (!voice) {
        Object* player = Object::Create("Sound");
        engine::Scene::KeepAcrossLoads(player);
        voice = player->Add<engine::AudioSource>();
    }
    voice->clip = clip;
    voice->Play();
}

void PlaySound(const std::string& id, SoundBundleMode mode, int itemLevel) {
    // Comes before the lookup, so a muted sound doesn't advance the sequence either.
    if (!AudioManager::IsSoundOn) return;
    const auto found = Sounds().find(id);
    if (found == Sounds().end()) return;
    Sound& sound = found->second;
    const std::size_t count = sound.clips.size();
    std::size_t chosen = 0;
    if (mode == SoundBundleMode::Sequential) chosen = sound.next++ % count;
    else if (mode == SoundBundleMode::Random) chosen = std::size_t(Globals::RandomInt(0, int(count) - 1));
    else chosen = std::size_t(std::max(itemLevel - 1, 0)) % count;
    PlayClip(sound.clips[chosen]);
}

} // namespace

void AudioManager::Play(SoundClipId clip) { PlaySound(engine::EnumName(clip), SoundBundleMode::Random, 0); }
void AudioManager::Play(SoundBundleId bundle, SoundBundleMode mode, int itemLevel) {
    PlaySound(engine::EnumName(bundle), mode, itemLevel);
}

// The whole board is always near, so the place makes no difference to what is heard.
void AudioManager::PlayAt(SoundClipId clip, Object*, engine::Vec3) { Play(clip); }
void AudioManager::PlayAt(SoundBundleId bundle, SoundBundleMode mode, Object*, engine::Vec3, int itemLevel) {
    Play(bundle, mode, itemLevel);
}

void AudioManager::PlayAtGui(SoundClipId clip, Object*) { Play(clip); }

void AudioManager::PlayByName(const std::string& id, Object*, engine::Vec3) {
    if (id.empty()) return;
    // An unknown name is reported but still tried, since the table may hold ids that neither enum
    // has.
    if (!engine::EnumParse<SoundClipId>(id) && !engine::EnumParse<SoundBundleId>(id))
        GuiManager::ErrorMessage("There is no sound with the id " + id);
    PlaySound(id, SoundBundleMode::Random, 0);
}
} // namespace game
