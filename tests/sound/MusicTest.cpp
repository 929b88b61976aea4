#include "sound/AudioManager.h"
#include "sound/MusicManager.h"
#include "tests/GameTest.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/object/Scene.h"
#include "game/Game.h"

#include <algorithm>

using namespace game;

TEST_F(GameTest, MusicPlaysWhereThePlayerIsAndCanBeSwitchedOff) {
    Game::SetGameState(GameStateID::WorldMap);
    MusicManager::StartTrack();
    const auto* music = engine::Scene::FindFirst<engine::AudioSource>();
    ASSERT_TRUE(music && music->IsPlaying());
    Run(3.1f);
    const float full = music->volume;
    EXPECT_GT(full, 0);

    MusicManager::ToggleMusic(false);
    EXPECT_TRUE(music->mute && music->IsPlaying()) << "it goes on unheard";
    MusicManager::ToggleMusic(true);

    MusicManager::FadeOut(1, 0.25f);
    Run(1.1f);
    EXPECT_FLOAT_EQ(music->volume, full / 4);
    MusicManager::StopTrack();
    Run(1.1f);
    EXPECT_FLOAT_EQ(music->volume, 0);
    MusicManager::StartTrack();
    Run(3.1f);
    EXPECT_FLOAT_EQ(music->volume, full) << "also when it is the same piece";
}

// Dragons who slept while the player was away wake in the first second of a visit.
TEST_F(GameTest, TheMusicOfANewPlaceComesWhoeverWakesMeanwhile) {
    Game::SetGameState(GameStateID::WorldMap);
    MusicManager::StartTrack();
    Run(3.1f);
    Game::SetGameState(GameStateID::InFriendCamp);
    MusicManager::StartTrack();
    Run(0.5f);
    MusicManager::TryStartOrContinueTrack();
    Run(1);
    EXPECT_EQ(engine::Scene::FindFirst<engine::AudioSource>()->clip->Name(), "music_friend");
}

// Many merges at once are a chord, not a roar.
TEST_F(GameTest, LikeSoundsDoNotPileUp) {
    const auto playing = [] {
        int count = 0;
        for (const engine::AudioSource* voice : engine::Scene::FindAll<engine::AudioSource>())
            count += voice->IsPlaying();
        return count;
    };
    for (int i = 0; i < 3; ++i)
        AudioManager::Play(SoundBundleId::SFX_Bundle_Match3_Object, SoundBundleMode::BasedOnItemLevel, 1);
    EXPECT_EQ(playing(), 1) << "in the same moment";
    for (int i = 0; i < 6; ++i) {
        Run(0.05f);
        AudioManager::Play(SoundBundleId::SFX_Bundle_Match3_Object, SoundBundleMode::BasedOnItemLevel, 1);
    }
    EXPECT_EQ(playing(), 3);
}

// There are twelve, one for each level.
TEST_F(GameTest, TheNotesOfMergesBeginAgainAfterTheLast) {
    const auto noteOf = [&](int level) {
        AudioManager::Play(SoundBundleId::SFX_Bundle_Match3_Object, SoundBundleMode::BasedOnItemLevel, level);
        const auto voices = engine::Scene::FindAll<engine::AudioSource>();
        const auto voice = std::ranges::find_if(voices, &engine::AudioSource::IsPlaying);
        const auto note = voice == voices.end() ? nullptr : (*voice)->clip;
        Run(4);
        return note;
    };
    EXPECT_TRUE(noteOf(1));
    EXPECT_EQ(noteOf(13), noteOf(1));
    EXPECT_NE(noteOf(12), noteOf(1));
}

TEST_F(GameTest, ALoopEndsWithItsSourceOrWhenItIsTold) {
    const auto loops = [] {
        int count = 0;
        for (const engine::AudioSource* voice : engine::Scene::FindAll<engine::AudioSource>())
            count += voice->loop && voice->IsPlaying();
        return count;
    };
    engine::Object* zomblin = engine::Object::Create("Zomblin");
    const int first = AudioManager::LoopAt(SoundClipId::SFX_EnemyChannelMagic_LOOP, zomblin);
    EXPECT_EQ(first, 2);
    EXPECT_EQ(AudioManager::LoopAt(SoundClipId::SFX_EnemyChannelMagic_LOOP, zomblin), 3);
    EXPECT_EQ(loops(), 2);
    AudioManager::StopLoop(first);
    AudioManager::StopLoop(first);
    Frames(2);
    EXPECT_EQ(loops(), 1);
    Destroy(zomblin);
    Frames(2);
    EXPECT_EQ(loops(), 0);
    AudioManager::IsSoundOn = false;
    EXPECT_EQ(AudioManager::LoopAt(SoundClipId::SFX_EnemyChannelMagic_LOOP, engine::Object::Create("Other")),
              -1);
}
