#include "presentation/MusicManager.h"
#include "tests/GameTest.h"

#include "engine/audio/AudioSource.h"
#include "engine/object/Scene.h"
#include "game/Game.h"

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
