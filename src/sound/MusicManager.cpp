/*
 * Chooses the music for the place where the player is and hands over from one track to the next.
 * StartTrack puts the new track into s_next and fades the player out; when that fade ends,
 * BeginNext moves it into s_current and starts it. Without an audible track the fade ends at once,
 * so the same path also starts the first one. s_current tells whether the wanted clip is playing
 * already.
 */
#include "sound/MusicManager.h"

#include "beings/dragons/Monster.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "sound/Component_PlayingAudio.h"

#include <algorithm>

namespace game {

using engine::AudioClip;
using engine::AudioClipPtr;

namespace {

constexpr float k_pauseBetweenTracks = 3;

struct Track {
    AudioClipPtr clip;
    float volume = 0, delay = 0, fadeInSeconds = 0;
    bool isSilentAtFirst = false;
};
AudioClipPtr s_current;
Track s_next; // begins when the present one has faded out

Component_PlayingAudio& Player() {
    static engine::Ref<Component_PlayingAudio> player;
    if (!player) {
        engine::Object* object = engine::Object::Create("Music");
        engine::Scene::KeepAcrossLoads(object);
        player = object->Add<Component_PlayingAudio>();
        player->SetMute(!MusicManager::IsMusicOn);
        // A fresh player has no clip yet; with the old value StartTrack would take its track for
        // one that plays already.
        s_current = nullptr;
    }
    return *player;
}

MusicTrackId TrackOfPlace() {
    if (Game::GameState() == GameStateID::InFriendCamp) return MusicTrackId::Friend;
    if (Game::InAHomeArea()) return MusicTrackId::Home;
    if (Game::InAwayLevel()) {
        const int index = Game::CurrentLevel()->Data->MusicTrackIndex;
        if (index == 1) return MusicTrackId::LevelSuspense;
        // An index other than 0 and 1 is logged, then gets the friendly track like 0.
        if (index != 0)
            engine::Log::Error("[MusicManager] Unknown music track index: " + std::to_string(index));
        return MusicTrackId::LevelFriendly;
    }
    if (Game::InWorld()) return MusicTrackId::WorldMap;
    if (Game::GameState() == GameStateID::InDragonMissionsWorldMap) return MusicTrackId::LevelFriendly;
    return MusicTrackId::Undefined;
}

// Takes the first row with the track's name; without a table or row the clip stays null, which
// StartTrack checks.
Track Read(MusicTrackId id) {
    enum Column { Id, File, Volume };
    if (const ExcelTextDataObject* table = ExcelTextDataObject::Find("Music"))
        for (const ExcelRowData& row : table->Rows)
            if (row[Id].String() == engine::EnumName(id))
                return {AudioClip::Load(row[File].String()), row[Volume].Float()};
    return {};
}

bool DoAllDragonsSleep() {
    // none_of is true for an empty list; without the first check a place without dragons would
    // count as asleep.
    return !Monster::Monsters.empty() && std::ranges::none_of(Monster::Monsters, &Monster::IsActive);
}

void BeginNext() {
    if (!s_next.clip) return;
    s_current = s_next.clip;
    Player().InitMusic(s_current, s_next.volume, s_next.delay, s_next.fadeInSeconds);
    if (s_next.isSilentAtFirst) Player().Silence();
    s_next = {};
}

// Each new FadeOut replaces the player's callback, so BeginNext goes along every time; otherwise a
// second fade would lose the waiting track.
void FadePlayerOut(float seconds, float share, bool pauseAfterwards) {
    Player().FadeOut(seconds, share, pauseAfterwards, BeginNext);
}

} // namespace

void MusicManager::ToggleMusic(bool on) {
    IsMusicOn = on;
    Player().SetMute(!on);
}

void MusicManager::StartTrack() {
    const MusicTrackId id = TrackOfPlace();
    if (id == MusicTrackId::Undefined) return;
    Track track = Read(id);
    if (!track.clip) return engine::Log::Error("There is no music for " + engine::EnumName(id));
    if (track.clip == s_current) {
        // Cleared first, because FadeInDefault leaves the player alone while a track is waiting.
        s_next = {};
        return FadeInDefault(); // it may have been faded out
    }
    if (id == MusicTrackId::WorldMap)
        track.fadeInSeconds = 3;
    else
        track.delay = k_pauseBetweenTracks;
    track.isSilentAtFirst = id == MusicTrackId::Home && DoAllDragonsSleep();
    s_next = std::move(track);
    FadeOut();
}

void MusicManager::TryStartOrContinueTrack() {
    const AudioStateID state = Player().State();
    if (state == AudioStateID::NotStarted) return StartTrack();
    if (state != AudioStateID::FadingIn && state != AudioStateID::Finished) FadeInDefault();
}

void MusicManager::StopTrack() {
    FadeOut();
    // Lets StartTrack begin the same clip anew instead of only fading it in.
    s_current = nullptr;
}

void MusicManager::FadeOut(float seconds, float shareOfVolume) {
    FadePlayerOut(seconds, shareOfVolume, false);
}
void MusicManager::FadeOutAndPause(float seconds) {
    FadePlayerOut(seconds, 0, true);
}
void MusicManager::MakeWay(float seconds) {
    Player().MakeWay(seconds);
}
void MusicManager::FadeInDefault() {
    if (!s_next.clip) return Player().FadeIn(k_defaultFadeTime);
    s_next.isSilentAtFirst = false; // the old one goes on fading out
}

} // namespace game
