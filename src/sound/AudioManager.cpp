#include "sound/AudioManager.h"

#include "data/ExcelTextDataObject.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Random.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "sound/MusicManager.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {

using engine::AudioClipPtr;
using engine::AudioSource;
using engine::Object;

namespace {

engine::Random s_soundRandom(1); // the game's rules have their own

struct Sound {
    std::vector<std::string> files;
    bool isFeast = false;      // the music makes way for it
    std::size_t next = 0;      // of those played one after the other
    std::size_t lastTaken = 0; // at random
};

std::unordered_map<std::string, Sound>& Sounds() {
    enum Column { Id, Files, Is_Feast };
    static std::unordered_map<std::string, Sound> sounds = [] {
        std::unordered_map<std::string, Sound> read;
        if (const ExcelTextDataObject* table = ExcelTextDataObject::Find("Sounds"))
            for (const ExcelRowData& row : table->Rows)
                read[row[Id].String()] = {.files = row[Files].StringArray(), .isFeast = row[Is_Feast].Bool()};
        return read;
    }();
    return sounds;
}

// Read when it is first played. All that a place used go with it.
AudioClipPtr ClipOf(const std::string& file) {
    static std::unordered_map<std::string, AudioClipPtr> loaded;
    [[maybe_unused]] static const bool forgets = [] {
        engine::Scene::Loaded() += [](const std::string&) {
            loaded.clear();
            for (auto& [id, sound] : Sounds()) sound.next = 0;
        };
        return true;
    }();
    const auto [place, isNew] = loaded.try_emplace(file);
    if (isNew) place->second = engine::AudioClip::Load(file);
    return place->second;
}

AudioSource* CreatePlayer() {
    Object* player = Object::Create("Sound");
    engine::Scene::KeepAcrossLoads(player);
    return player->Add<AudioSource>();
}

struct Voice {
    engine::Ref<AudioSource> source;
    bool isFeast = false;

    bool IsPlaying() const { return source && source->IsPlaying(); }
};

// Many merges at once are a chord, not a roar: the same sound comes neither too close nor too often.
bool WouldPileUp(const std::array<Voice, 12>& voices, const AudioClipPtr& clip) {
    constexpr float k_apart = 0.04f;
    constexpr int k_most = 3;
    int alike = 0;
    for (const Voice& voice : voices) {
        if (!voice.IsPlaying() || voice.source->clip != clip) continue;
        if (voice.source->Position() < k_apart || ++alike == k_most) return true;
    }
    return false;
}

// A silent one, else the one that plays longest. Feasts are heard to their end.
Voice* FreeVoice(std::array<Voice, 12>& voices) {
    Voice* oldest = nullptr;
    for (Voice& voice : voices) {
        if (!voice.IsPlaying()) return &voice;
        if (!voice.isFeast && (!oldest || voice.source->Position() > oldest->source->Position()))
            oldest = &voice;
    }
    return oldest;
}

void PlayClip(const AudioClipPtr& clip, bool isFeast) {
    static std::array<Voice, 12> voices;
    if (!clip || WouldPileUp(voices, clip)) return;
    Voice* voice = FreeVoice(voices);
    if (!voice) return;
    if (!voice->source) voice->source = CreatePlayer();
    voice->isFeast = isFeast;
    voice->source->clip = clip;
    voice->source->volume = std::pow(10.f, s_soundRandom.Float(-1, 1) / 20); // up to a decibel
    voice->source->Play();
    if (isFeast) MusicManager::MakeWay(clip->Seconds());
}

std::size_t Choose(Sound& sound, SoundBundleMode mode, int itemLevel) {
    const std::size_t count = sound.files.size();
    if (mode == SoundBundleMode::Sequential) return sound.next++ % count;
    if (mode == SoundBundleMode::BasedOnItemLevel) return std::size_t(std::max(itemLevel - 1, 0)) % count;
    // Any but the last one.
    const int step = count > 1 ? s_soundRandom.Int(1, int(count)) : 0;
    return sound.lastTaken = (sound.lastTaken + std::size_t(step)) % count;
}

Sound* FindSound(const std::string& id) {
    const auto found = AudioManager::IsSoundOn ? Sounds().find(id) : Sounds().end();
    return found != Sounds().end() && !found->second.files.empty() ? &found->second : nullptr;
}

void PlaySound(const std::string& id, SoundBundleMode mode, int itemLevel) {
    if (Sound* sound = FindSound(id))
        PlayClip(ClipOf(sound->files[Choose(*sound, mode, itemLevel)]), sound->isFeast);
}

std::unordered_map<int, engine::Ref<AudioSource>> s_loops;

int LoopSound(const std::string& id, SoundBundleMode mode, Object* owner) {
    static int last = 1;
    Sound* sound = owner ? FindSound(id) : nullptr;
    const AudioClipPtr clip = sound ? ClipOf(sound->files[Choose(*sound, mode, 0)]) : nullptr;
    if (!clip) return -1;
    std::erase_if(s_loops, [](const auto& loop) { return !loop.second; });
    auto* source = Object::Create("Loop", owner)->Add<AudioSource>();
    source->clip = clip;
    source->loop = true;
    source->Play();
    s_loops[++last] = source;
    return last;
}

} // namespace

void AudioManager::Play(SoundClipId clip) {
    PlaySound(engine::EnumName(clip), SoundBundleMode::Random, 0);
}
void AudioManager::Play(SoundBundleId bundle, SoundBundleMode mode, int itemLevel) {
    PlaySound(engine::EnumName(bundle), mode, itemLevel);
}

// The whole board is always near, so the place makes no difference to what is heard.
void AudioManager::PlayAt(SoundClipId clip, Object*, engine::Vec3) {
    Play(clip);
}
void AudioManager::PlayAt(SoundBundleId bundle, SoundBundleMode mode, Object*, engine::Vec3, int itemLevel) {
    Play(bundle, mode, itemLevel);
}

int AudioManager::LoopAt(SoundClipId clip, Object* source) {
    return LoopSound(engine::EnumName(clip), SoundBundleMode::Random, source);
}
int AudioManager::LoopAt(SoundBundleId bundle, SoundBundleMode mode, Object* source) {
    return LoopSound(engine::EnumName(bundle), mode, source);
}
void AudioManager::StopLoop(int loop) {
    const auto found = s_loops.find(loop);
    if (found == s_loops.end()) return;
    if (found->second) Destroy(found->second->Owner());
    s_loops.erase(found);
}

void AudioManager::PlayAtGui(SoundClipId clip, Object*) {
    Play(clip);
}

void AudioManager::PlayByName(const std::string& id, Object*, engine::Vec3) {
    if (id.empty()) return;
    if (!engine::EnumParse<SoundClipId>(id) && !engine::EnumParse<SoundBundleId>(id))
        GuiManager::ErrorMessage(
            "[AudioManager] Invalid AudioClipBundleRef " +
            std::string(id.find("Bundle") == id.npos ? "SoundClipId: " : "SoundBundleId: ") + id);
    PlaySound(id, SoundBundleMode::Random, 0);
}

} // namespace game
